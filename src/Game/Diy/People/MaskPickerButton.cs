using Engine;
using Engine.Drawing;
using Engine.Interface;
using Engine.Objects;

namespace Game.Diy.People;

/// <summary>Shows a window to choose. It tells once that it was chosen, and then has to be drawn anew.</summary>
public sealed class MaskPickerButton : Component
{
    [Setup] private Label displayText = null!;
    [Setup] private Image displayImage = null!;

    private Button maskPickerButton = null!;
    private string maskName = "";

    /// <summary>The window of this name was chosen.</summary>
    public event Action<string>? OnButtonClickedEvent;

    protected override void OnCreated() => maskPickerButton = Get<Button>()!;

    public void Draw(string text, Picture sprite)
    {
        displayText.Text = maskName = text;
        displayImage.Picture = sprite;
        maskPickerButton.OnClick -= OnButtonClicked;
        maskPickerButton.OnClick += OnButtonClicked;
    }

    private void OnButtonClicked()
    {
        Log.Info("Button Clicked");
        maskPickerButton.OnClick -= OnButtonClicked;
        OnButtonClickedEvent.Raise(maskName);
    }
}

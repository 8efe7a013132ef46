using Engine;
using Engine.Drawing;
using Engine.Interface;
using Engine.Objects;

namespace Game.Diy.People;

/// <summary>A button that selects a mask. It reacts only once after each call of <see cref="Draw"/>.</summary>
public sealed class MaskPickerButton : Component
{
    [Setup] private Label displayText = null!;
    [Setup] private Image displayImage = null!;

    private Button maskPickerButton = null!;
    private string maskName = "";

    /// <summary>Raised with the name of the mask when the button is clicked.</summary>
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

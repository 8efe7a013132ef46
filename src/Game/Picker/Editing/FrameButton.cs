using Engine.Drawing;
using Engine.Interface;
using Engine.Objects;
using Game.Diy.People;

namespace Game.Picker.Editing;

/// <summary>A button on the film strip that shows one face of an expression.</summary>
public sealed class FrameButton : Component
{
    [Setup] private Image iconImage = null!;
    [Setup] private Label buttonText = null!;
    [Setup] private Button frameButton = null!;
    [Setup] private Picture chosenFrame = null!;

    private Picture? defaultFrame;
    private CreateCharacterFromImages? characterCreator;
    private Action<string>? onSelectCallback;

    /// <summary>The name of the face.</summary>
    public string id { get; private set; } = "";

    protected override void OnCreated() => defaultFrame = frameButton.Get<Image>()!.Picture;

    public void Draw(
        Picture? faceExpression, string frameName, string displayName, CreateCharacterFromImages characterCreator,
        Action<string> onSelectCallback)
    {
        id = frameName;
        this.characterCreator = characterCreator;
        this.onSelectCallback = onSelectCallback;
        iconImage.Picture = faceExpression;
        buttonText.Text = displayName;
        frameButton.OnClick += SetUpForEditing;
    }

    /// <summary>Chooses the face and shows it on the character.</summary>
    public void SetUpForEditing()
    {
        onSelectCallback?.Invoke(id);
        characterCreator.Alive()?.SetupCharacterForAnimationEditing(id);
    }

    /// <summary>Shows the current photo of the face.</summary>
    public void UpdateIcon() => iconImage.Picture = characterCreator.Alive()?.FetchCurrentImage(id);

    public void ShowWhetherChosen(string? chosen) => frameButton.Get<Image>()!.Picture = chosen == id ? chosenFrame : defaultFrame;
}

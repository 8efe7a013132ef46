using Engine.Interface;
using Engine.Objects;

namespace Game.Gallery;

/// <summary>The page of the online gallery. It can be opened and left; there is no gallery to fill it from yet.</summary>
public sealed class OnlineGalleryGenerator : Component
{
    private Button? closeButton;
    private Action? onClosed;

    protected override void OnDestroyed() => ForgetCloseButton();

    /// <summary>Lets a button lead back to the map.</summary>
    /// <param name="button">Closes the gallery.</param>
    /// <param name="callback">The gallery was closed.</param>
    public void OnOpenedFromMap(Button button, Action callback)
    {
        ForgetCloseButton();
        (closeButton, onClosed) = (button, callback);
        button.OnClick += Close;
    }

    private void Close()
    {
        ForgetCloseButton();
        onClosed.Raise();
    }

    private void ForgetCloseButton()
    {
        if (closeButton is not null) closeButton.OnClick -= Close;
        closeButton = null;
    }
}

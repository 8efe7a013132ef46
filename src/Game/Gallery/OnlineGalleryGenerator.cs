using Engine.Interface;
using Engine.Objects;
using Game.App.Screens;
using Game.UserScenes;

namespace Game.Gallery;

/// <summary>The page of the online gallery. It can be opened and left; there is no gallery to fill it from yet.</summary>
public sealed partial class OnlineGalleryGenerator : Component
{
    private Button? closeButton;
    private Action? onClosed;

    /// <summary>Those that will help it once there is a gallery.</summary>
    public Companions? Helpers { get; private set; }

    protected override void OnDestroyed() => ForgetCloseButton();

    public void SetUpParameters(Companions companions) => Helpers = companions;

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

    /// <summary>What the gallery's page works with.</summary>
    /// <param name="OnDownloading">Hears when fetching begins (true) and ends (false).</param>
    public sealed record Companions(
        OnlineGallerySetupManager? SetupManager, DIYSceneDownloader? SceneDownloader, ConfirmOverlay? ConfirmOverlay,
        SaveDownloadedObjects? Saver, GalleryLoaderUI? LoadingScreen, Action<bool> OnDownloading);
}

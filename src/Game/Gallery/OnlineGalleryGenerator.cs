using Engine.Interface;
using Engine.Objects;
using Game.App.Screens;
using Game.UserScenes;

namespace Game.Gallery;

/// <summary>A page of the gallery: what others have made, to be looked at and fetched.</summary>
public sealed partial class OnlineGalleryGenerator : Component
{
    private Button? closeButton;
    private Action? onClosed;

    /// <summary>Those that fetch, and show how that goes.</summary>
    public Companions? Helpers { get; private set; }

    protected override void OnDestroyed()
    {
        APIUIHandler.OnObjectDownloadedEvent -= RefreshCards;
        DIYSceneDownloader.OnSceneDownloadedEvent -= OnSceneDownloaded;
        DIYSceneDownloader.OnSceneDownloadCancelledEvent -= ForgetSceneOnItsWay;
        ForgetCloseButton();
    }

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

    /// <summary>Shows a card from close by.</summary>
    internal void Offer(ObjectGalleryButton card)
    {
        HidePointer();
        if (Helpers?.Dialog is not { } dialog) return;
        if (isForScene) OfferScene(dialog, card);
        else dialog.Offer(card.ShownName, card.Picture, card.NameHere is not null, () => DownloadDiyObject(card.DIYObjectID, card.ShownName), () => Helpers.SetupManager?.Close());
    }

    private void DownloadDiyObject(string id, string name) => Helpers?.Saver?.StartDownload(id, name);

    /// <summary>What the gallery's page works with.</summary>
    /// <param name="OnDownloading">Hears when fetching begins (true) and ends (false).</param>
    /// <param name="Dialog">Shows a thing from close by, and how it comes.</param>
    /// <param name="TeachFirstHeart">A scene that the player knows is there, and has no heart yet.</param>
    public sealed record Companions(
        OnlineGallerySetupManager? SetupManager, DIYSceneDownloader? SceneDownloader, ConfirmOverlay? ConfirmOverlay,
        SaveDownloadedObjects? Saver, GalleryLoaderUI? LoadingScreen, Action<bool> OnDownloading, APIUIHandler? Dialog = null, Action? TeachFirstHeart = null);
}

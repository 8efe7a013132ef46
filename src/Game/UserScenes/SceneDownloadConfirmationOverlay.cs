using Engine.Content;
using Engine.Drawing;
using Engine.Interface;
using Engine.Objects;
using Game.App;
using Game.App.Navigation;
using Game.App.Storing;
using Game.GalleryClient;
using Trellum.UI;

namespace Game.UserScenes;

/// <summary>Shows pictures of a place in the dialog that offers to download it.</summary>
public sealed partial class SceneDownloadConfirmationOverlay : Component
{
    private const string thumbnailDirectory = "SavedPictures";

    [Setup] private Label? headingText;
    [Setup] private GalleryLoaderUI? imagesLoadingUI;

    private Trellum.UI.Overlay? ownOverlay;
    private RemoteSceneData? remoteSceneData;

    public Trellum.UI.Overlay overlay => ownOverlay ??= this.GetRequired<Trellum.UI.Overlay>();

    protected override void OnCreated() => overlay.OnDismissedEvent += OnOverlayDismissedEvent;

    protected override void OnDestroyed()
    {
        overlay.OnDismissedEvent -= OnOverlayDismissedEvent;
        TextureMemoryManager.ReleaseAllAsync(Object);
    }

    public void OverrideHeading(string heading) => headingText?.Text = heading;

    /// <summary>Opens the dialog if it isn't open yet, and downloads pictures of the place to be shown there.</summary>
    public void Show(RemoteSceneData scene)
    {
        remoteSceneData = scene;
        if (!overlay.IsOverlayActive) overlay.Show();
        imagesLoadingUI?.StartLoadingUI();
        RemoteScenesList.DownloadDisplayImages(scene, address => OnSpriteAtlasDownloaded(address, scene));
    }

    private void OnSpriteAtlasDownloaded(string address, RemoteSceneData scene) =>
        Assets.Load<ImageList>(address).Then(images => AddSlides(scene, images));

    private void AddSlides(RemoteSceneData scene, ImageList? imageList)
    {
        // By now the player may have closed the dialog, or opened it for another place.
        if (IsDestroyed || scene != remoteSceneData || !overlay.IsOverlayActive) return;
        remoteSceneData = null; // prevents that they are added twice if the dialog was opened twice
        Get<SlidesCreator>()?.Add(PreprocessScreenshot(imageList, scene.sceneName));
        imagesLoadingUI?.StopLoadingUI();
    }

    /// <summary>Returns the pictures of a place, beginning with the player's own last picture of it.</summary>
    private List<Picture> PreprocessScreenshot(ImageList? imageList, string sceneName)
    {
        var pictures = new List<Picture>(imageList?.Images ?? []);
        if (sceneName == "" || new PlaceName(sceneName).IsOwnHouse) return pictures;
        if (SerDes.DeserializeImage($"{thumbnailDirectory}/{sceneName}.png") is not { } screenshot) return pictures;
        TextureMemoryManager.Add(screenshot, Object);
        pictures.Insert(0, screenshot);
        return pictures;
    }
}

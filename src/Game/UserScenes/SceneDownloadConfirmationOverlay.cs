using Engine.Content;
using Engine.Drawing;
using Engine.Interface;
using Engine.Objects;
using Game.App;
using Game.App.Navigation;
using Game.App.Storing;
using Game.Post;
using Trellum.UI;

namespace Game.UserScenes;

/// <summary>The pictures of a dialog that offers a place, and how it goes on once the place is here.</summary>
public sealed partial class SceneDownloadConfirmationOverlay : Component
{
    private const string thumbnailDirectory = "SavedPictures";

    [Setup] private Label? headingText;
    [Setup] private GalleryLoaderUI? imagesLoadingUI;

    private Trellum.UI.Overlay? ownOverlay;
    private RemoteSceneData? remoteSceneData;

    public Trellum.UI.Overlay overlay => ownOverlay ??= this.Need<Trellum.UI.Overlay>();

    protected override void OnCreated() => overlay.OnDismissedEvent += OnOverlayDismissedEvent;

    protected override void OnDestroyed()
    {
        overlay.OnDismissedEvent -= OnOverlayDismissedEvent;
        TextureMemoryManager.ReleaseAllAsync(Object);
    }

    public void OverrideHeading(string heading) => headingText?.Text = heading;

    /// <summary>Opens the dialog if it isn't open, and fetches pictures of the place; they appear when they are here.</summary>
    public void Show(RemoteSceneData scene)
    {
        remoteSceneData = scene;
        if (!overlay.IsOverlayActive) overlay.Show();
        imagesLoadingUI?.StartLoadingUI();
        RemoteScenesList.DownloadDisplayImages(scene, address => OnSpriteAtlasDownloaded(address, scene));
    }

    private void OnSpriteAtlasDownloaded(string address, RemoteSceneData scene) => Assets.Load<ImageList>(address).Then(images => AddSlides(scene, images));

    private void AddSlides(RemoteSceneData scene, ImageList? imageList)
    {
        // By now the player may have closed the dialog, or be looking at another place.
        if (IsGone || scene != remoteSceneData || !overlay.IsOverlayActive) return;
        remoteSceneData = null; // opened twice, it asked twice: one answer is enough
        Get<SlidesCreator>()?.Add(PreprocessScreenshot(imageList, scene.sceneName));
        imagesLoadingUI?.StopLoadingUI();
    }

    /// <summary>The player's own last picture of the place comes first.</summary>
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

using Engine.Drawing;
using Engine.Objects;
using Game.App;
using Game.GalleryClient;
using Game.UserScenes;

namespace Game.Gallery;

// The page of scenes. The player's own come first, then those that were downloaded, which are shown without a connection as well.
public sealed partial class OnlineGalleryGenerator
{
    private readonly List<ObjectGalleryButton> uploadedGalleryButtons = [];
    private readonly HashSet<string> detectedDownloadedScenes = []; // by the gallery's ids

    /// <summary>The number of downloaded scenes by other players.</summary>
    public int NumberOfDownloadedScenes => detectedDownloadedScenes.Count;

    private DIYSceneCoordinator? dIYSceneCoordinator => Object.FindAbove<DIYSceneCoordinator>();

    /// <summary>Adds the card of a scene that the player has uploaded.</summary>
    public void AddUploadGalleryButton(ObjectGalleryButton card)
    {
        if (!uploadedGalleryButtons.Contains(card)) uploadedGalleryButtons.Add(card);
    }

    /// <summary>Counts a downloaded scene by another player.</summary>
    public void IncrementDownloadedScenesCount(string sceneId) => detectedDownloadedScenes.Add(sceneId);

    /// <summary>Moves all scenes that exist here to the front.</summary>
    [Operation]
    public void UpdateSceneButtons()
    {
        foreach (var card in CurrentGalleryButtonsMap.Values)
            if (card.IsDownloded(isScene: true)) card.Object.SiblingIndex = 0;
        BubbleUpUploadedScenes();
    }

    public void ShowDisplayImagesNotFoundErrorMessage() => Helpers?.displayImagesErrorMessage.Show(true);

    public void HideDisplayImagesNotFoundErrorMessage() => Helpers?.displayImagesErrorMessage.Show(false);

    internal void DownloadDiyScene(string id, string name) => Helpers?.sceneDownloader?.Initialize(id, name);

    internal void OnSceneSelect(string name) => dIYSceneCoordinator?.OnSelectScene(name);

    internal void ConfirmDeletion(string sceneName, Picture? picture, Action onConfirmed) =>
        dIYSceneCoordinator?.ConfirmDeletion(sceneName, picture, onConfirmed);

    private void DeleteScene(string sceneName) => dIYSceneCoordinator?.DeleteOnlineScene(sceneName);

    /// <summary>Whether the card shows a scene that exists here. Those come before all others.</summary>
    private bool IsInFront(ObjectGalleryButton card) => isForScene && card.IsDownloded(isScene: true);

    internal void BubbleUpUploadedScenes()
    {
        foreach (var card in uploadedGalleryButtons) card.Object.SiblingIndex = 0;
    }

    private void InitializeDownloadedSceneButtons()
    {
        foreach (var scene in Caching.GetDownloadedScenesData())
            if (!CurrentGalleryButtonsMap.ContainsKey(scene.scene_id)) Add(GalleryItem.FromScene(scene));
    }
}

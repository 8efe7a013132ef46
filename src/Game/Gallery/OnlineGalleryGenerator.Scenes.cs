using Engine.Drawing;
using Engine.Objects;
using Game.App;
using Game.Post;
using Game.UserScenes;

namespace Game.Gallery;

// Scenes of others: they are fetched whole, and then played in. The player's own stand first, then those that are here, also when nobody answers.
public sealed partial class OnlineGalleryGenerator
{
    private readonly List<ObjectGalleryButton> uploadedGalleryButtons = [];
    private readonly HashSet<string> detectedDownloadedScenes = []; // by the gallery's ids

    /// <summary>How many scenes of others are here.</summary>
    public int NumberOfDownloadedScenes => detectedDownloadedScenes.Count;

    private DIYSceneCoordinator? dIYSceneCoordinator => Object.FindAbove<DIYSceneCoordinator>();

    /// <summary>The player gave this scene.</summary>
    public void AddUploadGalleryButton(ObjectGalleryButton card)
    {
        if (!uploadedGalleryButtons.Contains(card)) uploadedGalleryButtons.Add(card);
    }

    /// <summary>A scene of others is here.</summary>
    public void IncrementDownloadedScenesCount(string sceneId) => detectedDownloadedScenes.Add(sceneId);

    /// <summary>Puts all scenes that are here to the front.</summary>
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

    internal void AskBeforeDeleting(string sceneName, Picture? picture, Action onConfirmed) => dIYSceneCoordinator?.AskBeforeDeleting(sceneName, picture, onConfirmed);

    private void DeleteScene(string sceneName) => dIYSceneCoordinator?.DeleteOnlineScene(sceneName);

    /// <summary>Scenes that are here stand before all others.</summary>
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

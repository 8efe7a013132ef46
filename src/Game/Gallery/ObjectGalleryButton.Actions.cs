using System.Text.Json;
using Analytics;
using Backend;
using Backend.Records;
using Engine.Objects;
using Engine.Storage;
using Game.App;
using Game.App.Navigation;
using Game.App.Services;
using Game.App.Storing;
using Game.GalleryClient;
using Game.UserScenes;
using Trellum.UI;

namespace Game.Gallery;

// Handles a tap on a card: shows what can be downloaded in a dialog, and opens what exists here.
public sealed partial class ObjectGalleryButton
{
    [Setup] private float timeoutWaitTime = 10;

    private SceneDownloadConfirmationOverlay? dialog; // null unless it shows this scene
    private Routine? pictureRoutine;

    private void HandleTap()
    {
        galleryGeneratorRef.HideHints();
        if (!IsOnDevice) OnDownloadButtonPressed();
        else if (isScene) OnSceneSelected(ShownName);
        else if (PlaceName.Current.IsSaved) OnButtonSelected();
        else ShowDownloadConfirmation();
    }

    private void OnDownloadButtonPressed()
    {
        if (isScene) LogSceneEvent(AnalyticsKeys.DIY_SCENE_DOWNLOAD_BUTTON_PRESSED, withName: false);
        ShowDownloadConfirmation();
    }

    private void ShowDownloadConfirmation()
    {
        if (galleryGeneratorRef.Services?.downloadConfirmationOverlay is not { } overlay) return;
        var isOnDevice = IsOnDevice;
        overlay.ShowItem(
            isOnDevice ? ShownName : messageData?.GetDownloadQuestion(ShownName) ?? ShownName, displayImage.Picture, isOnDevice,
            DownloadObject, PlayAction, RemoveFromGallery);
        if (!isScene || overlay.Get<SceneDownloadConfirmationOverlay>() is not { } details) return;
        DetachFromDialog();
        dialog = details;
        details.isOnlineGalleryOverlay = true;
        details.downloadingSceneName = ShownName;
        details.SetLikeText(NumberShortner.GetShortendNumber(realLikesCount));
        details.SetDownloadCountText(NumberShortner.GetShortendNumber(realDownloadsCount));
        details.onPlayClickedEvent += OnSceneSelected;
        details.onDismissEvent += OnSceneDownloadConfirmationDismissed;
        DIYSceneDownloader.OnSceneDownloadedEvent += details.OnSceneDownload; // shows one more download
        var screenshots = new SceneScreenshots(this, galleryGeneratorRef, details, apiData!, timeoutWaitTime);
        pictureRoutine = StartRoutine(screenshots.FetchDisplayImages());
    }

    /// <summary>Opens the scene, or shows the object in the catalogue of the current place; null if no place is open.</summary>
    private Action? PlayAction => isScene ? () => OnSceneSelected(ShownName) : PlaceName.Current.IsSaved ? OnButtonSelected : null;

    private void RemoveFromGallery()
    {
        dialog?.Get<SlidesCreator>()?.ClearSlides();
        galleryGeneratorRef.HideDisplayImagesNotFoundErrorMessage();
        galleryGeneratorRef.RemoveMissingItem(DIYObjectID);
    }

    private void OnSceneDownloadConfirmationDismissed()
    {
        DetachFromDialog();
        AnalyticsLogger.LogEvent(AnalyticsKeys.DIY_SCREENSHOTS_POPUP_CLOSED);
    }

    private void DetachFromDialog()
    {
        DIYSceneDownloader.OnFinishedDownloadingSceneEvent -= DisableDownloadButtonForScene;
        StopRoutine(pictureRoutine);
        if (dialog is null) return;
        DIYSceneDownloader.OnSceneDownloadedEvent -= dialog.OnSceneDownload;
        dialog.onPlayClickedEvent -= OnSceneSelected;
        dialog.onDismissEvent -= OnSceneDownloadConfirmationDismissed;
        dialog = null;
    }

    // ---- downloads

    private void DownloadObject()
    {
        if (!isScene)
        {
            galleryGeneratorRef.DownloadDiyObject(DIYObjectID, ShownName);
            return;
        }
        // Subscribed until the dialog is closed, because a failed download can be repeated there.
        DIYSceneDownloader.OnFinishedDownloadingSceneEvent -= DisableDownloadButtonForScene;
        DIYSceneDownloader.OnFinishedDownloadingSceneEvent += DisableDownloadButtonForScene;
        galleryGeneratorRef.DownloadDiyScene(DIYObjectID, ShownName);
    }

    /// <summary>Handles that a scene was downloaded, and offers to play in it if it is this one.</summary>
    private void DisableDownloadButtonForScene(string saveName)
    {
        if (saveName != LocalKey) return;
        DIYSceneDownloader.OnFinishedDownloadingSceneEvent -= DisableDownloadButtonForScene;
        Caching.AddDownloadedScenesToCache(Item.ToRecord());
        AfterSceneDownloaded();
        SetDownloadStatus();
    }

    /// <summary>Counts the download here and in the gallery, without waiting for the response.</summary>
    private void AfterSceneDownloaded()
    {
        UploadedObjectLibrary.AddSceneDownloadCount(DIYObjectID, realDownloadsCount + 1);
        _ = new WebRequest(
            apiData!.UpdateSceneDownloadCounterAPI, apiData.AuthenticationCode,
            JsonSerializer.Serialize(new DownloadCountInfo { scene_id = DIYObjectID }, GalleryProtocol.Json));
    }

    // ---- scenes and objects that exist here

    /// <summary>Opens the scene. The player can like it from now on.</summary>
    private void OnSceneSelected(string name)
    {
        if (name != ShownName || !IsDownloded(isScene: true)) return;
        Settings.SetFlag(OnlineGalleryConstants.CAME_FROM_ONLINE_GALLERY, true);
        PlayedScene.Id = DIYObjectID;
        PlayedScene.Name = SceneName;
        UploadedObjectLibrary.AddPlayedScene(DIYObjectID);
        DownloadedScenesTracker.CurrentScene = SceneName;
        LogSceneEvent(AnalyticsKeys.DIY_ONLINE_SCENE_PLAY_PRESSED);
        galleryGeneratorRef.OnSceneSelect(SceneName);
    }

    /// <summary>Returns to the game and shows the object in the catalogue.</summary>
    private void OnButtonSelected() => galleryGeneratorRef.ReturnToGame(LocalKey ?? ShownName);

    private void ExplainStar()
    {
        galleryGeneratorRef.HideHints();
        galleryGeneratorRef.Services?.uploadedByUserConfirmOverlay?.Show(static () => { }, "Uploaded By You");
    }

    /// <summary>Deletes a downloaded scene if the player confirms. It can be downloaded again.</summary>
    private void DeleteScene()
    {
        galleryGeneratorRef.HideHints();
        galleryGeneratorRef.ConfirmDeletion(SceneName, Picture, () =>
        {
            OnSceneGalleryButtonDeletedEvent.Raise(SceneName);
            UploadedObjectLibrary.RemovePlayedScene(DIYObjectID);
            Caching.RemoveSceneFromCache(DIYObjectID);
            SetDownloadStatus();
        });
    }

    internal void LogSceneEvent(string eventName, bool withName = true)
    {
        var id = new AnalyticsLogger.Parameter(AnalyticsKeys.DIY_SCENE_ID_PARAM, DIYObjectID);
        if (withName) AnalyticsLogger.LogEvent(eventName, new AnalyticsLogger.Parameter(AnalyticsKeys.DIY_SCENE_NAME_PARAM, ShownName), id);
        else AnalyticsLogger.LogEvent(eventName, id);
    }
}

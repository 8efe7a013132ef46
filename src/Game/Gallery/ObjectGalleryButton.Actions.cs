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
using Game.Post;
using Game.UserScenes;
using Trellum.UI;

namespace Game.Gallery;

// What a tap on a card does: what isn't here is shown from close by and can be fetched, what is here is played with.
public sealed partial class ObjectGalleryButton
{
    private SceneDownloadConfirmationOverlay? dialog; // while it shows this scene
    private Routine? fetchingPictures;

    private void Choose()
    {
        galleryGeneratorRef.HideHints();
        if (!IsDownloded(isScene)) OnDownloadButtonPressed();
        else if (isScene) OnSceneSelected(ShownName);
        else if (PlaceName.Here.IsSaved) OnButtonSelected();
        else ShowDownloadConfirmation();
    }

    private void OnDownloadButtonPressed()
    {
        if (isScene) Tell(AnalyticsKeys.DIY_SCENE_DOWNLOAD_BUTTON_PRESSED, withName: false);
        ShowDownloadConfirmation();
    }

    private void ShowDownloadConfirmation()
    {
        if (galleryGeneratorRef.Helpers?.downloadConfirmationOverlay is not { } offer) return;
        var isHere = IsDownloded(isScene);
        offer.Offer(isHere ? ShownName : messageData?.AskToFetch(ShownName) ?? ShownName, displayImage.Picture, isHere, DownloadObject, WayToPlay, Disappear);
        if (!isScene || offer.Get<SceneDownloadConfirmationOverlay>() is not { } details) return;
        LeaveDialog();
        dialog = details;
        details.isOnlineGalleryOverlay = true;
        details.downloadingSceneName = ShownName;
        details.SetLikeText(NumberShortner.GetShortendNumber(realLikesCount));
        details.SetDownloadCountText(NumberShortner.GetShortendNumber(realDownloadsCount));
        details.onPlayClickedEvent += OnSceneSelected;
        details.onDismissEvent += OnSceneDownloadConfirmationDismissed;
        DIYSceneDownloader.OnSceneDownloadedEvent += details.OnSceneDownload; // one more
        fetchingPictures = StartRoutine(FetchDisplayImages(details));
    }

    /// <summary>A toy lies ready in the catalogue of the place, if one is open.</summary>
    private Action? WayToPlay => isScene ? () => OnSceneSelected(ShownName) : PlaceName.Here.IsSaved ? OnButtonSelected : null;

    private void Disappear()
    {
        dialog?.Get<SlidesCreator>()?.ClearSlides();
        galleryGeneratorRef.HideDisplayImagesNotFoundErrorMessage();
        galleryGeneratorRef.Forget(DIYObjectID);
    }

    private void OnSceneDownloadConfirmationDismissed()
    {
        LeaveDialog();
        AnalyticsLogger.LogEvent(AnalyticsKeys.DIY_SCREENSHOTS_POPUP_CLOSED);
    }

    private void LeaveDialog()
    {
        DIYSceneDownloader.OnFinishedDownloadingSceneEvent -= DisableDownloadButtonForScene;
        StopRoutine(fetchingPictures);
        if (dialog is null) return;
        DIYSceneDownloader.OnSceneDownloadedEvent -= dialog.OnSceneDownload;
        dialog.onPlayClickedEvent -= OnSceneSelected;
        dialog.onDismissEvent -= OnSceneDownloadConfirmationDismissed;
        dialog = null;
    }

    // ---- fetching

    private void DownloadObject()
    {
        if (!isScene)
        {
            galleryGeneratorRef.DownloadDiyObject(DIYObjectID, ShownName);
            return;
        }
        // Until the dialog is closed: what was lost on its way can be sent for again there.
        DIYSceneDownloader.OnFinishedDownloadingSceneEvent -= DisableDownloadButtonForScene;
        DIYSceneDownloader.OnFinishedDownloadingSceneEvent += DisableDownloadButtonForScene;
        galleryGeneratorRef.DownloadDiyScene(DIYObjectID, ShownName);
    }

    /// <summary>Some scene has come. If it is this one, it can be played from now on.</summary>
    private void DisableDownloadButtonForScene(string saveName)
    {
        if (saveName != NameHere) return;
        DIYSceneDownloader.OnFinishedDownloadingSceneEvent -= DisableDownloadButtonForScene;
        Caching.AddDownloadedScenesToCache(Item.ToRecord());
        AfterSceneDownloaded();
        SetDownloadStatus();
    }

    /// <summary>One more has fetched it. Nobody waits for the gallery to hear of that.</summary>
    private void AfterSceneDownloaded()
    {
        UploadedObjectLibrary.AddSceneDownloadCount(DIYObjectID, realDownloadsCount + 1);
        _ = new WebRequest(apiData!.UpdateSceneDownloadCounterAPI, apiData.AuthenticationCode, JsonSerializer.Serialize(new DownloadCountInfo { scene_id = DIYObjectID }, Wire.Json));
    }

    // ---- what is here

    /// <summary>Goes there. From now on it can get a heart.</summary>
    private void OnSceneSelected(string name)
    {
        if (name != ShownName || !IsDownloded(isScene: true)) return;
        Settings.SetFlag(OnlineGalleryConstants.CAME_FROM_ONLINE_GALLERY, true);
        (PlayedScene.Id, PlayedScene.Name) = (DIYObjectID, SceneName);
        UploadedObjectLibrary.AddPlayedScene(DIYObjectID);
        DownloadedScenesTracker.CurrentScene = SceneName;
        Tell(AnalyticsKeys.DIY_ONLINE_SCENE_PLAY_PRESSED);
        galleryGeneratorRef.OnSceneSelect(SceneName);
    }

    /// <summary>Back to the game, where it lies ready.</summary>
    private void OnButtonSelected() => galleryGeneratorRef.ReturnToGame(NameHere ?? ShownName);

    private void ExplainStar()
    {
        galleryGeneratorRef.HideHints();
        galleryGeneratorRef.Helpers?.uploadedByUserConfirmOverlay?.Show(static () => { }, "Uploaded By You");
    }

    /// <summary>What others made can be fetched again.</summary>
    private void DeleteScene()
    {
        galleryGeneratorRef.HideHints();
        galleryGeneratorRef.AskBeforeDeleting(SceneName, Picture, () =>
        {
            OnSceneGalleryButtonDeletedEvent.Raise(SceneName);
            UploadedObjectLibrary.RemovePlayedScene(DIYObjectID);
            Caching.RemoveSceneFromCache(DIYObjectID);
            SetDownloadStatus();
        });
    }

    private void Tell(string eventName, bool withName = true)
    {
        var id = new AnalyticsLogger.Parameter(AnalyticsKeys.DIY_SCENE_ID_PARAM, DIYObjectID);
        if (withName) AnalyticsLogger.LogEvent(eventName, new AnalyticsLogger.Parameter(AnalyticsKeys.DIY_SCENE_NAME_PARAM, ShownName), id);
        else AnalyticsLogger.LogEvent(eventName, id);
    }
}

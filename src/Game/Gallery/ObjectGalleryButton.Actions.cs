using System.Text.Json;
using Analytics;
using Backend;
using Backend.Records;
using Engine.Drawing;
using Engine.Objects;
using Engine.Storage;
using Game.App;
using Game.App.Navigation;
using Game.App.Services;
using Game.Gallery.Requests;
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
        else OnButtonSelected();
    }

    private void OnDownloadButtonPressed()
    {
        if (isScene) Tell(AnalyticsKeys.DIY_SCENE_DOWNLOAD_BUTTON_PRESSED, withName: false);
        ShowDownloadConfirmation();
    }

    private void ShowDownloadConfirmation()
    {
        if (galleryGeneratorRef.Helpers?.Dialog is not { } offer) return;
        offer.Offer(ShownName, Picture, isHere: false, DownloadObject, isScene ? () => OnSceneSelected(ShownName) : OnButtonSelected);
        if (!isScene || offer.Get<SceneDownloadConfirmationOverlay>() is not { } details) return;
        LeaveDialog();
        dialog = details;
        details.isOnlineGalleryOverlay = true;
        details.downloadingSceneName = ShownName;
        details.SetLikeText(NumberShortner.GetShortendNumber(realLikesCount));
        details.SetDownloadCountText(NumberShortner.GetShortendNumber(realDownloadsCount));
        details.onPlayClickedEvent += OnSceneSelected;
        details.onDismissEvent += OnSceneDownloadConfirmationDismissed;
        DIYSceneDownloader.OnSceneDownloadedEvent -= details.OnSceneDownload;
        DIYSceneDownloader.OnSceneDownloadedEvent += details.OnSceneDownload; // one more
        fetchingPictures = StartRoutine(FetchDisplayImages(details));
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
        _ = new WebRequest(apiData!.UpdateSceneDownloadCounterAPI, apiData.AuthenticationCode, JsonSerializer.Serialize(new SceneVisit { scene_id = DIYObjectID }, Wire.Json));
    }

    // ---- large pictures of a scene

    /// <summary>Without them, the small one stays: nobody is kept from a scene for want of a picture.</summary>
    private IEnumerator<Wait> FetchDisplayImages(SceneDownloadConfirmationOverlay details)
    {
        galleryGeneratorRef.HideDisplayImagesNotFoundErrorMessage();
        details.Get<SlidesCreator>()?.ClearSlides();
        details.ToggleLoadingUI(true);
        try
        {
            var text = Caching.GetDownloadedImagesFromCache(DIYObjectID);
            if (text == "")
            {
                var request = new WebRequest($"{apiData!.FetchSceneScreenshotsAPI}/{DIYObjectID}");
                try { yield return request.Reply; }
                finally { request.Abort(); }
                if (request.Reply.Result is { IsSuccess: true } reply) text = reply.Text;
            }
            Tell(AnalyticsKeys.DIY_SCENE_SCREENSHOTS_DOWNLOAD_START);
            var pictures = Loads.Start(() => GenerateDisplayImages(text));
            yield return pictures;
            ShowFinalDownloadConfirmationOverlay(details, text, pictures.Result);
        }
        finally { if (!details.IsGone) details.ToggleLoadingUI(false); }
    }

    private static List<Picture> GenerateDisplayImages(string answer) => JsonText.Read<Answer<Screenshots>>(answer) is { status: Wire.Success, data.display_images: { } images }
        ? [.. images.Select(BinaryConverter.ConvertBase64ToTexture).OfType<Picture>()]
        : [];

    private void ShowFinalDownloadConfirmationOverlay(SceneDownloadConfirmationOverlay details, string answer, List<Picture>? pictures)
    {
        if (pictures is not { Count: > 0 })
        {
            galleryGeneratorRef.ShowDisplayImagesNotFoundErrorMessage();
            return;
        }
        Caching.AddDownloadedImagesCache(DIYObjectID, answer);
        foreach (var picture in pictures) TextureMemoryManager.Add(picture, details.Object);
        details.Get<SlidesCreator>()?.Add(pictures);
        Tell(AnalyticsKeys.DIY_SCENE_SCREENSHOTS_DOWNLOAD_END);
    }

    // ---- what is here

    /// <summary>Goes there. From now on it can get a heart.</summary>
    private void OnSceneSelected(string name)
    {
        if (name != ShownName || !IsDownloded(isScene: true)) return;
        Settings.SetFlag(PreviousSceneContext.CameFromOnlineGallery, true);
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
        galleryGeneratorRef.Helpers?.ConfirmOverlay?.Show(static () => { }, "Uploaded By You");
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

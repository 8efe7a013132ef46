using System.Text.Json;
using Backend;
using Backend.Records;
using Engine.Drawing;
using Engine.Objects;
using Engine.Storage;
using Game.App;
using Game.App.Navigation;
using Game.Gallery.Requests;
using Game.UserScenes;
using Trellum.UI;

namespace Game.Gallery;

/// <summary>Scenes of others: they are fetched whole, and then played in. Those that are here stand first, also when nobody answers.</summary>
public sealed partial class OnlineGalleryGenerator
{
    private const string ScenePrefix = "diy_";

    private ObjectGalleryButton? sceneOnItsWay;
    private Routine? showingPictures;

    private void ShowFetchedScenes()
    {
        foreach (var scene in Caching.GetDownloadedScenesData())
            if (!cards.ContainsKey(scene.scene_id)) Add(GalleryItem.FromScene(scene));
    }

    private void OfferScene(APIUIHandler dialog, ObjectGalleryButton card)
    {
        dialog.Offer(card.ShownName, card.Picture, card.NameHere is not null, () => DownloadDiyScene(card), () => OnSceneSelect(card));
        StopRoutine(showingPictures);
        if (dialog.Get<SceneDownloadConfirmationOverlay>() is { } details) showingPictures = StartRoutine(ShowDetails(details, card));
    }

    /// <summary>Hearts, visits and large pictures. Without those, the small one stays: nobody is kept from a scene for want of a picture.</summary>
    private IEnumerator<Wait> ShowDetails(SceneDownloadConfirmationOverlay details, ObjectGalleryButton card)
    {
        details.isOnlineGalleryOverlay = true;
        details.downloadingSceneName = card.ShownName;
        details.SetLikeText(card.Get<SceneHeart>()!.Likes);
        details.SetDownloadCountText(card.Get<SceneHeart>()!.Downloads);
        DIYSceneDownloader.OnSceneDownloadedEvent -= details.OnSceneDownload;
        DIYSceneDownloader.OnSceneDownloadedEvent += details.OnSceneDownload; // one more
        details.Get<SlidesCreator>()?.ClearSlides();
        details.ToggleLoadingUI(true);
        try
        {
            var (id, text) = (card.DIYObjectID, Caching.GetDownloadedImagesFromCache(card.DIYObjectID));
            if (text == "")
            {
                var request = new WebRequest($"{apiData.FetchSceneScreenshotsAPI}/{id}");
                try { yield return request.Reply; }
                finally { request.Abort(); }
                if (request.Reply.Result is { IsSuccess: true } reply) text = reply.Text;
            }
            var pictures = Loads.Start(() => ReadPictures(text));
            yield return pictures;
            if (pictures.Result is not { Count: > 0 } found) yield break;
            Caching.AddDownloadedImagesCache(id, text);
            foreach (var picture in found) TextureMemoryManager.Add(picture, details.Object);
            details.Get<SlidesCreator>()?.Add(found);
        }
        finally { if (!details.IsGone) details.ToggleLoadingUI(false); }
    }

    private static List<Picture> ReadPictures(string answer) => JsonText.Read<Answer<Screenshots>>(answer) is { status: Wire.Success, data.display_images: { } images }
        ? [.. images.Select(static image => GalleryItem.Decode(image)).Where(static file => file.Length > 0).Select(static file => Picture.FromFile(file)).OfType<Picture>()]
        : [];

    internal void ExplainStar() => Helpers?.ConfirmOverlay?.Show(static () => { }, "Uploaded By You");

    /// <summary>What others made can be fetched again.</summary>
    internal void DeleteScene(ObjectGalleryButton card)
    {
        if (card.NameHere is not { } saveName || Object.FindAbove<DIYSceneCoordinator>() is not { } coordinator) return;
        coordinator.OnDeletePressed(saveName.Replace(ScenePrefix, "", StringComparison.Ordinal), () =>
        {
            UploadedObjectLibrary.RemovePlayedScene(card.DIYObjectID);
            Caching.RemoveSceneFromCache(card.DIYObjectID);
            RefreshCards();
        });
    }

    private void DownloadDiyScene(ObjectGalleryButton card)
    {
        sceneOnItsWay = card;
        Helpers?.SceneDownloader?.Initialize(card.DIYObjectID, card.ShownName);
    }

    private void ForgetSceneOnItsWay() => sceneOnItsWay = null;

    private void OnSceneDownloaded()
    {
        if (sceneOnItsWay.Alive() is not { } card) return;
        sceneOnItsWay = null;
        Caching.AddDownloadedScenesToCache(card.Item.ToRecord());
        UploadedObjectLibrary.AddSceneDownloadCount(card.DIYObjectID, Math.Max(card.Item.Downloads, UploadedObjectLibrary.GetDownloadCount(card.DIYObjectID)) + 1);
        _ = new WebRequest(apiData.UpdateSceneDownloadCounterAPI, apiData.AuthenticationCode, JsonSerializer.Serialize(new SceneVisit { scene_id = card.DIYObjectID }, Wire.Json));
        card.Object.SiblingIndex = 0;
        RefreshCards();
    }

    private void OnSceneSelect(ObjectGalleryButton card)
    {
        if (card.NameHere is not { } saveName || Object.FindAbove<DIYSceneCoordinator>() is not { } coordinator) return;
        var name = saveName.Replace(ScenePrefix, "", StringComparison.Ordinal);
        Settings.SetFlag(PreviousSceneContext.CameFromOnlineGallery, true);
        Settings.SetText(OnlineGalleryConstants.PLAYED_SCENE_ID, card.DIYObjectID);
        Settings.SetText(OnlineGalleryConstants.PLAYED_SCENE_NAME, name);
        UploadedObjectLibrary.AddPlayedScene(card.DIYObjectID);
        DownloadedScenesTracker.CurrentScene = name;
        coordinator.OnSelectScene(name);
    }
}

using System.Text.Json;
using Analytics;
using Backend;
using Backend.Records;
using Engine.Drawing;
using Engine.Objects;
using Game.App;
using Game.GalleryClient;
using Game.UserScenes;
using Trellum.UI;

namespace Game.Gallery;

/// <summary>Loads the large pictures of a scene for the dialog in which it can be downloaded.</summary>
internal sealed class SceneScreenshots(
    ObjectGalleryButton card, OnlineGalleryGenerator page, SceneDownloadConfirmationOverlay dialog, APIData apiData, float timeoutWaitTime)
{
    private bool isOver; // whether all pictures are shown, or the player has closed the dialog

    /// <summary>Shows the pictures. If they can't be loaded, the small one stays, and the scene can be downloaded all the same.</summary>
    public IEnumerator<Wait> FetchDisplayImages()
    {
        page.HideDisplayImagesNotFoundErrorMessage();
        dialog.Get<SlidesCreator>()?.ClearSlides();
        dialog.ToggleLoadingUI(true);
        try
        {
            var text = Caching.GetDownloadedImagesFromCache(card.DIYObjectID);
            if (text == "")
            {
                var request = new WebRequest(
                    $"{apiData.FetchSceneScreenshotsAPI}/{card.DIYObjectID}", apiData.AuthenticationCode, timeoutWaitTime: timeoutWaitTime);
                try { yield return request.Reply; }
                finally { request.Abort(); }
                if (request.Reply.Result is { IsSuccess: true } reply) text = reply.Text;
            }
            yield return card.StartRoutine(GenerateDisplayImages(text));
        }
        finally
        {
            isOver = true;
            if (!dialog.IsDestroyed) dialog.ToggleLoadingUI(false);
        }
    }

    private IEnumerator<Wait> GenerateDisplayImages(string response)
    {
        if (JsonText.Read<DisplayScreenShotsInfo>(response)
            is not { status: not GalleryProtocol.Fail, data.display_images: { Count: > 0 } images } info)
        {
            page.ShowDisplayImagesNotFoundErrorMessage();
            yield break;
        }
        card.LogSceneEvent(AnalyticsKeys.DIY_SCENE_SCREENSHOTS_DOWNLOAD_START);
        var pictures = new List<Picture?>();
        yield return card.StartRoutine(PNGDownloader.LoadPictures(card.Object, images, pictures));
        if (PNGDownloader.IsAddress(images[0]))
        {
            info.data.display_images = [.. pictures.OfType<Picture>().Select(BinaryConverter.ConvertTextureToBase64)];
            response = JsonSerializer.Serialize(info, GalleryProtocol.Json);
        }
        if (!pictures.Contains(null)) Caching.AddDownloadedImagesCache(card.DIYObjectID, response);
        if (isOver) pictures.ForEach(static picture => picture?.Destroy()); // the dialog may show another scene by now
        else ShowFinalDownloadConfirmationOverlay(pictures.OfType<Picture>());
    }

    /// <summary>Shows the large pictures, without the small one if that is among them.</summary>
    private void ShowFinalDownloadConfirmationOverlay(IEnumerable<Picture> displayTextures)
    {
        var slides = new List<Picture>();
        foreach (var picture in displayTextures)
        {
            if (picture.Width == ObjectGalleryButton.SceneWidth || picture.Height == ObjectGalleryButton.SceneHeight)
            {
                picture.Destroy();
                continue;
            }
            TextureMemoryManager.Add(picture, dialog.Object);
            slides.Add(picture);
        }
        dialog.Get<SlidesCreator>()?.Add(slides);
        card.LogSceneEvent(AnalyticsKeys.DIY_SCENE_SCREENSHOTS_DOWNLOAD_END);
    }
}

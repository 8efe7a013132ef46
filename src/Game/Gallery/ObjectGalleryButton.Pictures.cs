using System.Text.Json;
using Analytics;
using Backend;
using Backend.Records;
using Engine.Drawing;
using Engine.Objects;
using Game.App;
using Game.Diy.Imaging;
using Game.GalleryClient;
using Game.UserScenes;
using Trellum.UI;

namespace Game.Gallery;

// Loads the card's small picture while the card is visible, and the large pictures of a scene for the dialog.
public sealed partial class ObjectGalleryButton
{
    private const int SceneWidth = 320;
    private const int SceneHeight = 240;

    [Setup] private float timeoutWaitTime = 10;

    private Routine? thumbnailRoutine;

    /// <summary>The small picture; null while the card is out of view.</summary>
    public Picture? Picture { get; private set; }

    /// <summary>Shows the picture from the page, or downloads it. A scene that exists here is shown as it looks now.</summary>
    private void ShowPicture()
    {
        if (Item.Picture.Length > 0) SetPicture(Picture.FromFile(Item.Picture));
        else if (Item.Address != "")
        {
            displayImage.Picture = galleryGeneratorRef.LoadingPicture;
            thumbnailRoutine = StartRoutine(PNGDownloader.DownloadSinglePNG(Item.Address, SetThumbnailTexture));
        }
        if (!isScene || !IsDownloded(isScene)) return;
        var name = SceneName;
        Loads.Start(() => DIYSceneSerializer.GetThumbnailTexture(name)).Then(picture =>
        {
            if (isVisible && !IsDestroyed && picture is not null) SetPicture(picture);
            else picture?.Destroy();
        });
    }

    /// <summary>Replaces pictures that the uploader has changed. A scene that exists here keeps its own.</summary>
    private void ReloadPicture()
    {
        Caching.RemoveImages(DIYObjectID);
        if (!isVisible || (isScene && IsDownloded(isScene))) return;
        ReleasePicture();
        ShowPicture();
    }

    /// <summary>Keeps a downloaded picture as if it had come with the page.</summary>
    private void SetThumbnailTexture(Picture picture)
    {
        var address = Item.Address;
        Loads.Start(() => EncodeThumbnail(picture, isScene)).Then(file =>
        {
            if (IsDestroyed || Item.Address != address) return; // the uploader has changed it meanwhile
            Item = Item with { Picture = file! };
            if (isVisible) SetPicture(Picture.FromFile(file));
            if (isScene && IsDownloded(isScene)) Caching.AddDownloadedScenesToCache(Item.ToRecord());
        });
    }

    /// <summary>Encodes a downloaded picture and destroys it. That of a scene is scaled to the usual size first.</summary>
    private static byte[] EncodeThumbnail(Picture picture, bool isScene)
    {
        if (isScene && (picture.Width, picture.Height) != (SceneWidth, SceneHeight))
            TextureScale.BilinearNonAlloc(picture, SceneWidth, SceneHeight);
        var file = isScene ? picture.EncodeJpeg() : picture.EncodePng();
        picture.Destroy();
        return file;
    }

    private void SetPicture(Picture? picture)
    {
        Picture?.Destroy();
        displayImage.Picture = Picture = picture;
    }

    private void ReleasePicture()
    {
        StopRoutine(thumbnailRoutine);
        SetPicture(null);
    }

    // ---- the dialog

    /// <summary>Loads a scene's large pictures. If that fails, the small one stays, and the scene can be downloaded all the same.</summary>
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
                var request = new WebRequest(
                    $"{apiData!.FetchSceneScreenshotsAPI}/{DIYObjectID}", apiData.AuthenticationCode, timeoutWaitTime: timeoutWaitTime);
                try { yield return request.Reply; }
                finally { request.Abort(); }
                if (request.Reply.Result is { IsSuccess: true } reply) text = reply.Text;
            }
            yield return StartRoutine(GenerateDisplayImages(details, text));
        }
        finally { if (!details.IsDestroyed) details.ToggleLoadingUI(false); }
    }

    private IEnumerator<Wait> GenerateDisplayImages(SceneDownloadConfirmationOverlay details, string response)
    {
        if (JsonText.Read<DisplayScreenShotsInfo>(response)
            is not { status: not GalleryProtocol.Fail, data.display_images: { Count: > 0 } images } info)
        {
            galleryGeneratorRef.ShowDisplayImagesNotFoundErrorMessage();
            yield break;
        }
        LogSceneEvent(AnalyticsKeys.DIY_SCENE_SCREENSHOTS_DOWNLOAD_START);
        var pictures = new List<Picture?>();
        yield return StartRoutine(PNGDownloader.LoadPictures(Object, images, pictures));
        if (PNGDownloader.IsAddress(images[0]))
        {
            info.data.display_images = [.. pictures.OfType<Picture>().Select(BinaryConverter.ConvertTextureToBase64)];
            response = JsonSerializer.Serialize(info, GalleryProtocol.Json);
        }
        Caching.AddDownloadedImagesCache(DIYObjectID, response);
        ShowFinalDownloadConfirmationOverlay(details, pictures.OfType<Picture>());
    }

    /// <summary>Shows the large pictures, without the small one if that is among them.</summary>
    private void ShowFinalDownloadConfirmationOverlay(SceneDownloadConfirmationOverlay details, IEnumerable<Picture> displayTextures)
    {
        var slides = new List<Picture>();
        foreach (var picture in displayTextures)
        {
            if (picture.Width == SceneWidth || picture.Height == SceneHeight)
            {
                picture.Destroy();
                continue;
            }
            TextureMemoryManager.Add(picture, details.Object);
            slides.Add(picture);
        }
        details.Get<SlidesCreator>()?.Add(slides);
        LogSceneEvent(AnalyticsKeys.DIY_SCENE_SCREENSHOTS_DOWNLOAD_END);
    }
}

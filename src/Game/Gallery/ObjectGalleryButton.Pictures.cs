using System.Text.Json;
using Analytics;
using Backend;
using Backend.Records;
using Engine.Drawing;
using Engine.Objects;
using Game.App;
using Game.Diy.Imaging;
using Game.Post;
using Game.UserScenes;
using Trellum.UI;

namespace Game.Gallery;

// The card's small picture, which is there only while the card is in sight, and the large ones of a scene.
public sealed partial class ObjectGalleryButton
{
    private const int SceneWidth = 320;
    private const int SceneHeight = 240;

    [Setup] private float timeoutWaitTime = 10;

    private Routine? fetchingThumbnail;

    /// <summary>The small picture, as long as the card is in sight.</summary>
    public Picture? Picture { get; private set; }

    /// <summary>It came with the page, or lies elsewhere. A scene that is here may have changed, and shows how it looks by now.</summary>
    private void ShowPicture()
    {
        if (Item.Picture.Length > 0) SetPicture(Picture.FromFile(Item.Picture));
        else if (Item.Address != "")
        {
            displayImage.Picture = galleryGeneratorRef.LoadingPicture;
            fetchingThumbnail = StartRoutine(PNGDownloader.DownloadSinglePNG(Item.Address, SetThumbnailTexture));
        }
        if (!isScene || !IsDownloded(isScene)) return;
        var name = SceneName;
        Loads.Start(() => DIYSceneSerializer.GetThumbnailTexture(name)).Then(picture =>
        {
            if (isVisible && !IsGone && picture is not null) SetPicture(picture);
            else picture?.Destroy();
        });
    }

    /// <summary>Whoever gave it has changed it. A scene that is here stays as it is here.</summary>
    private void ForgetOldLooks()
    {
        Caching.ForgetImages(DIYObjectID);
        if (!isVisible || (isScene && IsDownloded(isScene))) return;
        ForgetPicture();
        ShowPicture();
    }

    /// <summary>It has come, and is kept as if it had come with the page.</summary>
    private void SetThumbnailTexture(Picture picture)
    {
        var address = Item.Address;
        Loads.Start(() => Pack(picture, isScene)).Then(file =>
        {
            if (IsGone || Item.Address != address) return; // whoever gave it has changed it meanwhile
            Item = Item with { Picture = file! };
            if (isVisible) SetPicture(Picture.FromFile(file));
            if (isScene && IsDownloded(isScene)) Caching.AddDownloadedScenesToCache(Item.ToRecord());
        });
    }

    private static byte[] Pack(Picture picture, bool isScene)
    {
        if (isScene && (picture.Width, picture.Height) != (SceneWidth, SceneHeight)) TextureScale.BilinearNonAlloc(picture, SceneWidth, SceneHeight);
        var file = isScene ? picture.EncodeJpeg() : picture.EncodePng();
        picture.Destroy();
        return file;
    }

    private void SetPicture(Picture? picture)
    {
        Picture?.Destroy();
        displayImage.Picture = Picture = picture;
    }

    private void ForgetPicture()
    {
        StopRoutine(fetchingThumbnail);
        SetPicture(null);
    }

    // ---- from close by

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
                var request = new WebRequest($"{apiData!.FetchSceneScreenshotsAPI}/{DIYObjectID}", apiData.AuthenticationCode, timeoutWaitTime: timeoutWaitTime);
                try { yield return request.Reply; }
                finally { request.Abort(); }
                if (request.Reply.Result is { IsSuccess: true } reply) text = reply.Text;
            }
            yield return StartRoutine(GenerateDisplayImages(details, text));
        }
        finally { if (!details.IsGone) details.ToggleLoadingUI(false); }
    }

    private IEnumerator<Wait> GenerateDisplayImages(SceneDownloadConfirmationOverlay details, string answer)
    {
        if (JsonText.Read<DisplayScreenShotsInfo>(answer) is not { status: not Wire.Fail, data.display_images: { Count: > 0 } images } info)
        {
            galleryGeneratorRef.ShowDisplayImagesNotFoundErrorMessage();
            yield break;
        }
        Tell(AnalyticsKeys.DIY_SCENE_SCREENSHOTS_DOWNLOAD_START);
        var pictures = new List<Picture?>();
        yield return StartRoutine(PNGDownloader.Unpack(Object, images, pictures));
        if (PNGDownloader.IsAddress(images[0]))
        {
            info.data.display_images = [.. pictures.OfType<Picture>().Select(BinaryConverter.ConvertTextureToBase64)];
            answer = JsonSerializer.Serialize(info, Wire.Json);
        }
        Caching.AddDownloadedImagesCache(DIYObjectID, answer);
        ShowFinalDownloadConfirmationOverlay(details, pictures.OfType<Picture>());
    }

    /// <summary>The small picture may be among them. It is in sight already.</summary>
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
        Tell(AnalyticsKeys.DIY_SCENE_SCREENSHOTS_DOWNLOAD_END);
    }
}

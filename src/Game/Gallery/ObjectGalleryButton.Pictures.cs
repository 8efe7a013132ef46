using Engine.Drawing;
using Engine.Objects;
using Game.Diy.Imaging;
using Game.GalleryClient;
using Game.UserScenes;

namespace Game.Gallery;

// Loads the card's small picture while the card is visible.
public sealed partial class ObjectGalleryButton
{
    internal const int SceneWidth = 320;
    internal const int SceneHeight = 240;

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
        if (!isScene || !IsOnDevice) return;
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
        if (!isVisible || (isScene && IsOnDevice)) return;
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
            if (isScene && IsOnDevice) Caching.AddDownloadedScenesToCache(Item.ToRecord());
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
}

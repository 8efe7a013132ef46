using Engine;
using Engine.Audio;
using Engine.Drawing;
using Engine.Interface;
using Engine.Objects;
using Engine.Physics;
using Engine.Platform;
using Game.App.Audio;

namespace Game.Diy.Imaging;

/// <summary>Takes pictures of a part of the world or of the interface. Some objects are hidden meanwhile.</summary>
public sealed class Screenshot : Component
{
    [Setup] private Camera? sceneCamera; // the main camera by default
    [Setup] private Image? photographedImage; // captured instead of the world
    [Setup] private int height = 720; // pixels
    [Setup] private List<SceneObject> objectsToHide = [];
    [Setup] private Trellum.UI.Overlay? screenshotOverlay; // shown afterwards
    [Setup] private Image? thumbnailDisplayImage; // keeps its height
    [Setup] private Sound? snapSFX;
    [Setup] private bool shouldDestroyAfterScreenshot = true; // deactivates the object once the picture is saved
    [Setup] private InteractionList onSaved = new(); // runs when the picture is saved

    /// <summary>Raised with each picture. The listener owns it.</summary>
    public event Action<Picture>? onScreenShotTakenEvent;

    /// <summary>Takes a picture of the camera's whole view, or of the whole image.</summary>
    /// <param name="saveScreenshotToGallery">Whether to save the picture among the player's own pictures, too.</param>
    [Operation]
    public void TakeScreenshot(bool saveScreenshotToGallery)
    {
        if ((photographedImage?.Bounds ?? (sceneCamera ?? Camera.Main)?.View) is { } area)
            TakeScreenshotForArea(area, saveScreenshotToGallery);
    }

    public void TakeScreenshotForArea(Sprite area, bool saveScreenshotToGallery) =>
        TakeScreenshotForArea(area.Bounds, saveScreenshotToGallery);

    public void TakeScreenshotForArea(Box area, bool saveScreenshotToGallery) =>
        TakeScreenshotForArea(area.Bounds, saveScreenshotToGallery);

    public void TakeScreenshotForArea(Bounds area, bool saveScreenshotToGallery)
    {
        if ((sceneCamera ?? Camera.Main) is not { } camera || area.Size.X <= 0 || area.Size.Y <= 0) return;
        var hidden = objectsToHide.FindAll(static item => item.Alive() is { Active: true });
        foreach (var item in hidden) item.Active = false;
        var photo = camera.Capture((int)MathF.Round(height * area.Size.X / area.Size.Y), height, area,
            withInterface: photographedImage is not null);
        foreach (var item in hidden) item.Active = true;
        Get<SFXPlayer>()?.PlaySFX(snapSFX);
        screenshotOverlay?.Show();
        ShowThumbnail(photo);
        if (saveScreenshotToGallery) StartRoutine(Save(photo.EncodePng()));
        if (onScreenShotTakenEvent is null && thumbnailDisplayImage is null) photo.Destroy();
        else onScreenShotTakenEvent.Raise(photo);
    }

    private void ShowThumbnail(Picture photo)
    {
        if (thumbnailDisplayImage.Alive() is not { } thumbnail) return;
        thumbnail.Picture = photo;
        thumbnail.FitWidth();
    }

    private IEnumerator<Wait> Save(byte[] png)
    {
        var saving = Devices.PictureSaver.Save(Host.Title, png);
        yield return saving;
        if (saving.HasFailed)
        {
            Log.Error($"Screenshot Error: {saving.Failure!.Message}");
            yield break;
        }
        onSaved.InvokeAll();
        if (shouldDestroyAfterScreenshot) Object.Active = false;
    }
}

using Engine;
using Engine.Audio;
using Engine.Drawing;
using Engine.Interface;
using Engine.Objects;
using Engine.Physics;
using Engine.Platform;
using Game.App.Audio;

namespace Game.Diy.Imaging;

/// <summary>Photographs a part of the world or of the interface, without what has no place in such pictures.</summary>
public sealed class Screenshot : Component
{
    [Setup] private Camera? sceneCamera; // the place's own, if there is no other
    [Setup] private Image? photographedImage; // in place of the world
    [Setup] private int height = 720; // dots
    [Setup] private List<SceneObject> objectsToHide = [];
    [Setup] private Trellum.UI.Overlay? screenshotOverlay; // comes afterwards
    [Setup] private Image? thumbnailDisplayImage; // keeps its height
    [Setup] private Sound? snapSFX;
    [Setup] private bool shouldDestroyAfterScreenshot = true; // it falls asleep once the player has the picture
    [Setup] private InteractionList onSaved = new(); // it is among the player's own pictures now

    /// <summary>The picture belongs to whoever hears this.</summary>
    public event Action<Picture>? onScreenShotTakenEvent;

    /// <summary>All that the camera sees, or all of the image.</summary>
    /// <param name="saveScreenshotToGallery">The player gets it as well, among their own pictures.</param>
    [Operation]
    public void TakeScreenshot(bool saveScreenshotToGallery)
    {
        if ((photographedImage?.Bounds ?? (sceneCamera ?? Camera.Main)?.View) is { } area) TakeScreenshotForArea(area, saveScreenshotToGallery);
    }

    public void TakeScreenshotForArea(Sprite area, bool saveScreenshotToGallery) => TakeScreenshotForArea(area.Bounds, saveScreenshotToGallery);

    public void TakeScreenshotForArea(Box area, bool saveScreenshotToGallery) => TakeScreenshotForArea(area.Bounds, saveScreenshotToGallery);

    public void TakeScreenshotForArea(Bounds area, bool saveScreenshotToGallery)
    {
        if ((sceneCamera ?? Camera.Main) is not { } camera || area.Size.X <= 0 || area.Size.Y <= 0) return;
        var hidden = objectsToHide.FindAll(static thing => thing.Alive() is { Active: true });
        foreach (var thing in hidden) thing.Active = false;
        var photo = camera.Capture((int)MathF.Round(height * area.Size.X / area.Size.Y), height, area, withInterface: photographedImage is not null);
        foreach (var thing in hidden) thing.Active = true;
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

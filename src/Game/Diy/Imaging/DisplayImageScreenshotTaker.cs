using Engine.Drawing;
using Engine.Objects;
using Engine.Physics;

namespace Game.Diy.Imaging;

/// <summary>Takes pictures of one area, for lists and buttons or to be edited.</summary>
public sealed class DisplayImageScreenshotTaker : Component
{
    private const float BackgroundTolerance = 0.1f;

    [Setup] private Screenshot? screenshot; // the one on the same object by default
    [Setup] private Box? screenshotArea;
    [Setup] private bool removeBg = true;

    private Picture? takenScreenshot;
    private Action<Picture>? onScreenshotTakenCallback;

    protected override void OnCreated()
    {
        screenshot ??= Get<Screenshot>();
        screenshotArea ??= Get<Box>();
    }

    protected override void OnDestroyed()
    {
        screenshot?.onScreenShotTakenEvent -= OnScreenshotTaken;
        takenScreenshot.Alive()?.Destroy();
    }

    /// <param name="callback">Receives the picture, which is destroyed when the next one is taken.</param>
    public void TakeScreenshot(Action<Picture> callback)
    {
        if (screenshot is null || screenshotArea is null) return;
        onScreenshotTakenCallback = callback;
        screenshot.onScreenShotTakenEvent += OnScreenshotTaken;
        screenshot.TakeScreenshotForArea(screenshotArea, saveScreenshotToGallery: false);
        screenshot.onScreenShotTakenEvent -= OnScreenshotTaken;
    }

    private void OnScreenshotTaken(Picture photo)
    {
        takenScreenshot.Alive()?.Destroy();
        takenScreenshot = photo;
        if (removeBg)
        {
            var buffer = new PixelBuffer(photo);
            ImageProcessor.RemoveBG(buffer, BackgroundTolerance);
            photo.SetPixels(buffer.Width, buffer.Height, buffer.Pixels);
        }
        var callback = onScreenshotTakenCallback;
        onScreenshotTakenCallback = null;
        callback?.Invoke(photo);
    }
}

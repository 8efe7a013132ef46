using Engine.Drawing;
using Engine.Interface;
using Engine.Objects;
using Engine.Platform;

namespace Game.Diy.Imaging;

/// <summary>Shows what the webcam sees, and takes its middle square.</summary>
public sealed class ARCamera : Component
{
    private const double Patience = 8; // seconds; a camera that another program uses never sends a picture

    [Setup] private Image image = null!;
    [Setup] private Button shutter = null!;
    [Setup] private SceneObject asleep = null!; // there is no camera, or it may not be used
    [Setup] private SceneObject otherCamera = null!; // the button that leads to it

    private ICamera? device;
    private int chosen; // of all cameras

    /// <summary>A photo was taken. From the album it comes with a way to choose another one.</summary>
    public event Action<Picture, bool, Action?>? onSnapEvent;

    /// <summary>Whoever waits for a photo shall stop waiting.</summary>
    public static event Action? OnCloseCameraEvent;

    /// <summary>The same, from a screen that puts the view back by itself.</summary>
    public static event Action? OnCloseAlternativeEvent;

    public void EnableCamera(bool showCameraWarning) => StartRoutine(WakeUp());

    public void DisableCamera()
    {
        StopAllRoutines();
        device?.Stop();
        image.Picture = null;
    }

    [Operation]
    public void TakePicture()
    {
        if (device?.Picture is { } seen && image.Picture == seen) onSnapEvent.Raise(CutSquare(seen), false, null);
    }

    /// <summary>Looks through the next camera, if there are several.</summary>
    [Operation]
    public void Switch()
    {
        chosen++;
        DisableCamera();
        StartRoutine(WakeUp());
    }

    [Operation]
    public void Close() => OnCloseCameraEvent.Raise();

    public void ResetMainCamera() => OnCloseAlternativeEvent.Raise();

    private static Picture CutSquare(Picture seen)
    {
        var sheet = new PixelSheet(seen);
        var side = Math.Min(sheet.Width, sheet.Height);
        sheet.Crop((sheet.Width - side) / 2, (sheet.Height - side) / 2, side, side);
        return sheet.ToPicture();
    }

    private IEnumerator<Wait> WakeUp()
    {
        (shutter.Interactable, asleep.Active) = (false, false);
        var all = Devices.Cameras;
        otherCamera.Active = all.Count > 1;
        device = all.Count > 0 ? all[chosen % all.Count] : null;
        device?.Start(960, 720);
        var end = Time.Real + Patience;
        yield return Wait.Until(() => device is null || device.Picture is not null || device.IsAllowed == false || (device.IsAllowed == true && Time.Real > end));
        image.Picture = device?.IsAllowed == false ? null : device?.Picture;
        if (image.Picture is { } seen) FillHeight(seen);
        shutter.Interactable = image.Picture is not null;
        asleep.Active = image.Picture is null;
    }

    /// <summary>A wide picture reaches behind the finder's edges: its middle square always lies in the frame.</summary>
    private void FillHeight(Picture seen)
    {
        var frame = Frame.Of(image.Object);
        frame.Size = frame.Size with { X = frame.Size.Y * seen.Width / seen.Height };
    }
}

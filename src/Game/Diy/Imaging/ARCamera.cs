using System.Numerics;
using Engine.Drawing;
using Engine.Interface;
using Engine.Objects;
using Engine.Platform;
using Game.App;

namespace Game.Diy.Imaging;

/// <summary>Shows what the webcam sees, and takes its middle square.</summary>
public sealed partial class ARCamera : Component
{
    private const double Patience = 8; // seconds; a camera that another program uses never sends a picture

    [Setup] private Image image = null!;
    [Setup] private Vector2 size = new(960, 720); // 0 leaves it to the camera
    [Setup] private bool shouldAutoResize = true;
    [Setup] private bool outputSquareImage = true;
    [Setup] private Button shutter = null!;
    [Setup] private SceneObject asleep = null!; // there is no camera, or it may not be used
    [Setup] private SceneObject otherCamera = null!; // the button that leads to it
    [Setup] private SceneObject? cameraWarning; // the camera is looking
    [Setup] private TitleSign? title;

    private ICamera? device;
    private int chosen; // of all cameras
    private bool isWarningWanted;

    /// <summary>A photo was taken. From the album it comes with a way to choose another one.</summary>
    public event Action<Picture, bool, Action?>? onSnapEvent;

    /// <summary>Whoever waits for a photo shall stop waiting.</summary>
    public static event Action? OnCloseCameraEvent;

    /// <summary>The same, from a screen that puts the view back by itself.</summary>
    public static event Action? OnCloseAlternativeEvent;

    /// <summary>What it sees now; nothing as long as it is off.</summary>
    public Picture? Seen => image.Picture is { } shown && device?.Picture == shown ? shown : null;

    protected override void OnDestroyed()
    {
        StopExplaining();
        ForgetPlanes();
    }

    public void EnableCamera(bool showCameraWarning)
    {
        Rest();
        isWarningWanted = showCameraWarning;
        StartRoutine(WaitAndInitialize());
    }

    public void DisableCamera()
    {
        StopAllRoutines();
        StopExplaining();
        ForgetPlanes();
        device?.Stop();
        (image.Picture, currentOrientation) = (null, null);
        cameraWarning.Show(false);
    }

    /// <summary>Off, though its screen is open.</summary>
    public void Rest()
    {
        DisableCamera();
        (shutter.Interactable, otherCamera.Active) = (false, false);
        Sleep(false);
    }

    [Operation]
    public void TakePicture()
    {
        if (Seen is not { } seen) return;
        var photo = new PixelSheet(seen);
        if (outputSquareImage) CutSquare(photo);
        StandUp(photo);
        onSnapEvent.Raise(photo.ToPicture(), false, null);
    }

    /// <summary>The photo was taken by somebody who knows more about what the camera sees.</summary>
    public void TakeARScreenPicture(Picture snap) => onSnapEvent.Raise(snap, false, null);

    /// <summary>Looks through the next camera, if there are several.</summary>
    [Operation]
    public void Switch()
    {
        if (device?.IsAllowed != false) chosen++; // else it is the next one's turn already
        EnableCamera(isWarningWanted);
    }

    [Operation]
    public void Close() => OnCloseCameraEvent.Raise();

    public void ResetMainCamera() => OnCloseAlternativeEvent.Raise();

    /// <summary>The frame shows the middle of a wide picture, and all of one that is taller than wide.</summary>
    private static void CutSquare(PixelSheet photo)
    {
        if (photo.Width > photo.Height) photo.Crop((photo.Width - photo.Height) / 2, 0, photo.Height, photo.Height);
    }

    /// <summary>Then there is nothing to press but the way to the album.</summary>
    private void Sleep(bool on) => (asleep.Active, shutter.Object.Active) = (on, !on);

    private IEnumerator<Wait> WaitAndInitialize()
    {
        var all = Devices.Cameras;
        otherCamera.Active = all.Count > 1;
        device = all.Count > 0 ? all[chosen % all.Count] : null;
        if (device is { } camera)
        {
            camera.Start((int)size.X, (int)size.Y);
            yield return StartRoutine(WaitForPicture(camera));
            image.Picture = CameraPermissionGranted ? camera.Picture : null;
        }
        if (shouldAutoResize) image.FitWidth(); // a wide picture reaches behind the finder's edges: its middle square always lies in the frame
        shutter.Interactable = image.Picture is not null;
        Sleep(image.Picture is null);
        cameraWarning.Show(isWarningWanted && image.Picture is not null);
        NotePermission();
        WatchPlanes();
        while (Seen is not null)
        {
            FollowRotation();
            yield return Wait.Frame;
        }
        if (image.Picture is not null) EnableCamera(isWarningWanted); // it was unplugged: another one looks, or there is still the album
    }

    /// <summary>It seems to sleep while a grown-up is still being asked, or another program has it.</summary>
    private IEnumerator<Wait> WaitForPicture(ICamera camera)
    {
        var end = Time.Real + Patience;
        while (camera.IsAllowed is null)
        {
            Sleep(Time.Real > end);
            yield return Wait.Frame;
        }
        end = Time.Real + Patience;
        yield return Wait.Until(() => camera.Picture is not null || camera.IsAllowed == false || Time.Real > end);
    }
}

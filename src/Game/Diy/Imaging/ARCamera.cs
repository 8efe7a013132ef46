using System.Numerics;
using Engine.Drawing;
using Engine.Interface;
using Engine.Objects;
using Engine.Platform;
using Game.App;

namespace Game.Diy.Imaging;

/// <summary>Shows the picture of a webcam, and takes photos of the square in its middle.</summary>
public sealed partial class ARCamera : Component
{
    private const double StartTimeout = 8; // seconds; a camera that another program uses never delivers a picture
    private const float SearchInterval = 1; // seconds

    [Setup] private Image image = null!;
    [Setup] private Vector2 size = new(960, 720); // 0 leaves the size to the camera
    [Setup] private bool shouldAutoResize = true;
    [Setup] private bool outputSquareImage = true;
    [Setup] private Button shutter = null!;
    [Setup] private SceneObject noCameraNotice = null!; // shown if no camera can be used
    [Setup] private SceneObject otherCamera = null!; // the button that switches to the next camera
    [Setup] private SceneObject? cameraWarning; // shown while the camera is running
    [Setup] private TitleSign? title;

    private ICamera? device;
    private int cameraIndex; // index among all cameras
    private bool shouldShowWarning;

    /// <summary>Raised when a photo was taken, with the arguments of <see cref="SpriteMasker.OnPictureTaken"/>.</summary>
    public event Action<Picture, bool, Action?>? onSnapEvent;

    /// <summary>Raised when the player closes the camera without taking a photo.</summary>
    public static event Action? OnCloseCameraEvent;

    /// <summary>Raised instead of <see cref="OnCloseCameraEvent"/> by screens that restore the view themselves.</summary>
    public static event Action? OnCloseAlternativeEvent;

    /// <summary>The camera's current picture, or null while it is off.</summary>
    public Picture? CurrentPicture => image.Picture is { } picture && device?.Picture == picture ? picture : null;

    protected override void OnDestroyed()
    {
        CancelExplanation();
        RemovePlanes();
    }

    public void EnableCamera(bool showCameraWarning)
    {
        Pause();
        shouldShowWarning = showCameraWarning;
        StartRoutine(WaitAndInitialize());
    }

    public void DisableCamera()
    {
        StopAllRoutines();
        CancelExplanation();
        RemovePlanes();
        device?.Stop();
        image.Picture = null;
        currentOrientation = null;
        cameraWarning.Show(false);
    }

    /// <summary>Stops the camera while its screen stays open.</summary>
    public void Pause()
    {
        DisableCamera();
        shutter.Interactable = false;
        otherCamera.Active = false;
        ShowUnavailable(false);
    }

    [Operation]
    public void TakePicture()
    {
        if (CurrentPicture is not { } picture) return;
        var photo = new PixelBuffer(picture);
        if (outputSquareImage) CropToSquare(photo);
        RotateUpright(photo);
        onSnapEvent.Raise(photo.ToPicture(), false, null);
    }

    /// <summary>Reports a photo that the caller has cut out of the camera's picture.</summary>
    public void TakeARScreenPicture(Picture snap) => onSnapEvent.Raise(snap, false, null);

    /// <summary>Switches to the next camera, if there are several.</summary>
    [Operation]
    public void Switch()
    {
        if (device?.IsAllowed != false) cameraIndex++; // a refused camera is skipped already
        EnableCamera(shouldShowWarning);
    }

    [Operation]
    public void Close() => OnCloseCameraEvent.Raise();

    public void ResetMainCamera() => OnCloseAlternativeEvent.Raise();

    /// <summary>Crops a wide picture to the square that the frame shows. Tall pictures are visible completely.</summary>
    private static void CropToSquare(PixelBuffer photo)
    {
        if (photo.Width > photo.Height) photo.Crop((photo.Width - photo.Height) / 2, 0, photo.Height, photo.Height);
    }

    /// <summary>Replaces the shutter by the hint that no camera can be used, or shows it again.</summary>
    private void ShowUnavailable(bool on)
    {
        noCameraNotice.Active = on;
        shutter.Object.Active = !on;
    }

    private IEnumerator<Wait> WaitAndInitialize()
    {
        var cameras = Devices.Cameras;
        otherCamera.Active = cameras.Count > 1;
        device = cameras.Count > 0 ? cameras[cameraIndex % cameras.Count] : null;
        if (device is { } camera)
        {
            camera.Start((int)size.X, (int)size.Y);
            yield return StartRoutine(WaitForPicture(camera));
            image.Picture = CameraPermissionGranted ? camera.Picture : null;
        }
        // A wide picture extends beyond the viewfinder, so that its middle square fills the frame.
        if (shouldAutoResize) image.FitWidth();
        shutter.Interactable = image.Picture is not null;
        ShowUnavailable(image.Picture is null);
        cameraWarning.Show(shouldShowWarning && image.Picture is not null);
        UpdatePermission();
        StartShowingPlanes();
        while (CurrentPicture is not null)
        {
            UpdateRotation();
            yield return Wait.Frame;
        }
        // A webcam may need a moment after the computer has slept, or is connected only now.
        while (device is null && Devices.Cameras.Count == 0) yield return Wait.RealSeconds(SearchInterval);
        if (device is null || image.Picture is not null) EnableCamera(shouldShowWarning); // one was connected, or unplugged: look again
    }

    /// <summary>Waits for permission and the first picture. Meanwhile the screen may show that no camera can be used.</summary>
    private IEnumerator<Wait> WaitForPicture(ICamera camera)
    {
        var end = Time.Real + StartTimeout;
        while (camera.IsAllowed is null)
        {
            ShowUnavailable(Time.Real > end);
            yield return Wait.Frame;
        }
        end = Time.Real + StartTimeout;
        yield return Wait.Until(() => camera.Picture is not null || camera.IsAllowed == false || Time.Real > end);
    }
}

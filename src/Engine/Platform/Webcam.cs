using Engine.Drawing;
using Engine.Objects;
using SDL;
using SkiaSharp;
using static SDL.SDL3;

namespace Engine.Platform;

/// <summary>
/// A webcam of this machine. It is opened and closed on other threads, since both can take seconds, or forever if another program uses it.
/// </summary>
internal sealed unsafe class Webcam(SDL_CameraID id) : ICamera
{
    private static readonly Dictionary<SDL_CameraID, Webcam> webcams = [];
    private static readonly HashSet<string> unavailable = []; // names of cameras that couldn't be used the last time
    private static readonly TimeSpan Timeout = TimeSpan.FromSeconds(1);

    private Task<nint>? opening; // returns the camera, or 0 if it can't be opened
    private Task closing = Task.CompletedTask;
    private bool isLost; // SDL never reopens a camera that was unplugged while in use, or that failed to open
    private bool hasPicture; // since the last start; otherwise an old picture would be shown
    private Picture? picture;
    private long lastReadFrame = -1;

    public string Name { get; } = SDL_GetCameraName(id) ?? "Camera";

    // Most cameras at a screen report no position.
    public bool IsFrontFacing { get; } = SDL_GetCameraPosition(id) != SDL_CameraPosition.SDL_CAMERA_POSITION_BACK_FACING;

    public bool? IsAllowed => opening switch
    {
        null => unavailable.Contains(Name) ? false : null,
        { IsCompleted: false } => null,
        _ when Opened == null => false,
        _ => SDL_GetCameraPermissionState(Opened) switch
        {
            SDL_CameraPermissionState.SDL_CAMERA_PERMISSION_STATE_APPROVED => true,
            SDL_CameraPermissionState.SDL_CAMERA_PERMISSION_STATE_DENIED => false,
            _ => null,
        },
    };

    public Picture? Picture
    {
        get
        {
            if (Opened != null && lastReadFrame != Time.Frame) ReadFrame();
            return hasPicture && !isLost ? picture : null;
        }
    }

    private SDL_Camera* Opened => opening is { IsCompleted: true } ? (SDL_Camera*)opening.Result : null;

    /// <summary>Returns all webcams that are connected.</summary>
    public static IReadOnlyList<ICamera> FindAll()
    {
        // SDL ignores a camera that failed to open, for example because another program used it, until its camera system is restarted.
        if (webcams.Values.Any(static webcam => webcam.isLost)
            && webcams.Values.All(static webcam => webcam.opening is null && webcam.closing.IsCompleted))
        {
            SDL_QuitSubSystem(SDL_InitFlags.SDL_INIT_CAMERA);
            webcams.Clear();
        }
        if (SDL_WasInit(SDL_InitFlags.SDL_INIT_CAMERA) == 0 && !SDL_InitSubSystem(SDL_InitFlags.SDL_INIT_CAMERA)) return [];
        using var found = SDL_GetCameras();
        if (found is null) return [];
        var cameras = new List<ICamera>();
        // SDL changes their order with each restart. Sorted by id, they are in the order in which they were connected.
        foreach (var id in Enumerable.Range(0, found.Count).Select(i => found[i]).Order())
        {
            if (!webcams.TryGetValue(id, out var webcam)) webcams[id] = webcam = new Webcam(id);
            if (!webcam.isLost) cameras.Add(webcam);
        }
        return cameras;
    }

    /// <summary>
    /// Handles a camera being unplugged. SDL sends black pictures for it until it is closed,
    /// and gives it a new id when it is connected again.
    /// </summary>
    public static void OnDeviceRemoved(SDL_CameraID id)
    {
        if (webcams.TryGetValue(id, out var webcam)) webcam.isLost = true;
    }

    public void Start(int width = 0, int height = 0)
    {
        if (opening is not null) return;
        hasPicture = false;
        // Many USB ports can't transfer the pictures of two cameras at once, so others have to close first; one that never does is ignored.
        var others = Task.WhenAny(Task.WhenAll(webcams.Values.Select(static webcam => webcam.closing)), Task.Delay(Timeout));
        opening = Task.WhenAll(closing, others).ContinueWith(_ => Open(width, height), TaskScheduler.Default);
        SDL_DisableScreenSaver(); // players move in front of the camera without touching anything
    }

    public void Stop()
    {
        if (opening is null) return;
        if (IsAllowed == false) unavailable.Add(Name);
        else unavailable.Remove(Name);
        if (opening is { IsCompleted: true, Result: 0 })
        {
            isLost = true;
            Devices.RefreshCameras();
        }
        else closing = opening.ContinueWith(opened => Close((SDL_Camera*)opened.Result), TaskScheduler.Default);
        opening = null;
        if (webcams.Values.All(static webcam => webcam.opening is null)) SDL_EnableScreenSaver();
    }

    private nint Open(int width, int height)
    {
        if (width > 0 && height > 0) (width, height) = FindNearestSize(width, height);
        var requested = new SDL_CameraSpec
        {
            format = SDL_PIXELFORMAT_RGBA32, width = width, height = height,
            framerate_numerator = Time.FrameRate, framerate_denominator = 1
        };
        var opened = SDL_OpenCamera(id, width > 0 && height > 0 ? &requested : null);
        if (opened == null) Log.Warning($"Webcam: {Name} can't be used ({SDL_GetError()})");
        return (nint)opened;
    }

    /// <summary>
    /// Returns the nearest size that the camera supports, preferably with a high frame rate.
    /// For any other size SDL would distort the picture, or show none if the camera sends JPEG.
    /// </summary>
    private (int Width, int Height) FindNearestSize(int width, int height)
    {
        using var found = SDL_GetCameraSupportedFormats(id);
        if (found is not { Count: > 0 }) return (width, height);
        var nearest = Enumerable.Range(0, found.Count).Select(i => found[i]).MinBy(format =>
            (2 * format.framerate_numerator < Time.FrameRate * format.framerate_denominator,
            Math.Abs(format.width - width) + Math.Abs(format.height - height)));
        return (nearest.width, nearest.height);
    }

    private void Close(SDL_Camera* opened)
    {
        if (opened != null) SDL_CloseCamera(opened);
        else isLost = true;
        Loads.RunNextFrame(Devices.RefreshCameras); // lost cameras can be found again as soon as all are closed
    }

    private void ReadFrame()
    {
        lastReadFrame = Time.Frame;
        ulong timestamp;
        var frame = SDL_AcquireCameraFrame(Opened, &timestamp);
        if (frame == null) return;
        Read(frame);
        SDL_ReleaseCameraFrame(Opened, frame);
    }

    private void Read(SDL_Surface* frame)
    {
        using var bitmap = new SKBitmap(new SKImageInfo(frame->w, frame->h, SKColorType.Rgba8888, SKAlphaType.Opaque));
        if (!SDL_ConvertPixels(
            frame->w, frame->h, frame->format, frame->pixels, frame->pitch,
            SDL_PIXELFORMAT_RGBA32, bitmap.GetPixels(), bitmap.RowBytes))
            return;
        bitmap.SetImmutable(); // the image shares its pixels
        var image = SKImage.FromBitmap(bitmap);
        if (picture is null) picture = Drawing.Picture.FromImage(image);
        else picture.SetImage(image);
        hasPicture = true;
    }
}

using Engine.Drawing;
using Engine.Objects;
using SDL;
using SkiaSharp;
using static SDL.SDL3;

namespace Engine.Platform;

/// <summary>A webcam of this machine. Opening and closing it may take seconds, or for ever if another program has it, and nobody waits for that.</summary>
internal sealed unsafe class Webcam(SDL_CameraID id) : ICamera
{
    private static readonly Dictionary<SDL_CameraID, Webcam> known = [];
    private static readonly HashSet<string> outOfReach = []; // names of those that couldn't be used when they were last asked
    private static readonly TimeSpan Patience = TimeSpan.FromSeconds(1);

    private Task<nint>? opening; // answers the camera, or 0 if it can't be opened
    private Task closing = Task.CompletedTask;
    private bool isLost; // SDL never opens it again: it was unplugged while it looked, or couldn't be opened
    private bool hasSeen; // since it was started: nobody shall be photographed with the picture of another day
    private Picture? picture;
    private long lookedAt = -1;

    public string Name { get; } = SDL_GetCameraName(id) ?? "Camera";

    public bool IsFrontFacing { get; } = SDL_GetCameraPosition(id) != SDL_CameraPosition.SDL_CAMERA_POSITION_BACK_FACING; // most say nothing, and sit on the screen

    public bool? IsAllowed => opening switch
    {
        null => outOfReach.Contains(Name) ? false : null,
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
            if (Opened != null && lookedAt != Time.Frame) Look();
            return hasSeen && !isLost ? picture : null;
        }
    }

    private SDL_Camera* Opened => opening is { IsCompleted: true } ? (SDL_Camera*)opening.Result : null;

    /// <summary>All webcams that are plugged in.</summary>
    public static IReadOnlyList<ICamera> FindAll()
    {
        // SDL forgets a camera that can't be opened, such as one that another program uses, until it begins anew.
        if (known.Values.Any(static its => its.isLost) && known.Values.All(static its => its.opening is null && its.closing.IsCompleted))
        {
            SDL_QuitSubSystem(SDL_InitFlags.SDL_INIT_CAMERA);
            known.Clear();
        }
        if (SDL_WasInit(SDL_InitFlags.SDL_INIT_CAMERA) == 0 && !SDL_InitSubSystem(SDL_InitFlags.SDL_INIT_CAMERA)) return [];
        using var found = SDL_GetCameras();
        if (found is null) return [];
        var cameras = new List<ICamera>();
        // SDL shuffles them whenever it begins anew; by their numbers they are as they were plugged in.
        foreach (var id in Enumerable.Range(0, found.Count).Select(i => found[i]).Order())
        {
            if (!known.TryGetValue(id, out var its)) known[id] = its = new Webcam(id);
            if (!its.isLost) cameras.Add(its);
        }
        return cameras;
    }

    /// <summary>From now on SDL sends black pictures in its name, until it is closed. Plugged in again it is another one.</summary>
    public static void NoticeLoss(SDL_CameraID id)
    {
        if (known.TryGetValue(id, out var its)) its.isLost = true;
    }

    public void Start(int width = 0, int height = 0)
    {
        if (opening is not null) return;
        hasSeen = false;
        // Many a USB port has no room for the pictures of two at once. One that never closes is not waited for.
        var others = Task.WhenAny(Task.WhenAll(known.Values.Select(static its => its.closing)), Task.Delay(Patience));
        opening = Task.WhenAll(closing, others).ContinueWith(_ => Open(width, height), TaskScheduler.Default);
    }

    public void Stop()
    {
        if (opening is null) return;
        if (IsAllowed == false) outOfReach.Add(Name);
        else outOfReach.Remove(Name);
        if (opening is { IsCompleted: true, Result: 0 })
        {
            isLost = true;
            Devices.ForgetCameras();
        }
        else closing = opening.ContinueWith(opened => Close((SDL_Camera*)opened.Result), TaskScheduler.Default);
        opening = null;
    }

    private nint Open(int width, int height)
    {
        if (width > 0 && height > 0) (width, height) = FindNearestSize(width, height);
        var wish = new SDL_CameraSpec { format = SDL_PIXELFORMAT_RGBA32, width = width, height = height, framerate_numerator = Time.FrameRate, framerate_denominator = 1 };
        var opened = SDL_OpenCamera(id, width > 0 && height > 0 ? &wish : null);
        if (opened == null) Log.Warning($"Webcam: {Name} can't be used ({SDL_GetError()})");
        return (nint)opened;
    }

    /// <summary>One of the camera's own sizes, a smooth one if there is any: SDL would squeeze the picture into any other, and show nothing of one that comes as JPEG.</summary>
    private (int Width, int Height) FindNearestSize(int width, int height)
    {
        using var found = SDL_GetCameraSupportedFormats(id);
        if (found is not { Count: > 0 }) return (width, height);
        var nearest = Enumerable.Range(0, found.Count).Select(i => found[i]).MinBy(its =>
            (2 * its.framerate_numerator < Time.FrameRate * its.framerate_denominator, Math.Abs(its.width - width) + Math.Abs(its.height - height)));
        return (nearest.width, nearest.height);
    }

    private void Close(SDL_Camera* opened)
    {
        if (opened != null) SDL_CloseCamera(opened);
        else isLost = true;
        Loads.TellNextFrame(Devices.ForgetCameras); // as long as one is open, those that are lost stay away
    }

    private void Look()
    {
        lookedAt = Time.Frame;
        ulong taken;
        var seen = SDL_AcquireCameraFrame(Opened, &taken);
        if (seen == null) return;
        Read(seen);
        SDL_ReleaseCameraFrame(Opened, seen);
    }

    private void Read(SDL_Surface* seen)
    {
        using var bitmap = new SKBitmap(new SKImageInfo(seen->w, seen->h, SKColorType.Rgba8888, SKAlphaType.Opaque));
        if (!SDL_ConvertPixels(seen->w, seen->h, seen->format, seen->pixels, seen->pitch, SDL_PIXELFORMAT_RGBA32, bitmap.GetPixels(), bitmap.RowBytes)) return;
        bitmap.SetImmutable(); // the image shares its pixels
        var image = SKImage.FromBitmap(bitmap);
        if (picture is null) picture = Drawing.Picture.FromImage(image);
        else picture.SetImage(image);
        hasSeen = true;
    }
}

using Engine.Drawing;
using Engine.Objects;
using SDL;
using SkiaSharp;
using static SDL.SDL3;

namespace Engine.Platform;

/// <summary>A webcam of this machine.</summary>
internal sealed unsafe class Webcam(SDL_CameraID id) : ICamera
{
    private SDL_Camera* camera;
    private Picture? picture;
    private long lookedAt = -1;
    private bool isOutOfReach; // nobody needs to be asked: it can't be opened

    public string Name { get; } = SDL_GetCameraName(id) ?? "Camera";

    public bool IsFrontFacing { get; } = SDL_GetCameraPosition(id) != SDL_CameraPosition.SDL_CAMERA_POSITION_BACK_FACING; // most say nothing, and sit on the screen

    public bool? IsAllowed => camera == null ? (isOutOfReach ? false : null) : SDL_GetCameraPermissionState(camera) switch
    {
        SDL_CameraPermissionState.SDL_CAMERA_PERMISSION_STATE_APPROVED => true,
        SDL_CameraPermissionState.SDL_CAMERA_PERMISSION_STATE_DENIED => false,
        _ => null,
    };

    public Picture? Picture
    {
        get
        {
            if (camera != null && lookedAt != Time.Frame) Look();
            return picture;
        }
    }

    /// <summary>All webcams that are plugged in.</summary>
    public static IReadOnlyList<ICamera> FindAll()
    {
        if (!SDL_InitSubSystem(SDL_InitFlags.SDL_INIT_CAMERA)) return [];
        using var found = SDL_GetCameras();
        if (found is null) return [];
        var cameras = new ICamera[found.Count];
        for (var i = 0; i < cameras.Length; i++) cameras[i] = new Webcam(found[i]);
        return cameras;
    }

    public void Start(int width = 0, int height = 0)
    {
        if (camera != null) return;
        var wish = new SDL_CameraSpec { format = SDL_PIXELFORMAT_RGBA32, width = width, height = height, framerate_numerator = Time.FrameRate, framerate_denominator = 1 };
        camera = SDL_OpenCamera(id, width > 0 && height > 0 ? &wish : null);
        isOutOfReach = camera == null;
        if (isOutOfReach) Log.Warning($"Webcam: {Name} can't be used ({SDL_GetError()})");
    }

    public void Stop()
    {
        if (camera != null) SDL_CloseCamera(camera);
        camera = null;
    }

    private void Look()
    {
        lookedAt = Time.Frame;
        ulong taken;
        var seen = SDL_AcquireCameraFrame(camera, &taken);
        if (seen == null) return;
        Read(seen);
        SDL_ReleaseCameraFrame(camera, seen);
    }

    private void Read(SDL_Surface* seen)
    {
        using var bitmap = new SKBitmap(new SKImageInfo(seen->w, seen->h, SKColorType.Rgba8888, SKAlphaType.Opaque));
        if (!SDL_ConvertPixels(seen->w, seen->h, seen->format, seen->pixels, seen->pitch, SDL_PIXELFORMAT_RGBA32, bitmap.GetPixels(), bitmap.RowBytes)) return;
        bitmap.SetImmutable(); // the image shares its pixels
        var image = SKImage.FromBitmap(bitmap);
        if (picture is null) picture = Drawing.Picture.FromImage(image);
        else picture.SetImage(image);
    }
}

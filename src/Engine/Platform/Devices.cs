using Engine.Storage;
using static SDL.SDL3;

namespace Engine.Platform;

/// <summary>What the machine has around the game. When nobody sits before it, stand-ins take their places, and the game can't tell the difference.</summary>
public static class Devices
{
    private static Func<IReadOnlyList<ICamera>> findCameras = static () => [];
    private static IReadOnlyList<ICamera> cameras = [];

    /// <summary>All webcams; empty if there is none. One that is plugged in later is found as well.</summary>
    public static IReadOnlyList<ICamera> Cameras => cameras.Count > 0 ? cameras : cameras = findCameras();

    public static IPictureChooser PictureChooser { get; private set; } = null!;

    public static IPictureSaver PictureSaver { get; private set; } = null!;

    public static ILinkOpener Links { get; private set; } = null!;

    public static INotifier Notifier { get; private set; } = null!;

    public static IClipboard Clipboard { get; private set; } = null!;

    /// <summary>Some have come or gone. Whoever uses one keeps it.</summary>
    internal static void ForgetCameras() => cameras = [];

    /// <summary>Takes what the machine has.</summary>
    internal static void UseReal(GameWindow window)
    {
        findCameras = Webcam.FindAll;
        PictureChooser = new PictureDialog(window);
        PictureSaver = new PictureSaver(Path.Combine(Environment.GetFolderPath(Environment.SpecialFolder.MyPictures, Environment.SpecialFolderOption.DoNotVerify), Host.Title));
        Links = new LinkOpener(address => SDL_OpenURL(address));
        Notifier = new DesktopNotifier();
        Clipboard = new SystemClipboard();
    }

    /// <summary>Takes stand-ins: the folder Devices beside a player's data holds what the camera sees, what is chosen, and what was saved.</summary>
    internal static void UseStandIns()
    {
        var folder = DataFolder.Resolve("Devices");
        var seen = new PictureFolder(Path.Combine(folder, "Camera"));
        findCameras = () => seen.HasAny || seen.IsBlocked ? [new PaintedCamera(seen)] : [];
        PictureChooser = new SilentChooser(new PictureFolder(Path.Combine(folder, "Pictures")));
        PictureSaver = new PictureSaver(Path.Combine(folder, "Saved"));
        Links = new LinkOpener(static address =>
        {
            Log.Info($"Links: opens {address}");
            return true;
        });
        Notifier = new LoggedNotifier();
        Clipboard = new OwnClipboard();
    }
}

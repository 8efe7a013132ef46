using Engine.Storage;
using static SDL.SDL3;

namespace Engine.Platform;

/// <summary>The devices and services that the game uses. Scripted play replaces them with stand-ins.</summary>
public static class Devices
{
    private static Func<IReadOnlyList<ICamera>> findCameras = static () => [];
    private static IReadOnlyList<ICamera> cameras = [];

    /// <summary>All webcams, including those connected later.</summary>
    public static IReadOnlyList<ICamera> Cameras => cameras.Count > 0 ? cameras : cameras = findCameras();

    public static IPictureChooser PictureChooser { get; private set; } = null!;

    public static IPictureSaver PictureSaver { get; private set; } = null!;

    public static ILinkOpener Links { get; private set; } = null!;

    public static INotifier Notifier { get; private set; } = null!;

    public static IClipboard Clipboard { get; private set; } = null!;

    /// <summary>Makes <see cref="Cameras"/> search again, after a camera was connected or removed.</summary>
    internal static void RefreshCameras() => cameras = [];

    /// <summary>Uses the devices of the machine.</summary>
    internal static void UseReal(GameWindow window)
    {
        findCameras = Webcam.FindAll;
        PictureChooser = new PictureDialog(window);
        PictureSaver = new PictureSaver(Path.Combine(
            Environment.GetFolderPath(Environment.SpecialFolder.MyPictures, Environment.SpecialFolderOption.DoNotVerify), Host.Title));
        Links = new LinkOpener(address => SDL_OpenURL(address));
        Notifier = new DesktopNotifier();
        Clipboard = new SystemClipboard();
    }

    /// <summary>
    /// Uses stand-ins. In the data folder, Devices/Camera contains the pictures for the webcam, Devices/Pictures those to choose from,
    /// and Devices/Saved those that the game has saved.
    /// </summary>
    internal static void UseStandIns()
    {
        var folder = DataFolder.Resolve("Devices");
        var cameraPictures = new PictureFolder(Path.Combine(folder, "Camera"));
        findCameras = () => cameraPictures.HasAny || cameraPictures.IsBlocked ? [new FolderCamera(cameraPictures)] : [];
        PictureChooser = new FolderPictureChooser(new PictureFolder(Path.Combine(folder, "Pictures")));
        PictureSaver = new PictureSaver(Path.Combine(folder, "Saved"));
        Links = new LinkOpener(static address =>
        {
            Log.Info($"LinkOpener: opens {address}");
            return true;
        });
        Notifier = new LoggedNotifier();
        Clipboard = new PrivateClipboard();
    }
}

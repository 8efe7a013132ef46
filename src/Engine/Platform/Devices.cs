namespace Engine.Platform;

/// <summary>What the machine has around the game. Without a window stand-ins take their places, and the game can't tell the difference.</summary>
public static class Devices
{
    /// <summary>All webcams; empty if there is none.</summary>
    public static IReadOnlyList<ICamera> Cameras { get; internal set; } = [];

    public static IPictureChooser PictureChooser { get; internal set; } = null!;

    public static IPictureSaver PictureSaver { get; internal set; } = null!;

    public static ILinkOpener Links { get; internal set; } = null!;

    public static INotifier Notifier { get; internal set; } = null!;

    public static IClipboard Clipboard { get; internal set; } = null!;
}

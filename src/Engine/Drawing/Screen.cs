using System.Numerics;

namespace Engine.Drawing;

/// <summary>The area of the window into which the game draws.</summary>
public static class Screen
{
    /// <summary>The width and height in pixels.</summary>
    public static Vector2 Size { get; internal set; } = new(1280, 720);

    /// <summary>Pixels per inch, or 96 if the system doesn't report it.</summary>
    public static float Dpi { get; internal set; } = 96;

    public static float Aspect => Size.X / Size.Y;

    /// <summary>How the device is held. A desktop never changes it; a port to a device that can be turned has to set it.</summary>
    public static ScreenOrientation Orientation { get; set; } = ScreenOrientation.LandscapeLeft;
}

using System.Numerics;

namespace Engine.Drawing;

/// <summary>The window as the game draws into it.</summary>
public static class Screen
{
    /// <summary>Width and height in pixels.</summary>
    public static Vector2 Size { get; internal set; } = new(1280, 720);

    /// <summary>Pixels an inch; 96 where the machine does not say.</summary>
    public static float Dpi { get; internal set; } = 96;

    public static float Aspect => Size.X / Size.Y;

    /// <summary>How the device is held. A desktop stands as it stands; whoever runs the game on something that is turned tells it here.</summary>
    public static ScreenOrientation Orientation { get; set; } = ScreenOrientation.LandscapeLeft;
}

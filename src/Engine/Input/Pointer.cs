using System.Numerics;

namespace Engine.Input;

/// <summary>The finger or the mouse, as the game sees it in this frame. It goes down or up at most once a frame.</summary>
public static class Pointer
{
    /// <summary>In pixels, from the lower left of the window.</summary>
    public static Vector2 Position { get; private set; }

    public static bool IsDown { get; private set; }

    /// <summary>Pressed in this frame.</summary>
    public static bool WentDown { get; private set; }

    /// <summary>Released in this frame; every press ends in one.</summary>
    public static bool WentUp { get; private set; }

    /// <summary>The release came because the touch was cancelled or the window lost focus: nothing was clicked.</summary>
    public static bool WasCancelled { get; private set; }

    /// <summary>All fingers that touch the screen in this frame, the oldest first.</summary>
    public static IReadOnlyList<Touch> Touches => [];

    internal static void BeginFrame() { }
}

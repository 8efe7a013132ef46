using Engine.Drawing;
using Engine.Objects;
using Game.App.Cameras;
using Game.App.Touch;

namespace Game.App.Screens;

/// <summary>
/// What a screen over the game takes for itself: the finger, the camera and the place's own buttons. Several may lie over one another.
/// All is given back when the last one leaves, is hidden or gone, also by a change of scene, so nobody can forget it.
/// </summary>
public static class Foreground
{
    private static readonly Holds screens = new();

    /// <summary>Whoever hides the buttons that belong to the place itself.</summary>
    public static Holds PlaceButtons { get; } = new();

    /// <summary>Somebody needs the whole view: what lies beside the game puts itself away, such as the catalogue.</summary>
    public static event Action? OnClearedEvent;

    /// <summary>A screen lies over the game, and it is the screen that is touched.</summary>
    public static bool IsTaken => screens.Any;

    public static void Clear() => OnClearedEvent.Raise();

    /// <param name="coversWorld">It fills the view, so nothing behind it needs to be drawn. What it shows itself lies on the front layer.</param>
    public static void Take(Component screen, bool coversWorld = false)
    {
        screens.Add(screen);
        InputHandler.Holds.Add(screen);
        Pan.Holds.Add(screen);
        PlaceButtons.Add(screen);
        if (coversWorld) Camera.Covers.Add(screen);
    }

    public static void Leave(Component screen)
    {
        Camera.Covers.Remove(screen);
        PlaceButtons.Remove(screen);
        Pan.Holds.Remove(screen);
        InputHandler.Holds.Remove(screen);
        screens.Remove(screen);
    }
}

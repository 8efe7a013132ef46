using Engine.Drawing;
using Engine.Objects;
using Game.App.Cameras;
using Game.App.Touch;

namespace Game.App.Screens;

/// <summary>
/// Manages screens that lie over the game. They block the world, the camera and the place's own buttons
/// until the last of them has called <see cref="Leave"/>, or was hidden or destroyed, also by a change of scene.
/// </summary>
public static class Foreground
{
    private static readonly HoldCounter screens = new();

    /// <summary>Components that hide the place's own buttons.</summary>
    public static HoldCounter PlaceButtons { get; } = new();

    /// <summary>Raised when the whole view is needed. Panels beside the game, such as the catalogue, close themselves.</summary>
    public static event Action? OnClearedEvent;

    /// <summary>Whether a screen lies over the game and receives all touches.</summary>
    public static bool IsTaken => screens.Any;

    public static void Clear() => OnClearedEvent.Raise();

    /// <param name="coversWorld">
    /// Whether the screen hides the whole world. Only the front layer is drawn then, so the screen's objects have to be on it.
    /// </param>
    public static void Take(Component screen, bool coversWorld = false)
    {
        Renderer.WaitForScreen();
        screens.Add(screen);
        InputHandler.Holds.Add(screen);
        Pan.Holds.Add(screen);
        PlaceButtons.Add(screen);
        if (coversWorld) Camera.CoveringScreens.Add(screen);
    }

    public static void Leave(Component screen)
    {
        Camera.CoveringScreens.Remove(screen);
        PlaceButtons.Remove(screen);
        Pan.Holds.Remove(screen);
        InputHandler.Holds.Remove(screen);
        screens.Remove(screen);
    }
}

using Engine.Drawing;
using Engine.Input;
using Engine.Objects;

namespace Engine.Interface;

/// <summary>
/// Passes the pointer's presses and movements to the interface and to objects with a collider.
/// Runs once a frame, before the game reads the pointer.
/// </summary>
public static class PointerEvents
{
    private const double DoubleTapTime = 0.5; // seconds within which children tend to tap once more

    private static Press? lastTap;
    private static double lastTapEnd;

    /// <summary>The distance in pixels that a finger may move before a press becomes a drag.</summary>
    public static int DragThreshold { get; set; } = 5;

    /// <summary>
    /// The distance in pixels that a finger may move on a button before the list around it takes over. It is larger because small
    /// fingers tremble.
    /// </summary>
    internal static float ButtonDragThreshold => MathF.Max(DragThreshold, MathF.Max(25, Screen.Dpi / 6));

    /// <summary>The press of the finger that is down now; null if none is.</summary>
    internal static Press? Press { get; private set; }

    internal static void Process()
    {
        Canvas.FollowCamera();
        Selection.DeselectHidden();
        // A new scene has begun and the pressed object is gone, so the press ends without a release.
        if (Press is not null && !Pointer.IsDown && !Pointer.WentUp) End(wasCancelled: true);
        if (Pointer.WentDown) Begin(new Press(Pointer.Position));
        // The release itself must not count as standing still, or else a dragged list would lose its speed.
        if (!Pointer.WentUp || Pointer.Position != Press?.Position) Press?.MoveTo(Pointer.Position);
        if (Pointer.WentUp) End(Pointer.WasCancelled);
    }

    /// <summary>
    /// Begins a press. A quick second tap is ignored if something else has appeared there since the first one, because
    /// the player didn't mean that.
    /// </summary>
    private static void Begin(Press press)
    {
        if (lastTap is not null && Time.Real - lastTapEnd < DoubleTapTime && press.IsMeantFor(lastTap))
        {
            // A selection keeps the world from reacting to this tap. An existing one stays: it may be a text field with the focus.
            if (!Selection.IsAnythingSelected) Selection.Select(lastTap.Target ?? press.Target);
            return;
        }
        lastTap = null;
        Press = press;
        press.Begin();
    }

    private static void End(bool wasCancelled)
    {
        var ending = Press;
        Press = null;
        if (ending is { IsTap: true } && !wasCancelled)
        {
            lastTap = ending;
            lastTapEnd = Time.Real;
        }
        ending?.End(wasCancelled);
    }
}

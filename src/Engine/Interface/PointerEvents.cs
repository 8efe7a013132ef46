using Engine.Drawing;
using Engine.Input;
using Engine.Objects;

namespace Engine.Interface;

/// <summary>Takes the pointer to the interface, and to things with a collider, once a frame, before the game reads it.</summary>
public static class PointerEvents
{
    private const double SecondTap = 0.5; // seconds after the first, in which children tap once more

    private static Press? tap; // the last one
    private static double tapEnd;

    /// <summary>How many pixels a finger strays before a press becomes a drag.</summary>
    public static int DragThreshold { get; set; } = 5;

    /// <summary>The same for a press on a button, before the list around that takes it away: small fingers tremble.</summary>
    internal static float Tremble => MathF.Max(DragThreshold, MathF.Max(25, Screen.Dpi / 6));

    /// <summary>The finger that is down now.</summary>
    internal static Press? Press { get; private set; }

    internal static void Process()
    {
        Canvas.FollowCamera();
        Selection.DropWhatIsHidden();
        // The finger went on to another scene, and what it had pressed is gone: it ends here, quietly.
        if (Press is not null && !Pointer.IsDown && !Pointer.WentUp) End(wasCancelled: true);
        if (Pointer.WentDown) Begin(new Press(Pointer.Position));
        // Lifting a finger is no standing still: what it drags keeps its speed.
        if (!Pointer.WentUp || Pointer.Position != Press?.Position) Press?.MoveTo(Pointer.Position);
        if (Pointer.WentUp) End(Pointer.WasCancelled);
    }

    /// <summary>A second tap was meant for what lay there at the first one. What has turned up since hears nothing of it, and neither does the world.</summary>
    private static void Begin(Press press)
    {
        if (tap is not null && Time.Real - tapEnd < SecondTap && press.IsMeantFor(tap))
        {
            if (!Selection.IsAnythingSelected) Selection.Select(tap.Target ?? press.Target); // a field may be waiting for text by now
            return;
        }
        tap = null;
        Press = press;
        press.Begin();
    }

    private static void End(bool wasCancelled)
    {
        var ending = Press;
        Press = null;
        if (ending is { IsTap: true } && !wasCancelled) (tap, tapEnd) = (ending, Time.Real);
        ending?.End(wasCancelled);
    }
}

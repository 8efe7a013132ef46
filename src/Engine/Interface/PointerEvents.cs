using Engine.Input;

namespace Engine.Interface;

/// <summary>Takes the pointer to the interface, and to things with a collider, once a frame, before the game reads it.</summary>
public static class PointerEvents
{
    /// <summary>How many pixels a finger strays before a press becomes a drag.</summary>
    public static int DragThreshold { get; set; } = 5;

    /// <summary>The finger that is down now.</summary>
    internal static Press? Press { get; private set; }

    internal static void Process()
    {
        Canvas.FollowCamera();
        Selection.DropWhatIsHidden();
        // The finger went on to another scene, and what it had pressed is gone: it ends here, quietly.
        if (Press is not null && !Pointer.IsDown && !Pointer.WentUp) End(wasCancelled: true);
        if (Pointer.WentDown)
        {
            Press = new Press(Pointer.Position);
            Press.Begin();
        }
        // Lifting a finger is no standing still: what it drags keeps its speed.
        if (!Pointer.WentUp || Pointer.Position != Press?.Position) Press?.MoveTo(Pointer.Position);
        if (Pointer.WentUp) End(Pointer.WasCancelled);
    }

    private static void End(bool wasCancelled)
    {
        var ending = Press;
        Press = null;
        ending?.End(wasCancelled);
    }
}

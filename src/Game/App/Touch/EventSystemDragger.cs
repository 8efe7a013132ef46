using Engine.Drawing;
using Engine.Interface;
using Engine.Objects;

namespace Game.App.Touch;

/// <summary>Lets a finger stray further on a fine screen before the interface takes it for a drag.</summary>
public sealed class EventSystemDragger : Component
{
    private const float UsualDensity = 150;

    protected override void OnStarted() => SetPixelDragThreshold(PointerEvents.DragThreshold);

    public static void SetPixelDragThreshold(int threshold) =>
        PointerEvents.DragThreshold = Math.Max(threshold, (int)(Screen.Dpi * threshold / UsualDensity));
}

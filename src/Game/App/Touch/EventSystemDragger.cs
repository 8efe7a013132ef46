using Engine.Drawing;
using Engine.Interface;
using Engine.Objects;

namespace Game.App.Touch;

/// <summary>Raises the distance after which the interface recognises a drag on screens with a high pixel density.</summary>
public sealed class EventSystemDragger : Component
{
    private const float DefaultDensity = 150;

    protected override void OnStarted() => SetPixelDragThreshold(PointerEvents.DragThreshold);

    public static void SetPixelDragThreshold(int threshold) =>
        PointerEvents.DragThreshold = Math.Max(threshold, (int)(Screen.Dpi * threshold / DefaultDensity));
}

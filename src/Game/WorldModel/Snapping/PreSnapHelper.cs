using Engine.Objects;

namespace Game.WorldModel.Snapping;

/// <summary>Snaps at the start what the scene has laid on a point.</summary>
public sealed class PreSnapHelper : Component
{
    protected override void OnStarted()
    {
        if (Get<SnapPoint>() is not { } snapPoint) return;
        foreach (var held in snapPoint.CurrentSnappables)
        {
            held.TurnOffZIndexAutoSort();
            held.Get<Draggable>()?.Spawned();
        }
        snapPoint.Initialize();
    }
}

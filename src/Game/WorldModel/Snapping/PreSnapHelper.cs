using Engine.Objects;

namespace Game.WorldModel.Snapping;

/// <summary>Snaps the items that the scene has put on a snap point, as soon as the scene starts.</summary>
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

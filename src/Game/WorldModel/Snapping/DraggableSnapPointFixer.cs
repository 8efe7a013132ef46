using Engine.Objects;

namespace Game.WorldModel.Snapping;

/// <summary>Puts items that are still gliding to the object's snap points there at once when the object is picked up.</summary>
public sealed class DraggableSnapPointFixer : Component
{
    private Draggable? _draggable;
    private List<SnapPoint> snapPoints = [];

    protected override void OnCreated()
    {
        _draggable = Get<Draggable>();
        snapPoints = Object.AllBelow<SnapPoint>();
        _draggable?.OnPickedUpEvent += StopGliding;
    }

    protected override void OnDestroyed() => _draggable?.OnPickedUpEvent -= StopGliding;

    private void StopGliding()
    {
        foreach (var point in snapPoints) point.Alive()?.EnsureSnappableNotLerping();
    }
}

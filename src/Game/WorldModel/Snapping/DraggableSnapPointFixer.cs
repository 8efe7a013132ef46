using Engine.Objects;

namespace Game.WorldModel.Snapping;

/// <summary>Things that still glide onto what is being picked up arrive before it moves.</summary>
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

using System.Numerics;
using Engine;
using Engine.Objects;

namespace Game.WorldModel.Snapping;

/// <summary>Returns an item to its own snap point instead of letting it fall.</summary>
public sealed class SnapToDefault : Component
{
    [Setup] private SnapPoint? defaultSnapPoint;

    private Draggable? draggable;
    private Snappable? snappable;

    protected override void OnCreated()
    {
        draggable = Get<Draggable>();
        snappable = Get<Snappable>();
        draggable?.OnFallStartEvent += OnFallStart;
    }

    protected override void OnStarted()
    {
        defaultSnapPoint ??= snappable?.CurrentSnapPoint;
        if (defaultSnapPoint is null) ReportMissingSnapPoint();
    }

    protected override void OnDestroyed() => draggable?.OnFallStartEvent -= OnFallStart;

    /// <summary>Snaps the item to its own point. If another item is there, this one falls.</summary>
    [Operation]
    public void ResetSnapPoint()
    {
        if (defaultSnapPoint is null) ReportMissingSnapPoint();
        else if (snappable is not null && defaultSnapPoint.Alive() is { } point && point.HasRoomFor(snappable, canReplaceOthers: false))
            snappable.SetSnapPoint(point, false);
    }

    private void OnFallStart(Vector3 destination) => ResetSnapPoint();

    private void ReportMissingSnapPoint() => Log.Error($"{Name} : Default SnapPoint not set");
}

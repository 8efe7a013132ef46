/*
 * Listens to the snap and unsnap events of either an item or a point, which carry no arguments,
 * and passes them on with the snap point concerned. The target type decides which of the two is
 * watched. Handlers are attached on creation and detached on destruction, so reports continue
 * while this component is disabled.
 */
using Engine;
using Engine.Objects;

namespace Game.WorldModel.Snapping;

/// <summary>Watches one item or one snap point, and reports at which point something is snapped or unsnapped.</summary>
public sealed class SnapEventDispatcher : Component
{
    [Setup] private TargetType targetType;
    [Setup] private Snappable? targetSnappable;
    [Setup] private SnapPoint? targetSnapPoint;

    public event Action<SnapPoint>? OnTargetReachedEvent;
    public event Action<SnapPoint>? OnTargetUnsnappedEvent;

    public enum TargetType { None, Snappable, SnapPoint }

    /// <summary>
    /// Null unless the type selects it, so at most one of WatchedItem and WatchedPoint is set, and
    /// a target filled in for the other type is ignored.
    /// </summary>
    private Snappable? WatchedItem => targetType == TargetType.Snappable ? targetSnappable : null;

    private SnapPoint? WatchedPoint => targetType == TargetType.SnapPoint ? targetSnapPoint : null;

    protected override void OnCreated()
    {
        if (targetType == TargetType.Snappable && targetSnappable is null) Log.Error($"{Name} : Target Snappable is empty!");
        if (targetType == TargetType.SnapPoint && targetSnapPoint is null) Log.Error($"{Name} : Target SnapPoint is empty!");
        if (WatchedItem is { } item)
        {
            item.OnSnappedEvent += RaiseReached;
            item.OnUnsnappedEvent += RaiseUnsnapped;
        }
        if (WatchedPoint is { } point)
        {
            point.OnSnappedEvent += RaiseReached;
            point.OnUnsnappedEvent += RaiseUnsnapped;
        }
    }

    /// <summary>
    /// Finds the targets through the same properties as OnCreated, so the type and targets must not
    /// change in between, or handlers would stay attached.
    /// </summary>
    protected override void OnDestroyed()
    {
        if (WatchedItem is { } item)
        {
            item.OnSnappedEvent -= RaiseReached;
            item.OnUnsnappedEvent -= RaiseUnsnapped;
        }
        if (WatchedPoint is { } point)
        {
            point.OnSnappedEvent -= RaiseReached;
            point.OnUnsnappedEvent -= RaiseUnsnapped;
        }
    }

    /// <summary>Activates the object of the watched snap point.</summary>
    [Operation]
    public void EnableTarget() => SetPointActive(true);

    [Operation]
    public void DisableTarget() => SetPointActive(false);

    /// <summary>
    /// Does nothing when an item is watched or the point has been destroyed.
    /// </summary>
    private void SetPointActive(bool on) => WatchedPoint.Alive()?.Object.Active = on;

    private void RaiseReached() => RaiseWithPoint(OnTargetReachedEvent);

    private void RaiseUnsnapped() => RaiseWithPoint(OnTargetUnsnappedEvent);

    /// <summary>Raises an event with the snap point concerned. An item that is being unsnapped still has its point.</summary>
    private void RaiseWithPoint(Action<SnapPoint>? listeners)
    {
        // A watched point is reported itself. For an item, this relies on Snappable setting its
        // point before it raises the snapped event and clearing it only after the unsnapped one.
        // Without a point, nothing is raised.
        if ((WatchedPoint ?? WatchedItem?.CurrentSnapPoint) is { } point) listeners.Raise(point);
    }
}

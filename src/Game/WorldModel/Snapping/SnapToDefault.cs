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
        (draggable, snappable) = (Get<Draggable>(), Get<Snappable>());
        draggable?.OnFallStartEvent += GoHome;
    }

    protected override void OnStarted()
    {
        defaultSnapPoint ??= snappable?.CurrentSnapPoint;
        if (defaultSnapPoint is null) ReportNoHome();
    }

    protected override void OnDestroyed() => draggable?.OnFallStartEvent -= GoHome;

    /// <summary>Snaps the item to its own point. If another item is there, this one falls.</summary>
    [Operation]
    public void ResetSnapPoint()
    {
        if (defaultSnapPoint is null) ReportNoHome();
        else if (snappable is not null && defaultSnapPoint.Alive() is { } home && home.HasRoomFor(snappable, mayPushOff: false))
            snappable.SetSnapPoint(home, false);
    }

    private void GoHome(Vector3 destination) => ResetSnapPoint();

    private void ReportNoHome() => Log.Error($"{Name} : Default SnapPoint not set");
}

using System.Numerics;
using Engine.Objects;
using Game.Guided;
using Game.WorldModel;
using Game.WorldModel.DiyObjects;
using Game.WorldModel.Snapping;

namespace Game.PlaceTutorials.Snapping;

/// <summary>Moves an item onto the spot of its tutorial when it is released or lands nearby. Other snap points there are ignored.</summary>
public sealed class TutorialSnappable : Component, ISnapFilter
{
    [Setup] private float timeToReachSnapPoint = 0.5f;

    private Base? _base;
    private Draggable? draggable;
    private TutorialSnapPoint? currentSnapPoint;
    private bool isSnapped;

    [Setup] public TutorialManager.Tutorials channel { get; set; }

    /// <summary>Whether the spot takes the item out of the player's hand as soon as it is near.</summary>
    [Setup] public bool ignoreDraggable { get; set; }

    bool ISnapFilter.PreventsSnapping => !isSnapped && GetNearestSnapPoint() is not null;

    protected override void OnCreated()
    {
        _base = Get<Base>();
        draggable = Get<Draggable>();
        if (draggable is null) return;
        draggable.OnDraggedEndEvent += OnDraggedEnd;
        draggable.OnDroppedEvent += OnLanded;
    }

    protected override void OnStarted()
    {
        if (TutorialSnapPoint.SnapPoints.Count == 0) Destroy();
    }

    protected override void OnDestroyed() => StopListening();

    protected override void OnFrame()
    {
        if (isSnapped) return;
        if (draggable is null)
        {
            if (Get<DragTranslate>() is not { IsMoving: true }) SnapTo(GetNearestSnapPoint());
        }
        else if (ignoreDraggable && draggable.IsBeingDragged && GetNearestSnapPoint() is not null) draggable.Drop();
    }

    private void OnDraggedEnd(ref bool shouldFall)
    {
        if (!shouldFall || GetNearestSnapPoint() is not { } point) return;
        shouldFall = false;
        SnapTo(point);
    }

    /// <summary>Snaps the item after it has landed, too: small children often release it above the spot.</summary>
    private void OnLanded() => SnapTo(GetNearestSnapPoint());

    /// <summary>Returns the matching spot nearby. Of several, the tutorial asks first for the one that appeared first.</summary>
    private TutorialSnapPoint? GetNearestSnapPoint()
    {
        var position = Object.Position.Flat();
        foreach (var point in TutorialSnapPoint.SnapPoints)
            if (point.Channel == channel
                && Vector2.DistanceSquared(point.Object.Position.Flat(), position) <= point.ProximityThresholdSquared)
                return point;
        return null;
    }

    private void SnapTo(TutorialSnapPoint? point)
    {
        if (point is null || isSnapped) return;
        isSnapped = true;
        currentSnapPoint = point;
        StopListening();
        StartRoutine(MoveToSpot());
    }

    private IEnumerator<Wait> MoveToSpot()
    {
        _base?.LerpTo(currentSnapPoint!.Object.Position, timeToReachSnapPoint);
        var timeout = Time.Now + 2 * timeToReachSnapPoint; // the surface below the item may be carried away meanwhile
        yield return Wait.Until(() => _base is not { IsLerping: true } || Time.Now >= timeout);
        if (_base is { IsLerping: true }) _base.StopLerping();
        if (draggable is { CanBePickedUp: true, LandedSurface: null }) draggable.Fall(); // onto the surface below the spot
        currentSnapPoint.Alive()?.OnSnapped(this);
        Enabled = false;
    }

    private void StopListening()
    {
        if (draggable is null) return;
        draggable.OnDraggedEndEvent -= OnDraggedEnd;
        draggable.OnDroppedEvent -= OnLanded;
    }
}

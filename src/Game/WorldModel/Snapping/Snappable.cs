using System.Numerics;
using Engine.Animation;
using Engine.Objects;

namespace Game.WorldModel.Snapping;

/// <summary>An item that snaps to a suitable point when it is dropped near one.</summary>
public sealed class Snappable : Component
{
    public static readonly string OnSnapStartTrigger = "OnSnapStart";
    public static readonly string OnUnsnapTrigger = "OnUnsnap";
    public static readonly string HoldLeftHandTrigger = "HoldLeftHand";
    public static readonly string HoldRighHandTrigger = "HoldRightHand";
    public static readonly string LeaveLeftHandTrigger = "LeaveLeftHand";
    public static readonly string LeaveRightHandTrigger = "LeaveRightHand";

    [Setup] private List<SnapChannel> snapChannels = [];
    [Setup] private bool shouldSetZ = true;
    [Setup] private float zWhenSnapped = -0.00001f;
    [Setup] private float timeToReachSnapPoint = 0.1f;
    [Setup] private bool shouldSnapBack;

    /// <summary>How far above the item's position a hand holds the item, relative to the item's height.</summary>
    [Setup] public float GripHeight { get; private set; }

    /// <summary>The part that has to be near a snap point; null for the item itself. For characters, it is the hips.</summary>
    [Setup] private SceneObject? snappingPart;

    private Base? _base;
    private Draggable? draggable;
    private Animator? animator;
    private SnapPoint? previousSnapPoint;
    private SnapPoint? currentSnapPoint;
    private SnapPoint? pointBeforePickUp;
    private bool isSettingSnapPoint;
    private Vector3 initialLocalScale;
    private float initialLocalRotation;

    public event Action? OnSnappedEvent;
    public event Action? OnUnsnappedEvent;

    /// <summary>Raised when another item has taken this one's place and it falls.</summary>
    public event Action? OnDisplacedEvent;

    public event Action? OnDestroyedEvent;

    public IReadOnlyList<SnapChannel> Channels => snapChannels;

    public SnapPoint? CurrentSnapPoint => currentSnapPoint.Alive();

    /// <summary>The position that has to be near a snap point.</summary>
    public Vector3 SnappingPosition => (snappingPart ?? Object).Position;

    public bool IsSnapped => CurrentSnapPoint is not null;

    /// <summary>Whether snapping is turned off until the item is picked up again.</summary>
    public bool IsDisabled { get; private set; }

    /// <summary>The object that has to be moved to move the item: its parent shim if there is one, otherwise the item itself.</summary>
    public SceneObject SnappableTransform
    {
        get => _base?.BaseTransform ?? Object;
        set
        {
            if (value == Object) return;
            if (_base is { HasCreatedParentShim: true })
            {
                Object.SetParent(value);
                return;
            }
            Object.SetParent(value.Parent);
            Object.Position = value.Position;
            Object.Angle = value.Angle;
            Object.LocalScale = value.LocalScale;
        }
    }

    protected override void OnCreated()
    {
        _base = Get<Base>();
        draggable = Get<Draggable>();
        animator = Get<Animator>();
        initialLocalScale = Object.LocalScale;
        initialLocalRotation = Object.LocalAngle;
        if (draggable is null) return;
        draggable.OnDraggedEndEvent += Snap;
        draggable.OnPickedUpEvent += OnPickedUp;
    }

    /// <summary>Restores the pose that belongs to the snap point, such as sleeping. Characters lose it while they are hidden.</summary>
    protected override void OnEnabled()
    {
        if (CurrentSnapPoint is { } point) SetArrivalTrigger(point);
    }

    protected override void OnDestroyed()
    {
        OnDestroyedEvent.Raise();
        if (draggable is null) return;
        draggable.OnDraggedEndEvent -= Snap;
        draggable.OnPickedUpEvent -= OnPickedUp;
    }

    /// <summary>Called when the item is dropped. It snaps to the nearest suitable point, or returns to its last one, or falls.</summary>
    public void Snap(ref bool shouldFall)
    {
        if (IsDisabled || draggable is { IsHeldUnmovedFromSurface: true }
            || Object.Components.Any(static part => part is ISnapFilter { PreventsSnapping: true }))
            return;
        if (SetSnapPoint(FindPointIfUnmoved() ?? SnapCoordinator.FindNearestSnapPointForSnappable(this), false) || SnapBack())
            shouldFall = false;
    }

    /// <summary>Snaps the item to a point. Returns false if there is none, or while the item is already being snapped.</summary>
    public bool SetSnapPoint(SnapPoint? point, bool reParent)
    {
        if (isSettingSnapPoint || point is not { IsDestroyed: false }) return false;
        currentSnapPoint = point;
        isSettingSnapPoint = true;
        draggable?.RemoveFromContainer();
        point.Snap(this);
        if (shouldSnapBack) previousSnapPoint = point;
        draggable?.Stabilize(unmute: true);
        SetArrivalTrigger(point);
        OnSnappedEvent.Raise();
        isSettingSnapPoint = false;
        return true;
    }

    /// <param name="wasDisplaced">Whether another item takes the place, so that this one falls.</param>
    public void Unsnap(bool wasDisplaced)
    {
        if (CurrentSnapPoint is not { } point) return;
        StopLerping();
        OnUnsnappedEvent.Raise();
        point.Unsnap(this, shouldAnimateSnappable: true, isDestroying: false);
        currentSnapPoint = null;
        if (!wasDisplaced) return;
        // Otherwise the item would return at once to the point that it has to leave.
        if (previousSnapPoint == point) previousSnapPoint = null;
        draggable?.Fall();
        OnDisplacedEvent.Raise();
    }

    public void SetSnapPosition(Vector3 position, bool isSnapPointMobile, bool shouldLerp)
    {
        if (shouldSetZ) position.Z += zWhenSnapped;
        Object.Position = Object.Position with { Z = position.Z };
        if (_base is null) Object.Position = position;
        else if (!shouldLerp) _base.TargetPosition = position;
        else _base.LerpTo(position, timeToReachSnapPoint, isSnapPointMobile ? () => CurrentSnapPoint?.Object.Position ?? position : null);
    }

    public void SetSortingLayer(string? layer)
    {
        if (!string.IsNullOrWhiteSpace(layer)) (_base ??= Get<Base>())?.SetSortingLayer(layer);
    }

    public void ChangeSortingOrderBy(int changeInOrder) => _base?.ChangeSortingOrderBy(changeInOrder);

    public void TurnOnZIndexAutoSort() => _base?.TurnOnZIndexAutoSort();

    public void TurnOffZIndexAutoSort() => _base?.TurnOffZIndexAutoSort();

    public void StopLerping() => _base?.StopLerping();

    public void PlaySnapAnimation() => animator?.SetTrigger(OnSnapStartTrigger);

    public void PlayUnsnapAnimation() => animator?.SetTrigger(OnUnsnapTrigger);

    public void PlayHoldingAnimation(bool isLeftHand) => animator?.SetTrigger(isLeftHand ? HoldLeftHandTrigger : HoldRighHandTrigger);

    public void PlayLeavingAnimation(bool isLeftHand) => animator?.SetTrigger(isLeftHand ? LeaveLeftHandTrigger : LeaveRightHandTrigger);

    public void ResetLocalScale() => Object.LocalScale = initialLocalScale;

    public void ResetRotation() => Object.LocalAngle = initialLocalRotation;

    public void UpdateLocalScale(float scaleFactor) => initialLocalScale *= scaleFactor;

    [Operation]
    public void DisableSnapAbility() => IsDisabled = true;

    public void AddChannel(SnapChannel channel)
    {
        if (!snapChannels.Contains(channel)) snapChannels.Add(channel);
    }

    public void DedupChannels() => snapChannels = [.. snapChannels.Distinct()];

    public string GetName() => _base?.GetName() ?? "";

    private void SetArrivalTrigger(SnapPoint point)
    {
        if (point.Channel is { arrivalTrigger.Length: > 0 } channel) animator?.SetTrigger(channel.arrivalTrigger);
    }

    private void OnPickedUp()
    {
        IsDisabled = false;
        pointBeforePickUp = CurrentSnapPoint;
        Unsnap(wasDisplaced: false);
    }

    /// <summary>Returns the point that the item was taken from, if it hasn't been moved since. Another one may be nearer.</summary>
    private SnapPoint? FindPointIfUnmoved() =>
        draggable is { IsHeldUnmoved: true } && pointBeforePickUp.Alive() is { } point && point.HasRoomFor(this, canReplaceOthers: false)
            ? point
            : null;

    /// <summary>Snaps the item to its last point, if there is still room.</summary>
    private bool SnapBack() =>
        shouldSnapBack && previousSnapPoint.Alive() is { } point && point.HasRoomFor(this, canReplaceOthers: false)
        && SetSnapPoint(point, false);
}

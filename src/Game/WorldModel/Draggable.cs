using System.Numerics;
using Engine.Animation;
using Engine.Drawing;
using Engine.Input;
using Engine.Objects;
using Engine.Physics;
using Game.App;
using Game.App.Audio;
using Game.App.Touch;
using Game.WorldModel.Hovering;
using Game.WorldModel.Snapping;

namespace Game.WorldModel;

/// <summary>An item that the player can pick up, carry and drop.</summary>
public sealed partial class Draggable : Component, IDraggable
{
    private const float DRAG_MOVE_THRESHOLD = 0.1f;
    private const float FLIPPING_THRESHOLD = 0.04f;

    /// <summary>The states whose animator triggers are reset when the state changes.</summary>
    private static readonly State[] Resettable =
        [State.Spawning, State.InitialFall, State.Stable, State.PickedUp, State.Dragged, State.Falling, State.Dropped];

    [Setup] private Animator? animator;
    [Setup] private SFXPlayer? sfxPlayer;
    [Setup] private bool isSoft; // lands with its own sound on every floor: a towel doesn't clink on tiles
    [Setup] private bool onlyFallToFloor;
    [Setup] private bool shouldFlipWhileDragging;
    [Setup] private bool invertFlipping;
    [Setup] private HoverInteractionList? hoverInteractionList;

    private State _currentState = State.Spawning;
    private Base _base = null!;
    private Box? boxCollider2D;
    private Body? rigidBody2D;
    private Configuration? configuration;
    private Container? targetContainer;
    private float? maxHeightOfNextFall; // makes the next fall end on the floor, no higher than this
    private bool isInFront;
    private Vector2? dragTargetPosition;
    private Surface? surfaceBeforePickUp; // surface from which it was picked up, until it has been moved
    private Routine? flipRoutine;

    public delegate void OnDraggedEndEventHandler(ref bool shouldFall);

    /// <summary>Raised when any item is taken from its place, also when a character is called away.</summary>
    public static event Action<Draggable>? OnAnyPickedUpEvent;

    /// <summary>Raised when any held item starts to move with the finger.</summary>
    public static event Action<Draggable>? OnAnyDraggedStartEvent;

    /// <summary>Raised when any held item is dropped.</summary>
    public static event Action<Draggable>? OnAnyDraggedEndEvent;

    public event Action? OnPickedUpEvent;
    public event Action? OnDraggedEvent;

    /// <summary>Raised when the item has landed, not yet when it is let go. Not raised if it snaps to a point instead.</summary>
    public event Action? OnDroppedEvent;

    /// <summary>Raised instead of <see cref="OnDroppedEvent"/> when a new or restored item lands for the first time.</summary>
    public event Action? OnSpawnedEvent;

    /// <summary>Raised with the point to which the item begins to fall.</summary>
    public event Action<Vector3>? OnFallStartEvent;

    /// <summary>Raised when the item is dropped. Listeners can set <c>shouldFall</c> to false to keep it where it is.</summary>
    public event OnDraggedEndEventHandler? OnDraggedEndEvent;

    public enum State { Inactive = -1, Spawning, InitialFall, Stable, PickingUp, PickedUp, Dragged, Falling, Dropped }

    /// <summary>Whether items make no sound until they have landed for the first time. Set while a scene loads.</summary>
    public static bool shouldMuteOnStart { get; set; }

    /// <summary>Whether landings are animated.</summary>
    public static bool shouldAnimateOnInitialDrop { get; set; }

    bool ITouchTarget.IsTouchable => Enabled;

    bool IDraggable.IsOutOfReach => _currentState == State.Inactive;

    public State CurrentState => _currentState;
    public bool CanBePickedUp => _currentState == State.Stable;
    public bool CanBeDragged => _currentState is State.PickedUp or State.Dragged;
    public bool IsBeingDragged => _currentState == State.Dragged;
    public bool IsFalling => _currentState is State.InitialFall or State.Falling;

    /// <summary>Where the item was when it was picked up last.</summary>
    public Vector2 PositionBeforePickUp { get; private set; }

    /// <summary>Whether the item is held but hasn't been moved. Dropped now, it returns to its surface or snap point.</summary>
    public bool IsHeldUnmoved => _currentState == State.PickedUp && GetDragPosition() == PositionBeforePickUp;

    /// <summary>Whether the item was picked up from a surface and hasn't been moved yet.</summary>
    public bool IsHeldUnmovedFromSurface => IsHeldUnmoved && surfaceBeforePickUp.Alive() is not null;

    /// <summary>Whether the last fall began because the player moved the item and let go, not because the touch was cancelled.</summary>
    public bool WasDroppedByPlayer { get; private set; }

    /// <summary>The surface on which the item landed last. Null from the moment when it is picked up until it lands again.</summary>
    public Surface? LandedSurface { get; private set; }

    public string DefaultSortingLayer { get; set; } = World.ForegroundSortingLayer;

    public string SelectedSortingLayer { get; set; } = World.SelectedSortingLayer;

    private static int selectedSortingOrder => World.SelectedSortingOrder;

    protected override void OnCreated()
    {
        animator ??= Get<Animator>();
        boxCollider2D = Get<Box>();
        rigidBody2D = Get<Body>();
        sfxPlayer ??= Get<SFXPlayer>();
        _base = this.GetRequired<Base>();
        // The default layer is behind all others, so the item would be hidden by the wall.
        if (Get<SortingGroup>() is { Layer: SortingLayers.Default } group) group.Layer = DefaultSortingLayer;
        RegisterEventHandlers();
    }

    protected override void OnStarted()
    {
        configuration = Configuration.Instance;
        if (shouldMuteOnStart && _currentState != State.Stable) sfxPlayer?.Mute();
    }

    protected override void OnDestroyed()
    {
        DeregisterEventHandlers();
        ClearHoverPoint();
    }

    public void RegisterEventHandlers() => World.OnWorldReadyEvent += Spawned;

    public void DeregisterEventHandlers() => World.OnWorldReadyEvent -= Spawned;

    public float GetDragHeight() => (boxCollider2D?.Size.Y ?? 0) * Object.LocalScale.Y;

    public Vector2 GetDragPosition() => new(_base.TargetPosition.X, _base.TargetPosition.Y);

    public void SetPosition(Vector2 position) => _base.TargetPosition = new Vector3(position, _base.TargetPosition.Z);

    public float GetLeftEdgeCoordinate() => _base.GetLeftEdgeCoordinate;

    public float GetRightEdgeCoordinate() => _base.GetRightEdgeCoordinate;

    public void SetSortingLayerAndOrder(string layer, int changeInOrder) => _base.SetSortingLayerAndOrder(layer, changeInOrder);

    [Operation]
    public void Spawned() => Spawned(false);

    /// <summary>Lets a new or restored item fall into place.</summary>
    public void Spawned(bool forceSetSpawned)
    {
        WasDroppedByPlayer = false;
        if (_currentState != State.InitialFall && (_currentState == State.Spawning || forceSetSpawned)) Enter(State.InitialFall);
        if (Object.IsActive) BeginToFall();
    }

    /// <summary>Takes the item off its surface or snap point, into the player's hand.</summary>
    public void PickUp()
    {
        if (!CanBePickedUp) return;
        PositionBeforePickUp = GetDragPosition();
        surfaceBeforePickUp = Get<Snappable>() is { IsSnapped: true } ? null : LandedSurface;
        ResetTrigger(State.Dropped);
        Enter(State.PickedUp);
        DrawInFront(true);
        _base.BaseTransform.SetParent(null);
        _base.BaseTransform.SiblingIndex = int.MaxValue; // drawn in front of others at the same depth when it falls
        _base.BaseTransform.Angle = 0; // a rocking boat may have tilted it
        LandedSurface = null;
        RemoveFromContainer();
        SetOwnSurfacesEnabled(false);
        OnPickedUpEvent.Raise();
        OnAnyPickedUpEvent.Raise(this);
        LookForHoverPoint();
    }

    /// <summary>Handles one step of a drag. The item first glides to the finger, then follows it exactly.</summary>
    /// <param name="position">Where the item should be: the finger's position plus the drag offset.</param>
    public void OnDragged(Vector2 position)
    {
        if (_currentState == State.PickedUp)
        {
            ResetTrigger(State.Dropped);
            if (dragTargetPosition is not { } firstTarget)
            {
                dragTargetPosition = position;
                _base.LerpTo(new Vector3(position, 0), (configuration ??= Configuration.Instance)?.timeToPickUp ?? 0);
                return;
            }
            if (Vector2.Distance(firstTarget, position) > DRAG_MOVE_THRESHOLD) StartMovingWithFinger();
        }
        if (_currentState != State.Dragged) return;
        SetPosition(position);
        OnDraggedEvent.Raise();
    }

    /// <summary>Moves the item to a position at once instead of letting it glide there.</summary>
    public void MoveToFingerAtOnce(Vector2 position)
    {
        if (_currentState == State.PickedUp) StartMovingWithFinger();
        OnDragged(position);
    }

    public void Drop()
    {
        if (!CanBeDragged) return;
        StopRoutine(flipRoutine);
        _base.StopLerping();
        dragTargetPosition = null;
        DrawInFront(false);
        if (!IsHeldUnmoved)
        {
            ClampCurrentPosition();
            surfaceBeforePickUp = null;
        }
        WasDroppedByPlayer = !IsHeldUnmoved && Pointer.WentUp && !Pointer.WasCancelled;
        var shouldFall = true;
        OnDraggedEndEvent.Raise(listener => listener(ref shouldFall));
        OnAnyDraggedEndEvent.Raise(this);
        if (shouldFall && IsActiveAndEnabled)
        {
            // In front of everything until the next step finds where it will land.
            _base.UpdateZIndexForY(World.GetBottomOfTheWorld + _base.BottomEdgeOffset);
            BeginToFall();
        }
        else
        {
            Stabilize(false);
            SetOwnSurfacesEnabled(true);
        }
        LeaveHoverPoint();
    }

    /// <summary>
    /// Detaches the item from its surface, snap point or finger and makes it untouchable, so that it can be moved elsewhere.
    /// Call <see cref="Fall"/> afterwards, which makes it usable again.
    /// </summary>
    public void DetachAndDisable()
    {
        var wasCovered = Covers.IsCovered(Object.Parent);
        if (!CanBeDragged)
        {
            Stabilize(false);
            PickUp();
        }
        _base.StopLerping();
        dragTargetPosition = null;
        DrawInFront(false);
        SetOwnSurfacesEnabled(true);
        LeaveHoverPoint();
        Get<Shadow2D>()?.TurnOffShadow(); // no event turns it off, since the item isn't dropped
        if (wasCovered) Covers.Update(Object); // the closed cover has also disabled the item's snap points and reactions to taps
        Enter(State.Inactive);
    }

    /// <summary>Draws the item in front of all others while it is held.</summary>
    private void DrawInFront(bool on)
    {
        // While an item is being dropped, a listener may detach it, which must not move it back a second time.
        var changeInOrder = isInFront == on ? 0 : on ? selectedSortingOrder : -selectedSortingOrder;
        isInFront = on;
        _base.SetSortingLayerAndOrder(on ? SelectedSortingLayer : DefaultSortingLayer, changeInOrder);
    }

    /// <summary>Makes the item rest where it is, ready to be picked up.</summary>
    [Operation]
    public void Stabilize(bool unmute)
    {
        Enter(State.Stable);
        if (unmute) (sfxPlayer ??= Get<SFXPlayer>())?.Unmute();
    }

    [Operation]
    public void Fall()
    {
        surfaceBeforePickUp = null;
        WasDroppedByPlayer = false;
        ResetTrigger(State.Dropped);
        Enter(State.Falling);
        _base.SetSortingLayer(DefaultSortingLayer); // a tent or bed may have drawn it further back
        BeginToFall();
    }

    /// <summary>Moves the item by its width, towards the middle of the scene.</summary>
    internal void StepAside()
    {
        var position = GetDragPosition();
        var middle = (World.GetWorldLeftEdge + World.GetWorldRightEdge) / 2;
        SetPosition(position with { X = position.X + Shape.RestBounds.Size.X * (position.X < middle ? 1 : -1) });
    }

    /// <summary>Makes the next fall end on the floor, whatever surfaces are in between.</summary>
    /// <param name="maxHeight">The highest allowed landing position, if the floor reaches that far forward.</param>
    public void FallToFloorNext(float maxHeight = float.PositiveInfinity) => maxHeightOfNextFall = maxHeight;

    [Operation]
    public void EnableCollider() => Stabilize(false);

    /// <summary>Makes the item untouchable, for example behind a closed door.</summary>
    [Operation]
    public void DisableCollider() => Enter(State.Inactive);

    /// <summary>Sets the container in which a restored item will look for its surface.</summary>
    public void SetRestoredContainer(Container container) => targetContainer = container;

    public void RemoveFromContainer()
    {
        if (targetContainer is not { } container) return;
        targetContainer = null;
        container.Alive()?.OnObjectRemoved(this);
        _base.TurnOnZIndexAutoSort();
    }

    /// <summary>Called by the landing animation when it ends.</summary>
    [Operation]
    public void DropAnimationCompleted() => ResetAllTriggers();

    public void SetCurrentState(State nextState, bool shouldAnimate, bool shouldResetTriggers)
    {
        if (nextState == _currentState) return;
        if (shouldResetTriggers) ResetAllTriggers();
        _currentState = nextState;
        if (shouldAnimate) FireTrigger();
    }

    private void StartMovingWithFinger()
    {
        _base.StopLerping();
        Enter(State.Dragged);
        if (shouldFlipWhileDragging) flipRoutine = StartRoutine(FlipWhileDragging());
        OnAnyDraggedStartEvent.Raise(this);
    }

    private void Enter(State state) => SetCurrentState(state, shouldAnimate: true, shouldResetTriggers: true);

    private void FireTrigger()
    {
        if (animator is { Object.IsActive: true }) animator.SetTrigger(GetTrigger(_currentState));
    }

    private void ResetTrigger(State state)
    {
        if (animator is { Object.IsActive: true }) animator.ResetTrigger(GetTrigger(state));
    }

    private void ResetAllTriggers()
    {
        foreach (var state in Resettable) ResetTrigger(state);
    }

    private static string GetTrigger(State state) => state switch
    {
        State.Inactive => "OnInactive",
        State.Spawning => "OnSpawning",
        State.InitialFall => "OnInitialFall",
        State.Stable => "OnStable",
        State.PickingUp => "OnPickingUp",
        State.PickedUp => "OnPickedUp",
        State.Dragged => "OnDragged",
        State.Falling => "OnFalling",
        _ => "OnDropped",
    };

    /// <summary>Turns the item's own surfaces on or off. While it is carried, and behind its closed door, nothing may land there.</summary>
    private void SetOwnSurfacesEnabled(bool on)
    {
        foreach (var surface in Object.AllBelow<Surface>(inactiveToo: true))
            surface.Collider.Enabled = on && !Covers.IsCovered(surface.Object);
    }

    private IEnumerator<Wait> FlipWhileDragging()
    {
        var previousX = Object.Position.X;
        yield return Wait.Frame;
        while (_currentState == State.Dragged)
        {
            var x = Object.Position.X;
            if (MathF.Abs(previousX - x) > FLIPPING_THRESHOLD)
            {
                var direction = x > previousX != invertFlipping ? 1 : -1;
                Object.LocalScale = new Vector3(direction * MathF.Abs(Object.LocalScale.X), Object.LocalScale.Y, 0);
            }
            previousX = x;
            yield return Wait.Frame;
        }
    }
}

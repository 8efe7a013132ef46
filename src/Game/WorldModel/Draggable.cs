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

/// <summary>A thing that a child can pick up, carry about and let fall.</summary>
public sealed partial class Draggable : Component, ICarriable
{
    private const float DRAG_MOVE_THRESHOLD = 0.1f;
    private const float FLIPPING_THRESHOLD = 0.04f;

    /// <summary>The states whose triggers a change of state takes back.</summary>
    private static readonly State[] Resettable = [State.Spawning, State.InitialFall, State.Stable, State.PickedUp, State.Dragged, State.Falling, State.Dropped];

    [Setup] private Animator? animator;
    [Setup] private SFXPlayer? sfxPlayer;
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
    private float? highestNext; // on the floor, past all surfaces
    private Vector2? dragTargetPosition;
    private Surface? takenOff; // as long as it may come back to where it lay
    private Routine? flipping;

    public delegate void OnDraggedEndEventHandler(ref bool shouldFall);

    /// <summary>Any held thing starts to move with the finger.</summary>
    public static event Action<Draggable>? OnAnyDraggedStartEvent;

    /// <summary>Any held thing is let go.</summary>
    public static event Action<Draggable>? OnAnyDraggedEndEvent;

    public event Action? OnPickedUpEvent;
    public event Action? OnDraggedEvent;
    public event Action? OnDroppedEvent;
    public event Action? OnSpawnedEvent;
    public event Action<Vector3>? OnFallStartEvent;

    /// <summary>Let go; a listener may keep it from falling.</summary>
    public event OnDraggedEndEventHandler? OnDraggedEndEvent;

    public enum State { Inactive = -1, Spawning, InitialFall, Stable, PickingUp, PickedUp, Dragged, Falling, Dropped }

    /// <summary>While a scene loads, things that fall into place make no sound.</summary>
    public static bool shouldMuteOnStart { get; set; }

    /// <summary>Whether a landing is shown by its animation.</summary>
    public static bool shouldAnimateOnInitialDrop { get; set; }

    bool IAnswersTouch.AnswersToTouch => Enabled;

    bool ICarriable.IsShutAway => _currentState == State.Inactive;

    public State CurrentState => _currentState;
    public bool CanBePickedUp => _currentState == State.Stable;
    public bool CanBeDragged => _currentState is State.PickedUp or State.Dragged;
    public bool IsBeingDragged => _currentState == State.Dragged;
    public bool IsFalling => _currentState is State.InitialFall or State.Falling;

    /// <summary>Where it was when it was picked up last.</summary>
    public Vector2 TakenFrom { get; private set; }

    /// <summary>It is held, and hasn't moved with the finger yet: let go now, it goes back to what held it.</summary>
    public bool IsWhereItWas => _currentState == State.PickedUp && GetDragPosition() == TakenFrom;

    /// <summary>The same, on a surface.</summary>
    public bool IsWhereItLay => IsWhereItWas && takenOff.Alive() is not null;

    /// <summary>Its last fall began in a hand that had carried it there and opened, not because another window or a page came up.</summary>
    public bool WasLetGo { get; private set; }

    /// <summary>What it landed on last; nothing while it is held.</summary>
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
        _base = this.Need<Base>();
        // A doll that names no layer stands among the things, not behind the wall.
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
        ForgetHoverPoint();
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

    /// <summary>It is there and may fall into place.</summary>
    public void Spawned(bool forceSetSpawned)
    {
        WasLetGo = false;
        if (_currentState != State.InitialFall && (_currentState == State.Spawning || forceSetSpawned)) Enter(State.InitialFall);
        if (Object.IsActive) BeginToFall();
    }

    /// <summary>Takes it off whatever holds it, into the air.</summary>
    public void PickUp()
    {
        if (!CanBePickedUp) return;
        (TakenFrom, takenOff) = (GetDragPosition(), Get<Snappable>() is { IsSnapped: true } ? null : LandedSurface);
        ResetTrigger(State.Dropped);
        Enter(State.PickedUp);
        _base.SetSortingLayerAndOrder(SelectedSortingLayer, selectedSortingOrder);
        _base.BaseTransform.SetParent(null);
        _base.BaseTransform.SiblingIndex = int.MaxValue; // it falls before what stands on the same line, not behind it
        _base.BaseTransform.Angle = 0; // a rocking boat may have tilted it
        LandedSurface = null;
        RemoveFromContainer();
        SwitchOwnSurfaces(false);
        OnPickedUpEvent.Raise();
        LookForHoverPoint();
    }

    /// <summary>One step of a drag: it glides to the finger first, and follows it exactly once the finger has moved on.</summary>
    /// <param name="position">Where the finger has it, lift included.</param>
    public void OnDragged(Vector2 position)
    {
        if (_currentState == State.PickedUp)
        {
            ResetTrigger(State.Dropped);
            if (dragTargetPosition is not { } first)
            {
                dragTargetPosition = position;
                _base.LerpTo(new Vector3(position, 0), (configuration ??= Configuration.Instance)?.timeToPickUp ?? 0);
                return;
            }
            if (Vector2.Distance(first, position) > DRAG_MOVE_THRESHOLD) StartMovingWithFinger();
        }
        if (_currentState != State.Dragged) return;
        SetPosition(position);
        OnDraggedEvent.Raise();
    }

    /// <summary>Is with the finger at once, however far away that is.</summary>
    public void CatchUp(Vector2 position)
    {
        if (_currentState == State.PickedUp) StartMovingWithFinger();
        OnDragged(position);
    }

    public void Drop()
    {
        if (!CanBeDragged) return;
        StopRoutine(flipping);
        _base.StopLerping();
        dragTargetPosition = null;
        _base.SetSortingLayerAndOrder(DefaultSortingLayer, -selectedSortingOrder);
        ClampCurrentPosition();
        if (!IsWhereItWas) takenOff = null;
        WasLetGo = !IsWhereItWas && Pointer.WentUp && !Pointer.WasCancelled;
        var shouldFall = true;
        OnDraggedEndEvent.Raise(tell => tell(ref shouldFall));
        OnAnyDraggedEndEvent.Raise(this);
        if (shouldFall && IsActiveAndEnabled)
        {
            _base.UpdateZIndexForY(World.GetBottomOfTheWorld + _base.BottomEdgeOffset); // before all else, until the next step finds where it will land
            BeginToFall();
        }
        else
        {
            Stabilize(false);
            SwitchOwnSurfaces(true);
        }
        LeaveHoverPoint();
    }

    /// <summary>Leaves whatever holds it, as for a hand, but is out of every finger's reach: somebody goes home. <see cref="Spawned(bool)"/> brings it back.</summary>
    public void Withdraw()
    {
        if (!CanBeDragged)
        {
            Stabilize(false);
            PickUp();
        }
        _base.StopLerping();
        dragTargetPosition = null;
        _base.SetSortingLayerAndOrder(DefaultSortingLayer, -selectedSortingOrder);
        SwitchOwnSurfaces(true);
        LeaveHoverPoint();
        Get<Shadow2D>()?.TurnOffShadow(); // nobody lets go of it, so nothing else tells it
        Enter(State.Inactive);
    }

    /// <summary>Rests where it is, from now on.</summary>
    [Operation]
    public void Stabilize(bool unmute)
    {
        Enter(State.Stable);
        if (unmute) (sfxPlayer ??= Get<SFXPlayer>())?.Unmute();
    }

    [Operation]
    public void Fall()
    {
        (takenOff, WasLetGo) = (null, false);
        ResetTrigger(State.Dropped);
        Enter(State.Falling);
        BeginToFall();
    }

    /// <summary>Its next fall leads past all surfaces, to the foot of whatever it was on.</summary>
    /// <param name="highest">It comes forward on the floor until it stands no higher than this.</param>
    public void FallToFloorNext(float highest = float.PositiveInfinity) => highestNext = highest;

    [Operation]
    public void EnableCollider() => Stabilize(false);

    /// <summary>Out of reach, for example behind a closed door.</summary>
    [Operation]
    public void DisableCollider() => Enter(State.Inactive);

    /// <summary>A save has put it back into a container: there it will look for its place.</summary>
    public void ReturnTo(Container container) => targetContainer = container;

    /// <summary>It was made lying there.</summary>
    public void LieOn(Surface surface) => LandedSurface = surface;

    public void RemoveFromContainer()
    {
        if (targetContainer is not { } container) return;
        targetContainer = null;
        container.Alive()?.OnObjectRemoved(this);
        _base.TurnOnZIndexAutoSort();
    }

    /// <summary>The end of the clip that shows a landing.</summary>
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
        if (shouldFlipWhileDragging) flipping = StartRoutine(FaceTheDrag());
        OnAnyDraggedStartEvent.Raise(this);
    }

    private void Enter(State state) => SetCurrentState(state, shouldAnimate: true, shouldResetTriggers: true);

    private void FireTrigger()
    {
        if (animator is { Object.IsActive: true }) animator.SetTrigger(TriggerOf(_currentState));
    }

    private void ResetTrigger(State state)
    {
        if (animator is { Object.IsActive: true }) animator.ResetTrigger(TriggerOf(state));
    }

    private void ResetAllTriggers()
    {
        foreach (var state in Resettable) ResetTrigger(state);
    }

    private static string TriggerOf(State state) => state switch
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

    /// <summary>Nothing can land on it while it is carried, nor ever behind its own closed door.</summary>
    private void SwitchOwnSurfaces(bool on)
    {
        foreach (var surface in Object.AllBelow<Surface>(inactiveToo: true)) surface.Collider.Enabled = on && !Covers.AreShutOver(surface.Object);
    }

    private IEnumerator<Wait> FaceTheDrag()
    {
        var last = Object.Position.X;
        yield return Wait.Frame;
        while (_currentState == State.Dragged)
        {
            var x = Object.Position.X;
            if (MathF.Abs(last - x) > FLIPPING_THRESHOLD)
            {
                var faces = x > last != invertFlipping ? 1 : -1;
                Object.LocalScale = new Vector3(faces * MathF.Abs(Object.LocalScale.X), Object.LocalScale.Y, 0);
            }
            last = x;
            yield return Wait.Frame;
        }
    }
}

/*
 * Slides a drawer open and shut through animator triggers, and scrolls its contents along one
 * axis. A press on the drawer itself starts a drag, each drag event moves the contents at once,
 * and the release leaves the last step to a routine that lets it fade. AddVelocity enters the same
 * routine without a drag. All of them share currentVelocity and move the contents through Move,
 * which takes back a step that would uncover an end.
 */
using System.Numerics;
using Engine;
using Engine.Animation;
using Engine.Drawing;
using Engine.Interface;
using Engine.Objects;
using Engine.Physics;
using Game.App.Touch;
using Game.WorldModel;
using Game.WorldModel.Snapping;

namespace Game.Behaviours.Furniture;

/// <summary>A long drawer that slides open and shut. The player can scroll its contents, which keep moving for a moment.</summary>
public sealed class Drawer : Component, IPointerDown, IDrag, IPointerUp
{
    [Setup] private Orientation orientation;
    [Setup] private SceneObject content = null!;
    [Setup] private Drawable scrollableArea = null!;
    /// <summary>
    /// Share of the speed lost per frame, limited to 0 to 1 in SlowDown; at 1 the contents stop
    /// after a single step.
    /// </summary>
    [Setup] private float deceleration = 0.1f;
    [Setup] private float velocityThreshold = 0.01f;
    [Setup] private string openTrigger = "Open";
    [Setup] private string closeTrigger = "Close";
    [Setup] private string hideTrigger = "Hide";
    [Setup] private InteractionList onDrawerOpen = new();
    [Setup] private InteractionList onDrawerClose = new();

    private Animator? animator;
    private Box? frame;
    private State state = State.Close;
    private bool isDragging;
    private Vector2 prevPosition;
    private Vector2 currentVelocity; // per frame
    private Routine? inertiaRoutine;

    public enum Orientation { Horizontal, Vertical }

    public enum State { Open, Close }

    /// <summary>The direction in which the contents move. The player may have turned the drawer.</summary>
    private Vector2 Direction => Vector2.Normalize(
        Vector2.TransformNormal(orientation == Orientation.Horizontal ? Vector2.UnitX : Vector2.UnitY, Object.ToWorld));

    protected override void OnCreated()
    {
        animator = Get<Animator>();
        frame = Get<Box>();
        InputHandler.OnDragStartEvent += KeepCameraStill;
    }

    protected override void OnStarted()
    {
        foreach (var draggable in Object.AllBelow<Draggable>()) draggable.Spawned();
        foreach (var point in Object.AllBelow<SnapPoint>()) point.Initialize();
    }

    /// <summary>
    /// The event is static, so it would keep calling a destroyed drawer if the handler stayed
    /// subscribed.
    /// </summary>
    protected override void OnDestroyed() => InputHandler.OnDragStartEvent -= KeepCameraStill;

    [Operation]
    public void Toggle()
    {
        if (state == State.Close) Open();
        else Close();
    }

    [Operation]
    public void Open()
    {
        if (state == State.Open) return;
        SlideTo(State.Open, openTrigger);
        onDrawerOpen.InvokeAll();
    }

    [Operation]
    public void Close()
    {
        if (state == State.Open) SlideTo(State.Close, closeTrigger);
        onDrawerClose.InvokeAll();
    }

    /// <summary>Closes the drawer without running any interactions.</summary>
    [Operation]
    public void Hide()
    {
        if (state == State.Open) SlideTo(State.Close, hideTrigger);
    }

    /// <summary>Pushes the contents along the drawer.</summary>
    [Operation]
    public void AddVelocity(float speed)
    {
        currentVelocity = Direction * speed;
        StartInertia();
    }

    void IPointerDown.OnPointerDown(Press press)
    {
        // A press on an item in the drawer picks the item up instead.
        if (press.Target != Object) return;
        // Ends a glide that is still running, so that it doesn't move the contents during the
        // drag. With the velocity cleared too, a press released without a drag starts no new
        // glide.
        StopRoutine(inertiaRoutine);
        currentVelocity = default;
        prevPosition = press.WorldPosition;
        isDragging = true;
    }

    void IDrag.OnDrag(Press press)
    {
        if (!isDragging) return;
        // Keeps only the part of the movement along the drawer: for a level horizontal one, a drag
        // by (3, 4) gives (3, 0).
        currentVelocity = Direction * Vector2.Dot(Direction, press.WorldPosition - prevPosition);
        prevPosition = press.WorldPosition;
        Move();
    }

    void IPointerUp.OnPointerUp(Press press)
    {
        if (!isDragging) return;
        isDragging = false;
        StartInertia();
    }

    /// <summary>
    /// Without an animator the error is logged, but the state still changes, so Toggle goes on
    /// alternating.
    /// </summary>
    private void SlideTo(State newState, string trigger)
    {
        if (animator is null) Log.Error($"{Name}: Animator not found");
        animator?.SetTrigger(trigger);
        state = newState;
    }

    private void StartInertia()
    {
        // Two routines at once would move the contents twice per frame.
        StopRoutine(inertiaRoutine);
        inertiaRoutine = StartRoutine(SlowDown());
    }

    private IEnumerator<Wait> SlowDown()
    {
        // With the default values, a speed of 0.25 goes to 0.225, then 0.2025, and falls below
        // 0.01 after 31 steps. A step refused by Move sets the velocity to zero, which also ends
        // the loop.
        while (currentVelocity.Length() >= velocityThreshold)
        {
            Move();
            currentVelocity *= 1 - Math.Clamp(deceleration, 0, 1);
            yield return Wait.Frame;
        }
        currentVelocity = default;
    }

    /// <summary>Moves the contents by one step, unless their end would become visible.</summary>
    private void Move()
    {
        var step = new Vector3(currentVelocity, 0);
        content.Position += step;
        if (CoversFrame()) return;
        content.Position -= step;
        currentVelocity = default;
    }

    /// <summary>
    /// Compares both areas in the drawer's own space, so a turned drawer needs no special case. The
    /// contents must reach past the frame on both sides: with a frame from -5 to 5, contents from
    /// -8 to 6 may move by 2, but not by -1, as an end exactly on the edge doesn't count. Without a
    /// frame, scrolling has no limit.
    /// </summary>
    private bool CoversFrame()
    {
        if (frame is null) return true;
        var area = Bounds.Around(scrollableArea.LocalBounds, scrollableArea.Object.ToWorld * Object.FromWorld);
        var window = new Bounds(frame.Offset - frame.Size / 2, frame.Offset + frame.Size / 2);
        return orientation == Orientation.Horizontal
            ? area.Min.X < window.Min.X && area.Max.X > window.Max.X
            : area.Min.Y < window.Min.Y && area.Max.Y > window.Max.Y;
    }

    /// <summary>
    /// Reports a drag of the contents as a picked-up object; the |= preserves a true set by another
    /// handler.
    /// </summary>
    private void KeepCameraStill(Hit hit, ref bool hasPickedUpObject) => hasPickedUpObject |= isDragging;
}

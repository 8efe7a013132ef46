using System.Numerics;
using Engine.Drawing;
using Engine.Input;
using Engine.Objects;

namespace Engine.Interface;

/// <summary>The press of a finger, from the moment it goes down until it is lifted.</summary>
public sealed class Press
{
    private readonly bool isOnInterface;
    private readonly Control? control;
    private readonly SceneObject? clickListener;
    private readonly SceneObject? releaseListener;
    private readonly SceneObject? exitListener;
    private readonly SceneObject? reactingObject; // reacts to the press, or would if it were usable
    private SceneObject? dragListener;
    private float dragStartDistance; // pixels that the finger moved before this became a drag
    private bool isOnTarget = true;

    internal Press(Vector2 position)
    {
        Start = position;
        Position = position;
        Target = HitTest.FindNode(position);
        isOnInterface = Target is not null;
        Target ??= HitTest.FindWorldObject(WorldPosition);
        clickListener = PointerListeners.FindAbove<IClick>(Target);
        releaseListener = PointerListeners.FindAbove<IPointerUp>(Target);
        exitListener = PointerListeners.FindAbove<IPointerExit>(Target);
        reactingObject = clickListener ?? releaseListener ?? Target;
        control = clickListener?.Get<Control>();
        if (control is { IsUsable: false }) clickListener = null;
    }

    /// <summary>The topmost interface node under the finger when it went down, or else the object with the nearest collider.</summary>
    public SceneObject? Target { get; }

    /// <summary>The point at which the finger went down, in pixels from the lower left.</summary>
    public Vector2 Start { get; }

    /// <summary>The finger's present position, in pixels from the lower left.</summary>
    public Vector2 Position { get; private set; }

    /// <summary>How far the finger moved since the last frame, in pixels.</summary>
    public Vector2 Delta { get; private set; }

    /// <summary>The finger's present position in the world.</summary>
    public Vector2 WorldPosition => ToWorld(Position);

    /// <summary>Whether the press ended without the player lifting the finger.</summary>
    public bool WasCancelled { get; private set; }

    /// <summary>The greatest distance in pixels between two taps on the same spot: about half the size of a button.</summary>
    private static float TapRadius => Screen.Size.Y / 18;

    /// <summary>Whether the finger has neither dragged anything nor moved away so far.</summary>
    internal bool IsTap => dragListener is null && Vector2.Distance(Start, Position) < TapRadius;

    /// <summary>Returns where the finger is now, in an object's own coordinates.</summary>
    public Vector2 PositionIn(SceneObject thing) => Vector2.Transform(WorldPosition, thing.FromWorld);

    /// <summary>Returns where the press became a drag, in an object's own coordinates.</summary>
    internal Vector2 DragStartIn(SceneObject thing) =>
        Vector2.Transform(ToWorld(Moves.Towards(Start, Position, dragStartDistance)), thing.FromWorld);

    /// <summary>
    /// Whether this press was meant for the object that an earlier tap hit in the same spot, where another object is by now.
    /// Always false if both presses hit objects in the world, which move and may be tapped quickly one after the other, and for small
    /// buttons side by side.
    /// </summary>
    internal bool IsMeantFor(Press earlier) =>
        (isOnInterface || earlier.isOnInterface)
        && reactingObject != earlier.reactingObject
        && Vector2.Distance(Start, earlier.Start) < TapRadius
        && new Press(earlier.Start).reactingObject != earlier.reactingObject;

    internal void Begin()
    {
        Selection.Select(isOnInterface ? HitTest.FindUsableControl(Target!) ?? Target : null);
        if (control is { IsUsable: true }) control.IsHeld = true;
        // The knob of a slider, for example, is held from the start, but a list may lie under a resting thumb.
        if (PointerListeners.FindAbove<IDrag>(Target) is { } dragged && dragged.Get<ScrollView>() is null) Pointer.KeepFollowing();
        for (var view = Target?.FindAbove<ScrollView>(); view is not null; view = view.Object.Parent?.FindAbove<ScrollView>()) view.Stop();
        PointerListeners.Notify<IPointerDown>(
            PointerListeners.FindAbove<IPointerDown>(Target), this, static (listener, press) => listener.OnPointerDown(press));
    }

    internal void MoveTo(Vector2 position)
    {
        Delta = position - Position;
        Position = position;
        if (Delta != default && Target is not null) CheckExit();
        if (dragListener is null && Vector2.Distance(Start, position) >= PointerEvents.DragThreshold) StartDrag();
        PointerListeners.Notify<IDrag>(dragListener, this, static (listener, press) => listener.OnDrag(press));
    }

    internal void End(bool wasCancelled)
    {
        WasCancelled = wasCancelled;
        var isClick = !wasCancelled && clickListener is not null && (dragListener is null || dragListener == clickListener)
            && IsOn(clickListener) && control is not { IsUsable: false };
        control?.IsHeld = false;
        PointerListeners.Notify<IPointerUp>(releaseListener, this, static (listener, press) => listener.OnPointerUp(press));
        if (isClick) PointerListeners.Notify<IClick>(clickListener, this, static (listener, press) => listener.OnClick(press));
        PointerListeners.Notify<IDragEnd>(dragListener, this, static (listener, press) => listener.OnDragEnd(press));
    }

    private void CheckExit()
    {
        control?.IsHeld = control.IsUsable && (dragListener is null || dragListener == clickListener) && IsOn(control.Object);
        if (exitListener is null || IsOn(exitListener) == isOnTarget) return;
        isOnTarget = !isOnTarget;
        if (!isOnTarget)
            PointerListeners.Notify<IPointerExit>(exitListener, this, static (listener, press) => listener.OnPointerExit(press));
    }

    private void StartDrag()
    {
        var listener = PointerListeners.FindForDrag(Target, this);
        dragStartDistance = clickListener is null || listener == clickListener
            ? PointerEvents.DragThreshold
            : PointerEvents.ButtonDragThreshold;
        if (Vector2.Distance(Start, Position) < dragStartDistance) return;
        dragListener = listener;
        if (dragListener is not null && dragListener != clickListener && control is not null) control.IsHeld = false;
    }

    /// <summary>Whether the finger is now on an object or on anything below it in the tree.</summary>
    public bool IsOn(SceneObject thing)
    {
        var touched = isOnInterface ? HitTest.FindNode(Position) : HitTest.FindWorldObject(WorldPosition);
        return touched?.IsBelow(thing) == true;
    }

    private static Vector2 ToWorld(Vector2 pixel) => Camera.Main?.ScreenToWorld(pixel) ?? default;
}

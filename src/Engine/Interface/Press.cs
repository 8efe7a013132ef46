using System.Numerics;
using Engine.Drawing;
using Engine.Objects;

namespace Engine.Interface;

/// <summary>A finger on the screen, from the moment it goes down until it is lifted.</summary>
public sealed class Press
{
    private readonly bool isOnInterface;
    private readonly Control? control;
    private readonly SceneObject? clicked;
    private readonly SceneObject? released;
    private readonly SceneObject? left;
    private readonly SceneObject? answering; // or what would, if it could be used
    private SceneObject? dragged;
    private float strayed; // in pixels, before this became a drag
    private bool isOnTarget = true;

    internal Press(Vector2 position)
    {
        (Start, Position) = (position, position);
        Target = Nodes.At(position);
        isOnInterface = Target is not null;
        Target ??= Nodes.ColliderAt(WorldPosition);
        clicked = Listeners.FindAbove<IClick>(Target);
        released = Listeners.FindAbove<IPointerUp>(Target);
        left = Listeners.FindAbove<IPointerExit>(Target);
        answering = clicked ?? released ?? Target;
        control = clicked?.Get<Control>();
        if (control is { IsUsable: false }) clicked = null;
    }

    /// <summary>What was pressed: the topmost interface node there, or else the thing with the nearest collider.</summary>
    public SceneObject? Target { get; }

    /// <summary>Where it went down, in pixels from the lower left.</summary>
    public Vector2 Start { get; }

    /// <summary>Where it is now, in pixels from the lower left.</summary>
    public Vector2 Position { get; private set; }

    /// <summary>How far it moved since the last frame, in pixels.</summary>
    public Vector2 Delta { get; private set; }

    /// <summary>Where it is in the world.</summary>
    public Vector2 WorldPosition => ToWorld(Position);

    /// <summary>It ended because the game lost the finger, not because the player lifted it.</summary>
    public bool WasCancelled { get; private set; }

    /// <summary>So many pixels two taps of one finger are apart: about as far as it is from a button's middle to its edge.</summary>
    private static float SameSpot => Screen.Size.Y / 18;

    /// <summary>It has gone nowhere so far.</summary>
    internal bool IsTap => dragged is null && Vector2.Distance(Start, Position) < SameSpot;

    /// <summary>Where it is in an object's own units.</summary>
    public Vector2 PositionIn(SceneObject thing) => Vector2.Transform(WorldPosition, thing.FromWorld);

    /// <summary>Where on its way it became a drag, in an object's own units.</summary>
    internal Vector2 DragStartIn(SceneObject thing) =>
        Vector2.Transform(ToWorld(Moves.Towards(Start, Position, strayed)), thing.FromWorld);

    /// <summary>
    /// It came down where an earlier tap was, and something else lies there now. In the world things move, and each may be tapped as fast as a child likes;
    /// so may small buttons side by side.
    /// </summary>
    internal bool IsMeantFor(Press earlier) =>
        (isOnInterface || earlier.isOnInterface) && answering != earlier.answering && Vector2.Distance(Start, earlier.Start) < SameSpot
        && new Press(earlier.Start).answering != earlier.answering;

    internal void Begin()
    {
        Selection.Select(isOnInterface ? Nodes.UsableControl(Target!) ?? Target : null);
        if (control is { IsUsable: true }) control.IsHeld = true;
        for (var view = Target?.FindAbove<ScrollView>(); view is not null; view = view.Object.Parent?.FindAbove<ScrollView>()) view.Stop();
        Listeners.Tell<IPointerDown>(Listeners.FindAbove<IPointerDown>(Target), this, static (listener, press) => listener.OnPointerDown(press));
    }

    internal void MoveTo(Vector2 position)
    {
        Delta = position - Position;
        Position = position;
        if (Delta != default && Target is not null) NoticeLeaving();
        if (dragged is null && Vector2.Distance(Start, position) >= PointerEvents.DragThreshold) StartDrag();
        Listeners.Tell<IDrag>(dragged, this, static (listener, press) => listener.OnDrag(press));
    }

    internal void End(bool wasCancelled)
    {
        WasCancelled = wasCancelled;
        var isClick = !wasCancelled && clicked is not null && (dragged is null || dragged == clicked) && IsOn(clicked) && control is not { IsUsable: false };
        control?.IsHeld = false;
        Listeners.Tell<IPointerUp>(released, this, static (listener, press) => listener.OnPointerUp(press));
        if (isClick) Listeners.Tell<IClick>(clicked, this, static (listener, press) => listener.OnClick(press));
        Listeners.Tell<IDragEnd>(dragged, this, static (listener, press) => listener.OnDragEnd(press));
    }

    private void NoticeLeaving()
    {
        control?.IsHeld = control.IsUsable && (dragged is null || dragged == clicked) && IsOn(control.Object);
        if (left is null || IsOn(left) == isOnTarget) return;
        isOnTarget = !isOnTarget;
        if (!isOnTarget) Listeners.Tell<IPointerExit>(left, this, static (listener, press) => listener.OnPointerExit(press));
    }

    private void StartDrag()
    {
        var next = Listeners.FindForDrag(Target, this);
        strayed = clicked is null || next == clicked ? PointerEvents.DragThreshold : PointerEvents.Tremble;
        if (Vector2.Distance(Start, Position) < strayed) return;
        dragged = next;
        if (dragged is not null && dragged != clicked && control is not null) control.IsHeld = false;
    }

    /// <summary>Whether the finger is now on a thing, or on something of it.</summary>
    public bool IsOn(SceneObject thing) => (isOnInterface ? Nodes.At(Position) : Nodes.ColliderAt(WorldPosition))?.IsBelow(thing) == true;

    private static Vector2 ToWorld(Vector2 pixel) => Camera.Main?.ScreenToWorld(pixel) ?? default;
}

using System.Numerics;
using Engine;
using Engine.Drawing;
using Engine.Input;
using Engine.Interface;
using Engine.Objects;
using Engine.Physics;
using Trellum.Events;

namespace Game.App.Touch;

/// <summary>
/// Handles touches in the world: distinguishes taps from drags, finds the touched object and raises events. Never moves anything itself.
/// </summary>
[FrameOrder(FrameOrderAttribute.Input)]
public sealed class InputHandler : Component
{
    private static InputHandler? instance;

    [Setup] private TapDetectionStrategy tapDetectionStrategy = TapDetectionStrategy.Both;
    [Setup] private int maxNumObjects = 5;
    [Setup] private float tapTimeout = 0.15f;
    [Setup] private float dragThreshold = 0.05f;
    [Setup] private bool isInDebugMode;
    [Setup] private bool enableInputs;

    private InputState state;
    private float tapTimeoutCurrentValue;
    private double tapBeginTime;
    private Vector2 tapStartPosition;
    private Hit tapStartHit;
    private Hit[] hits = [];
    private bool isDraggingSomething;
    private bool isDrag;

    public delegate void OnDragStartEventHandler(Hit hit, ref bool hasPickedUpObject);

    /// <summary>Raised for every press, even while input is disabled.</summary>
    public static event Action<Hit>? OnTapStartSuperEvent;

    public static event Action<Hit>? OnTapStartEvent;
    public static event Action<Hit>? OnPointerUpEvent;

    /// <summary>Raised when the finger is lifted while input is disabled.</summary>
    public static event Action<Hit>? OnPointerUpSuperEvent;

    /// <summary>Raised for a tap while input is disabled.</summary>
    public static event Action? OnTapEndSuperEvent;

    /// <summary>Raised when a press becomes a drag. Handlers that pick something up set the flag, which prevents panning.</summary>
    public static event OnDragStartEventHandler? OnDragStartEvent;

    public static event Action<Hit>? OnDraggedEvent;
    public static event Action<Hit>? OnDragEndEvent;

    public static InputHandler? Instance => instance.Alive();

    /// <summary>Components that block the world for a while. While there are any, nothing can be picked up or dragged.</summary>
    public static HoldCounter Holds { get; } = new();

    /// <summary>Components that move the camera automatically. They block the world as well, and scripted play waits for them.</summary>
    public static HoldCounter CameraMotions { get; } = new();

    /// <summary>Calls the handler of the touched object when a tap ends.</summary>
    public TrellumEvent<SceneObject, Action> OnTapEndEvent { get; } = new(static handler => handler());

    /// <summary>Calls the handler of the touched object when a press starts.</summary>
    public TrellumEvent<SceneObject, Action> OnTapStartTrellumEvent { get; } = new(static handler => handler());

    public InputState State => state;

    /// <summary>Whether the world can be touched. Even if this is set to true, it stays false while a component blocks the world.</summary>
    public bool EnableInputs
    {
        get => enableInputs && !Holds.Any && !CameraMotions.Any;
        set => enableInputs = value;
    }

    public float TapTimeout => tapTimeout;

    public float DragThreshold => dragThreshold;

    public Vector2 CurrentTouchScreenPosition => Pointer.Position;

    public Vector2 CurrentTouchPosition => Camera.Main?.ScreenToWorld(CurrentTouchScreenPosition) ?? default;

    /// <summary>The object under the finger. Searched again with each call.</summary>
    public Hit CurrentHit => GetCurrentHitForPosition(new Vector3(CurrentTouchPosition, 0));

    public bool HasInput => EnableInputs && Pointer.IsDown;

    /// <summary>Whether an element of the interface is selected, wherever the finger is.</summary>
    public static bool IsPointerOverUI => Selection.IsAnythingSelected;

    /// <summary>Whether the current drag moves the camera, because it doesn't carry anything.</summary>
    public bool CanPan => HasInput && isDrag && !isDraggingSomething && !IsPointerOverUI;

    protected override void OnCreated()
    {
        if (Instance is not null)
        {
            Object.Destroy();
            return;
        }
        instance = this;
        tapTimeoutCurrentValue = tapTimeout;
        hits = new Hit[maxNumObjects];
    }

    protected override void OnFrame()
    {
        if (Instance != this) return;
        state = state switch
        {
            InputState.InputBegan => ContinuePress(),
            InputState.Held => ContinueDrag(),
            _ => WaitForPress(), // a new press may follow in the frame after a release
        };
    }

    public void SetTapTimeout(float seconds) => tapTimeoutCurrentValue = seconds;

    public void ResetTapTimeout() => tapTimeoutCurrentValue = tapTimeout;

    /// <summary>Continues the current press as a drag, because a new object was put under the finger.</summary>
    public void OnDraggedObjectSpawpped()
    {
        isDraggingSomething = true;
        isDrag = true;
        state = InputState.Held;
        Pointer.KeepFollowing();
    }

    /// <summary>
    /// Returns the nearest object that reacts to touches. Objects that can be dragged are preferred to furniture, which is behind them.
    /// During a drag it is simply the nearest object, so that the drag can end anywhere.
    /// </summary>
    public Hit GetCurrentHitForPosition(Vector3 position)
    {
        var point = position.Flat();
        if (IsPointerOverUI) return Hit.None(point);
        var count = Space.FindAt(new Vector3(point, Camera.Main?.Object.Position.Z ?? 0), hits);
        if (state == InputState.Held) return count > 0 ? hits[0] : Hit.None(point);
        Hit? furniture = null;
        for (var i = 0; i < count; i++)
        {
            var thing = hits[i].Collider!.Object;
            var draggable = thing.FindAbove<IDraggable>();
            if (!ReactsToTouch(thing) || draggable is { IsOutOfReach: true }) continue;
            if (draggable is not null) return FindCharacterIn(thing, hits.AsSpan(i, count - i)) ?? hits[i];
            furniture ??= hits[i];
        }
        return FindCharacterByPicture(point) ?? furniture ?? Hit.None(point);
    }

    /// <summary>Returns the nearest character with a <see cref="TouchablePicture"/> at a point, or null.</summary>
    private static Hit? FindCharacterByPicture(Vector2 point)
    {
        Collider? nearest = null;
        foreach (var picture in Scenes.All<TouchablePicture>())
        {
            if (picture.FindColliderAt(point) is not { Enabled: true } body || !IsReachable(body.Object)) continue;
            if (nearest is null || body.Object.Position.Z < nearest.Object.Position.Z) nearest = body;
        }
        return nearest is null ? null : new Hit(nearest, point);
    }

    /// <summary>
    /// Returns the touched character in a bed that can be dragged itself, or the touched item that this character wears or holds.
    /// Returns null if there is none, so that the bed is dragged.
    /// </summary>
    private static Hit? FindCharacterIn(SceneObject carrier, ReadOnlySpan<Hit> remainingHits)
    {
        foreach (var hit in remainingHits)
        {
            var thing = hit.Collider!.Object;
            if (thing.FindAbove<ICharacter>() is not Component character
                || character.Object == carrier || !character.Object.IsBelow(carrier))
                continue;
            if (IsReachable(thing)) return hit;
        }
        return null;
    }

    private static bool IsReachable(SceneObject thing) =>
        ReactsToTouch(thing) && thing.FindAbove<IDraggable>() is not { IsOutOfReach: true };

    private static bool ReactsToTouch(SceneObject thing)
    {
        foreach (var part in thing.Components)
            if (part is ITouchTarget { IsTouchable: true } && !part.IsDestroyed) return true;
        return false;
    }

    private InputState WaitForPress()
    {
        var isPressed = Pointer.WentDown;
        if (isPressed) OnTapStart();
        if (!Pointer.WentUp) return isPressed ? InputState.InputBegan : InputState.Idle;
        OnPointerUp();
        OnTapEnd();
        return InputState.InputEnd;
    }

    private InputState ContinuePress()
    {
        if (Pointer.WentUp)
        {
            OnPointerUp();
            OnTapEnd();
            return InputState.InputEnd;
        }
        if (TapEndDetected()) return InputState.InputBegan;
        OnDragStart();
        return InputState.Held;
    }

    private InputState ContinueDrag()
    {
        if (Pointer.WentUp)
        {
            OnPointerUp();
            OnDragEnd();
            return InputState.InputEnd;
        }
        // Input may have been disabled when the drag began.
        if (!isDrag) OnDragStart();
        else OnDrag();
        return InputState.Held;
    }

    /// <summary>Whether the press still counts as a tap.</summary>
    private bool TapEndDetected()
    {
        var hasStayed = Vector2.Distance(tapStartPosition, CurrentTouchPosition) < dragThreshold;
        var isInTime = Time.Now < tapBeginTime + tapTimeoutCurrentValue;
        if (isInDebugMode) Log.Info($"DragCondition: {hasStayed}\nTapTimeout Condition: {isInTime}");
        return tapDetectionStrategy switch
        {
            TapDetectionStrategy.DragThreshold => hasStayed,
            TapDetectionStrategy.Timeout => isInTime,
            TapDetectionStrategy.Both => hasStayed && isInTime,
            _ => false,
        };
    }

    private void OnTapStart()
    {
        Debug("-----------");
        Debug("Tap Started");
        tapBeginTime = Time.Now;
        tapStartPosition = CurrentTouchPosition;
        tapStartHit = CurrentHit;
        OnTapStartSuperEvent.Raise(tapStartHit);
        if (!EnableInputs || OnTapStartEvent is null) return;
        OnTapStartEvent.Raise(CurrentHit);
        if (CurrentHit.Collider?.Object.Alive() is { } touched) OnTapStartTrellumEvent.InvokeForTarget(touched);
    }

    private void OnTapEnd()
    {
        Debug("Tap Ended");
        if (!EnableInputs) OnTapEndSuperEvent.Raise();
        else if (!Pointer.WasCancelled && CurrentHit.Collider?.Object.Alive() is { } touched) OnTapEndEvent.InvokeForTarget(touched);
    }

    private void OnPointerUp()
    {
        Debug("Pointer Up");
        if (EnableInputs) OnPointerUpEvent.Raise(CurrentHit);
        else OnPointerUpSuperEvent.Raise(CurrentHit);
        isDraggingSomething = false;
    }

    private void OnDragStart()
    {
        Debug("Drag Start");
        if (!EnableInputs) return;
        var hit = state == InputState.InputBegan ? FindPressedObject() : CurrentHit;
        isDraggingSomething |= RaiseDragStart(hit);
        if (isDraggingSomething) Pointer.KeepFollowing();
        isDrag = true;
    }

    /// <summary>
    /// Returns what was touched when the press began. Since then, a fast finger may have left a small object,
    /// and a teddy may have been pulled from under the finger by the character that cuddles it.
    /// </summary>
    private Hit FindPressedObject()
    {
        var hasMovedAway = tapStartHit.Collider.Alive() is { IsActiveAndEnabled: true } pressed
            && !pressed.Contains(tapStartPosition) && IsReachable(pressed.Object);
        return hasMovedAway ? tapStartHit : GetCurrentHitForPosition(new Vector3(tapStartPosition, 0));
    }

    /// <summary>Raises <see cref="OnDragStartEvent"/>. Returns whether a handler has picked something up.</summary>
    private static bool RaiseDragStart(Hit hit)
    {
        var hasPickedUpObject = false;
        OnDragStartEvent.Raise(handler => handler(hit, ref hasPickedUpObject));
        return hasPickedUpObject;
    }

    private void OnDrag()
    {
        if (EnableInputs) OnDraggedEvent.Raise(CurrentHit);
    }

    private void OnDragEnd()
    {
        Debug("Drag End");
        if (EnableInputs && isDrag) OnDragEndEvent.Raise(CurrentHit);
        isDrag = false;
    }

    private void Debug(string text)
    {
        if (isInDebugMode) Log.Info(text);
    }
}

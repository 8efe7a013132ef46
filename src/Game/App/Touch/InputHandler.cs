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
/// The one reader of the finger in a scene. It tells taps from drags, finds what is under the finger, and says so; it never moves anything itself.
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
    private Hit[] hits = [];
    private bool isDraggingSomething;
    private bool isDrag;

    public delegate void OnDragStartEventHandler(Hit hit, ref bool hasPickedUpObject);

    /// <summary>Every press, whether input is on or off.</summary>
    public static event Action<Hit>? OnTapStartSuperEvent;

    public static event Action<Hit>? OnTapStartEvent;
    public static event Action<Hit>? OnPointerUpEvent;

    /// <summary>A release while input is off.</summary>
    public static event Action<Hit>? OnPointerUpSuperEvent;

    /// <summary>A tap while input is off.</summary>
    public static event Action? OnTapEndSuperEvent;

    /// <summary>A press has become a drag; whoever picks something up says so, and the camera stays where it is.</summary>
    public static event OnDragStartEventHandler? OnDragStartEvent;

    public static event Action<Hit>? OnDraggedEvent;
    public static event Action<Hit>? OnDragEndEvent;

    public static InputHandler? Instance => instance.Alive();

    /// <summary>Whoever keeps the world out of reach for a while. Let go before handing anything to the finger.</summary>
    public static Holds Holds { get; } = new();

    /// <summary>Whoever flies the camera somewhere. Meanwhile nothing is where a finger expects it, so the world is out of reach, and scripted play waits.</summary>
    public static Holds Flights { get; } = new();

    /// <summary>Calls the touched object's own handler when a tap ends on it.</summary>
    public TrellumEvent<SceneObject, Action> OnTapEndEvent { get; } = new(static handler => handler());

    /// <summary>Calls the touched object's own handler when a press starts on it.</summary>
    public TrellumEvent<SceneObject, Action> OnTapStartTrellumEvent { get; } = new(static handler => handler());

    public InputState State => state;

    /// <summary>The gate. It is open when it was opened last and nobody holds it shut.</summary>
    public bool EnableInputs
    {
        get => enableInputs && !Holds.Any && !Flights.Any;
        set => enableInputs = value;
    }

    public float TapTimeout => tapTimeout;

    public float DragThreshold => dragThreshold;

    public Vector2 CurrentTouchScreenPosition => Pointer.Position;

    public Vector2 CurrentTouchPosition => Camera.Main?.ScreenToWorld(CurrentTouchScreenPosition) ?? default;

    /// <summary>What is under the finger now, asked anew each time.</summary>
    public Hit CurrentHit => GetCurrentHitForPosition(new Vector3(CurrentTouchPosition, 0));

    public bool HasInput => EnableInputs && Pointer.IsDown;

    /// <summary>Something of the interface is selected, wherever the finger is.</summary>
    public static bool IsPointerOverUI => Selection.IsAnythingSelected;

    /// <summary>A drag that carries nothing moves the camera.</summary>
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
            InputState.InputBegan => WatchPress(),
            InputState.Held => FollowDrag(),
            _ => WaitForPress(), // the next press may follow the last release at once
        };
    }

    public void SetTapTimeout(float seconds) => tapTimeoutCurrentValue = seconds;

    public void ResetTapTimeout() => tapTimeoutCurrentValue = tapTimeout;

    /// <summary>Something new was put under the finger in the middle of a press: from now on the press drags it.</summary>
    public void OnDraggedObjectSpawpped()
    {
        isDraggingSomething = true;
        isDrag = true;
        state = InputState.Held;
    }

    /// <summary>
    /// The nearest thing that answers to a touch; of furniture and what lies on it, rather what can be carried, since that is drawn in front.
    /// While something is held it is simply the nearest, so that a drag can end over anything.
    /// </summary>
    public Hit GetCurrentHitForPosition(Vector3 position)
    {
        var point = position.Flat();
        if (IsPointerOverUI) return Hit.None(point);
        var count = Space.Look(new Vector3(point, Camera.Main?.Object.Position.Z ?? 0), hits);
        if (state == InputState.Held) return count > 0 ? hits[0] : Hit.None(point);
        Hit? furniture = null;
        for (var i = 0; i < count; i++)
        {
            var thing = hits[i].Collider!.Object;
            var carried = thing.FindAbove<ICarriable>();
            if (!AnswersToTouch(thing) || carried is { IsShutAway: true }) continue;
            if (carried is not null) return PassengerOf(thing, hits.AsSpan(i, count - i)) ?? hits[i];
            furniture ??= hits[i];
        }
        return furniture ?? Hit.None(point);
    }

    /// <summary>Who sleeps in a bed that can be carried is taken out of it, not carried off with it. So is what she wears and holds.</summary>
    private static Hit? PassengerOf(SceneObject carrier, ReadOnlySpan<Hit> behind)
    {
        foreach (var hit in behind)
        {
            var thing = hit.Collider!.Object;
            if (thing.FindAbove<ISomebody>() is not Component somebody || somebody.Object == carrier || !somebody.Object.IsBelow(carrier)) continue;
            if (AnswersToTouch(thing) && thing.FindAbove<ICarriable>() is not { IsShutAway: true }) return hit;
        }
        return null;
    }

    private static bool AnswersToTouch(SceneObject thing)
    {
        foreach (var part in thing.Components)
            if (part is IAnswersTouch { AnswersToTouch: true } && !part.IsGone) return true;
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

    private InputState WatchPress()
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

    private InputState FollowDrag()
    {
        if (Pointer.WentUp)
        {
            OnPointerUp();
            OnDragEnd();
            return InputState.InputEnd;
        }
        // A drag that began while input was off starts as soon as it is back on.
        if (!isDrag) OnDragStart();
        else OnDrag();
        return InputState.Held;
    }

    /// <summary>Were the finger to leave now, it would have been a tap.</summary>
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
        (tapBeginTime, tapStartPosition) = (Time.Now, CurrentTouchPosition);
        OnTapStartSuperEvent.Raise(CurrentHit);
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
        // A quick finger has left a small thing by now; what counts is where it went down.
        var hit = state == InputState.InputBegan ? GetCurrentHitForPosition(new Vector3(tapStartPosition, 0)) : CurrentHit;
        isDraggingSomething |= TellDragStart(hit);
        if (isDraggingSomething) Pointer.Keep();
        isDrag = true;
    }

    /// <summary>Answers whether somebody has picked something up.</summary>
    private static bool TellDragStart(Hit hit)
    {
        var hasPickedUpObject = false;
        OnDragStartEvent.Raise(tell => tell(hit, ref hasPickedUpObject));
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

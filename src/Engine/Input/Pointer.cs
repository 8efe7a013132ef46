using System.Numerics;
using Engine.Drawing;
using Engine.Objects;

namespace Engine.Input;

/// <summary>
/// The finger or mouse that operates the game, as of this frame. It goes down or up at most once a frame.
/// It follows one finger from press to release, while <see cref="Touches"/> lists all of them.
/// A finger that only rests on the screen, such as a thumb, gives way to the next one.
/// </summary>
public static class Pointer
{
    /// <summary>The id of the mouse, which counts as a finger while its button is pressed. The wheel's fingers have smaller ids.</summary>
    internal const long Mouse = -1;

    private const double RestingTime = 1; // seconds after which a finger that hasn't moved gives way to the next one

    private static readonly List<Change> pending = [];
    private static readonly List<long> changedFingers = []; // fingers that went down or up in this frame; their other changes have to wait
    private static readonly HashSet<long> pressed = []; // as the device reports it; the game sees it up to a few frames later
    private static HashSet<long> ignored = []; // pressed in a previous scene, and ignored until released
    private static readonly List<Touch> touches = [];
    private static long? activeFinger;
    private static Vector2 restingPosition;
    private static double restingSince; // infinite once the finger has moved or holds something

    /// <summary>The distance in pixels that a resting finger may move: about half the size of a button.</summary>
    private static float RestingRadius => Screen.Size.Y / 18;

    /// <summary>The pointer's position in pixels, from the lower left of the window.</summary>
    public static Vector2 Position { get; private set; }

    public static bool IsDown => activeFinger is not null;

    /// <summary>Whether it was pressed in this frame.</summary>
    public static bool WentDown { get; private set; }

    /// <summary>Whether it was released in this frame. Every press ends with a release.</summary>
    public static bool WentUp { get; private set; }

    /// <summary>Whether the release wasn't the player's, for example because the window lost focus. It then isn't a click.</summary>
    public static bool WasCancelled { get; private set; }

    /// <summary>
    /// All fingers on the screen in this frame, oldest first. The pressed mouse counts as one finger, the turning wheel as two.
    /// </summary>
    public static IReadOnlyList<Touch> Touches => touches;

    /// <summary>The factor by which the distance between two fingers changed in this frame; 1 if it didn't change.</summary>
    public static float Pinch { get; private set; } = 1;

    /// <summary>The angle by which two fingers turned around each other in this frame, in degrees anticlockwise.</summary>
    public static float Twist { get; private set; }

    /// <summary>Keeps following the present finger even if it rests. Called while the player holds something.</summary>
    public static void KeepFollowing() => restingSince = double.PositiveInfinity;

    internal static void Press(long finger, Vector2 at)
    {
        Cancel(finger); // in case its release was never reported
        pressed.Add(finger);
        pending.Add(new Change(finger, TouchPhase.Began, at));
    }

    internal static void Move(long finger, Vector2 to) => pending.Add(new Change(finger, TouchPhase.Moved, to));

    internal static void Release(long finger, Vector2 at)
    {
        if (pressed.Remove(finger)) pending.Add(new Change(finger, TouchPhase.Ended, at));
    }

    internal static void Cancel(long finger)
    {
        if (pressed.Remove(finger)) pending.Add(new Change(finger, TouchPhase.Cancelled, default));
    }

    /// <summary>Cancels all presses. Called when the window loses focus.</summary>
    internal static void CancelAll()
    {
        foreach (var finger in pressed.ToArray()) Cancel(finger);
    }

    /// <summary>Ignores everything that is pressed now until it is released. Called when a new scene begins.</summary>
    internal static void IgnorePressed()
    {
        ignored = [.. pressed];
        pending.Clear();
        touches.Clear();
        activeFinger = null;
        WentDown = WentUp = WasCancelled = false;
    }

    internal static void BeginFrame()
    {
        Keys.BeginFrame();
        TextInput.BeginFrame();
        Wheel.BeginFrame();
        WentDown = WentUp = WasCancelled = false;
        changedFingers.Clear();
        touches.RemoveAll(static touch => touch.Phase is TouchPhase.Ended or TouchPhase.Cancelled);
        var before = GetTwoTouches();
        for (var i = 0; i < touches.Count; i++) touches[i] = touches[i] with { Phase = TouchPhase.Still };
        pending.RemoveAll(static change => TryApply(change));
        UpdatePinchAndTwist(before, GetTwoTouches());
    }

    /// <summary>Applies a change in this frame. Returns false if it has to wait for the next one.</summary>
    private static bool TryApply(Change change)
    {
        var (finger, phase, at) = change;
        if (changedFingers.Contains(finger)) return false;
        if (phase != TouchPhase.Moved)
        {
            changedFingers.Add(finger);
            var hasActiveFingerRested = activeFinger > Mouse && Time.Real - restingSince > RestingTime;
            if (phase == TouchPhase.Began && finger > Mouse && hasActiveFingerRested)
            {
                activeFinger = null;
                WentUp = true;
                WasCancelled = true;
            }
            // The pointer was released in this frame, so the next finger can only press it in the next frame.
            if (phase == TouchPhase.Began && WentUp) return false;
        }
        if (ignored.Contains(finger))
        {
            if (phase != TouchPhase.Moved) ignored.Remove(finger);
        }
        else UpdateTouch(finger, phase, at);
        if (finger == Mouse && phase != TouchPhase.Cancelled && activeFinger is null && !WentUp) Position = at;
        return true;
    }

    private static void UpdateTouch(long finger, TouchPhase phase, Vector2 at)
    {
        if (phase == TouchPhase.Began)
        {
            touches.Add(new Touch(finger, at, phase));
            if (activeFinger is null && finger >= Mouse)
            {
                activeFinger = finger;
                WentDown = true;
                restingPosition = at;
                restingSince = Time.Real;
            }
        }
        else if (touches.FindIndex(touch => touch.Id == finger) is var i and >= 0)
        {
            touches[i] = new Touch(finger, phase == TouchPhase.Cancelled ? touches[i].Position : at, phase);
        }
        if (activeFinger != finger) return;
        if (phase != TouchPhase.Cancelled) Position = at;
        if (Vector2.Distance(Position, restingPosition) > RestingRadius) KeepFollowing();
        if (phase is not (TouchPhase.Ended or TouchPhase.Cancelled)) return;
        activeFinger = null;
        WentUp = true;
        WasCancelled = phase == TouchPhase.Cancelled;
    }

    private static (Touch First, Touch Second)? GetTwoTouches() => touches.Count == 2 ? (touches[0], touches[1]) : null;

    private static void UpdatePinchAndTwist((Touch First, Touch Second)? before, (Touch First, Touch Second)? now)
    {
        Pinch = 1;
        Twist = 0;
        if (before is not var (first, second) || now is not var (firstNow, secondNow)) return;
        if (first.Id != firstNow.Id || second.Id != secondNow.Id) return;
        var vectorBefore = second.Position - first.Position;
        var vectorNow = secondNow.Position - firstNow.Position;
        if (vectorBefore == default || vectorNow == default) return;
        Pinch = vectorNow.Length() / vectorBefore.Length();
        var cross = vectorBefore.X * vectorNow.Y - vectorBefore.Y * vectorNow.X;
        Twist = MathF.Atan2(cross, Vector2.Dot(vectorBefore, vectorNow)) * (180 / MathF.PI);
    }

    private readonly record struct Change(long Finger, TouchPhase Phase, Vector2 At);
}

using System.Numerics;
using Engine.Drawing;
using Engine.Objects;

namespace Engine.Input;

/// <summary>
/// The finger or the mouse, as the game sees it in this frame. It goes down or up at most once a frame.
/// It follows one finger from its press to its release; more fingers are seen only among the touches.
/// But a thumb or a palm that only rests on the screen leaves it to the next finger.
/// </summary>
public static class Pointer
{
    /// <summary>The mouse, which stands in for a finger while its button is pressed. Smaller numbers are the wheel's two fingers.</summary>
    internal const long Mouse = -1;

    private const double ThumbTime = 1; // seconds after which a finger that hasn't moved only holds the screen

    private static readonly List<Change> waiting = [];
    private static readonly List<long> settled = []; // went down or up in this frame: what else they did waits for the next
    private static readonly HashSet<long> pressed = []; // as the device has it; the game hears of it a little later
    private static HashSet<long> deaf = []; // pressed in a scene that is gone
    private static readonly List<Touch> touches = [];
    private static long? followed;
    private static Vector2 restingPlace;
    private static double restingSince; // never, once it moves or holds something

    /// <summary>In pixels, from the lower left of the window.</summary>
    public static Vector2 Position { get; private set; }

    public static bool IsDown => followed is not null;

    /// <summary>Pressed in this frame.</summary>
    public static bool WentDown { get; private set; }

    /// <summary>Released in this frame; every press ends in one.</summary>
    public static bool WentUp { get; private set; }

    /// <summary>The release came because the touch was cancelled or the window lost focus: nothing was clicked.</summary>
    public static bool WasCancelled { get; private set; }

    /// <summary>All fingers that touch the screen in this frame, the oldest first. The pressed mouse counts as one, and a turning wheel as two.</summary>
    public static IReadOnlyList<Touch> Touches => touches;

    /// <summary>How much farther apart two fingers are than a frame ago, as a factor; 1 when nothing changed.</summary>
    public static float Pinch { get; private set; } = 1;

    /// <summary>How far two fingers turned around each other in this frame, in degrees against the clock.</summary>
    public static float Twist { get; private set; }

    /// <summary>The finger holds something: it may rest as long as it likes.</summary>
    public static void Keep() => restingSince = double.PositiveInfinity;

    internal static void Press(long finger, Vector2 at)
    {
        Cancel(finger); // its release got lost
        pressed.Add(finger);
        waiting.Add(new Change(finger, TouchPhase.Began, at));
    }

    internal static void Move(long finger, Vector2 to) => waiting.Add(new Change(finger, TouchPhase.Moved, to));

    internal static void Release(long finger, Vector2 at)
    {
        if (pressed.Remove(finger)) waiting.Add(new Change(finger, TouchPhase.Ended, at));
    }

    internal static void Cancel(long finger)
    {
        if (pressed.Remove(finger)) waiting.Add(new Change(finger, TouchPhase.Cancelled, default));
    }

    /// <summary>The window lost the player's attention: whatever is pressed counts as let go.</summary>
    internal static void CancelAll()
    {
        foreach (var finger in pressed.ToArray()) Cancel(finger);
    }

    /// <summary>A new scene begins: it hears nothing of what is pressed now.</summary>
    internal static void Forget()
    {
        deaf = [.. pressed];
        waiting.Clear();
        touches.Clear();
        followed = null;
        WentDown = WentUp = WasCancelled = false;
    }

    internal static void BeginFrame()
    {
        Keys.BeginFrame();
        TextInput.BeginFrame();
        Wheel.BeginFrame();
        WentDown = WentUp = WasCancelled = false;
        settled.Clear();
        touches.RemoveAll(static touch => touch.Phase is TouchPhase.Ended or TouchPhase.Cancelled);
        var before = Pair();
        for (var i = 0; i < touches.Count; i++) touches[i] = touches[i] with { Phase = TouchPhase.Still };
        waiting.RemoveAll(static change => Take(change));
        Compare(before, Pair());
    }

    /// <summary>Lets the game see a change now, unless it has to wait.</summary>
    private static bool Take(Change change)
    {
        var (finger, phase, at) = change;
        if (settled.Contains(finger)) return false;
        if (phase != TouchPhase.Moved)
        {
            settled.Add(finger);
            if (phase == TouchPhase.Began && finger > Mouse && followed > Mouse && Time.Real - restingSince > ThumbTime) (followed, WentUp, WasCancelled) = (null, true, true);
            // The pointer has just gone up: the next finger's turn comes in the next frame.
            if (phase == TouchPhase.Began && WentUp) return false;
        }
        if (deaf.Contains(finger))
        {
            if (phase != TouchPhase.Moved) deaf.Remove(finger);
        }
        else Touch(finger, phase, at);
        if (finger == Mouse && phase != TouchPhase.Cancelled && followed is null && !WentUp) Position = at;
        return true;
    }

    private static void Touch(long finger, TouchPhase phase, Vector2 at)
    {
        if (phase == TouchPhase.Began)
        {
            touches.Add(new Touch(finger, at, phase));
            if (followed is null && finger >= Mouse) (followed, WentDown, restingPlace, restingSince) = (finger, true, at, Time.Real);
        }
        else if (touches.FindIndex(touch => touch.Id == finger) is var i and >= 0)
        {
            touches[i] = new Touch(finger, phase == TouchPhase.Cancelled ? touches[i].Position : at, phase);
        }
        if (followed != finger) return;
        if (phase != TouchPhase.Cancelled) Position = at;
        if (Vector2.Distance(Position, restingPlace) > Screen.Size.Y / 18) Keep();
        if (phase is not (TouchPhase.Ended or TouchPhase.Cancelled)) return;
        (followed, WentUp, WasCancelled) = (null, true, phase == TouchPhase.Cancelled);
    }

    private static (Touch First, Touch Second)? Pair() => touches.Count == 2 ? (touches[0], touches[1]) : null;

    private static void Compare((Touch First, Touch Second)? before, (Touch First, Touch Second)? now)
    {
        (Pinch, Twist) = (1, 0);
        if (before is not var (first, second) || now is not var (firstNow, secondNow)) return;
        if (first.Id != firstNow.Id || second.Id != secondNow.Id) return;
        var (was, isNow) = (second.Position - first.Position, secondNow.Position - firstNow.Position);
        if (was == default || isNow == default) return;
        Pinch = isNow.Length() / was.Length();
        Twist = MathF.Atan2(was.X * isNow.Y - was.Y * isNow.X, Vector2.Dot(was, isNow)) * (180 / MathF.PI);
    }

    private readonly record struct Change(long Finger, TouchPhase Phase, Vector2 At);
}

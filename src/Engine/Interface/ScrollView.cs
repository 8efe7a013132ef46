using System.Numerics;
using Engine.Objects;

namespace Engine.Interface;

/// <summary>A window on a larger content, which follows the finger or the wheel, glides on when it is let go, and gives a little at its ends.</summary>
[FrameOrder(FrameOrderAttribute.Interface)]
public sealed class ScrollView : Component, IFramed, IDrag, IDragEnd
{
    private const float Friction = 2.6f; // share of the speed that a glide loses, a second
    private const float Slowest = 12; // units a second; slower is standing still
    private const float Pull = 14; // how hard the ends draw the content back
    private const float Give = 0.5f; // how far it can be pulled over its ends, as a share of the window
    private const float Notch = 120; // units that the wheel moves the content at each notch

    [Setup] private SceneObject content = null!;
    [Setup] private bool horizontal;
    [Setup] private bool vertical = true;
    [Setup] private InteractionList onDragStart = new();
    [Setup] private InteractionList onDragEnd = new();

    private Pose resting; // where nothing needs to be done until something changes
    private Pose known; // what the normalized position was worked out for
    private Vector2 normalized;
    private Vector2 reported;
    private Press? press; // holds the content now
    private Press? lastPress;
    private Press? refused;
    private Vector2 grip; // from the finger to the content, as if it could be pulled without end
    private Vector2 rolling; // what is left of the way that the wheel sent the content

    /// <summary>The content moved, by whatever cause. Comes once a frame, late, with the normalized position.</summary>
    public event Action<Vector2>? Changed;

    /// <summary>The wheel turned over it by so many notches; upwards is back to the beginning.</summary>
    public event Action<float>? Rolled;

    /// <summary>What moves; its children are what there is to see.</summary>
    public SceneObject Content
    {
        get => content;
        set
        {
            content = value;
            if (IsCreated) HangFromStart();
        }
    }

    public bool Horizontal { get => horizontal; set => horizontal = value; }

    public bool Vertical { get => vertical; set => vertical = value; }

    /// <summary>
    /// From (0, 0), the lower left end of the content, to (1, 1). Setting it ends the glide. A content that fits in begins at its upper left,
    /// whatever is set.
    /// </summary>
    public Vector2 NormalizedPosition
    {
        get
        {
            if (known == Now) return normalized;
            known = Now;
            var (window, shown) = (Frame.Of(Object).Area, Shown);
            return normalized = new Vector2(
                Share(window.Min.X - shown.Min.X, shown.Size.X - window.Size.X, 0),
                Share(window.Min.Y - shown.Min.Y, shown.Size.Y - window.Size.Y, 1));
        }
        set
        {
            Stop();
            press = null; // a finger that still holds the content takes it anew from here
            value = Vector2.Clamp(value, Vector2.Zero, Vector2.One);
            var (window, shown) = (Frame.Of(Object).Area, Shown);
            var room = Vector2.Max(shown.Size - window.Size, Vector2.Zero);
            Move(window.Min - room * value - shown.Min);
            Move(Excess);
            (known, normalized) = (Now, value); // read back exactly as it was set: snaps end by equality
        }
    }

    /// <summary>How fast the content moves, in interface units a second.</summary>
    public Vector2 Velocity { get; set; }

    /// <summary>How much more there is than the window shows, in the directions in which it can be moved.</summary>
    private Vector2 Room => Vector2.Max(Shown.Size - Frame.Of(Object).Size, default) * new Vector2(horizontal ? 1 : 0, vertical ? 1 : 0);

    /// <summary>Whether there is more than the window shows, so that a finger can move it.</summary>
    public bool HasMore => Room != default;

    private Frame ContentFrame => Frame.Of(content);

    private Pose Now => new(ContentFrame.Position, ContentFrame.Size, Frame.Of(Object).Size);

    /// <summary>The content in the window's units.</summary>
    private Bounds Shown => Bounds.Around(ContentFrame.Area, content.ToWorld * Object.FromWorld);

    /// <summary>How far the content has to go until there is no gap at its ends.</summary>
    private Vector2 Excess
    {
        get
        {
            var (window, shown) = (Frame.Of(Object).Area, Shown);
            var toLower = window.Min - shown.Min;
            var toUpper = window.Max - shown.Max;
            return new Vector2(
                shown.Size.X <= window.Size.X ? toLower.X : Math.Min(toLower.X, 0) + Math.Max(toUpper.X, 0),
                shown.Size.Y <= window.Size.Y ? toUpper.Y : Math.Min(toLower.Y, 0) + Math.Max(toUpper.Y, 0));
        }
    }

    /// <summary>Ends the glide.</summary>
    [Operation]
    public void Stop() => Velocity = rolling = default;

    /// <summary>The finger that is down now is needed elsewhere, and doesn't get hold of the content again.</summary>
    public void LetGo()
    {
        refused = PointerEvents.Press;
        press = null;
        Stop();
    }

    /// <summary>Moves the content as far as it takes to see something in it.</summary>
    public void Reveal(SceneObject thing)
    {
        Stop();
        Move(WayTo(thing));
    }

    protected override void OnCreated()
    {
        if (Get<ScrollWindow>() is null) Object.Add<ScrollWindow>();
        HangFromStart();
    }

    protected override void OnStarted()
    {
        Move(Excess);
        reported = NormalizedPosition;
    }

    protected override void OnFrame()
    {
        if (rolling != default) FollowWheel();
        if (press is not null || (Velocity == default && resting == Now)) return;
        var excess = Excess;
        var (x, speedX) = Glide(Velocity.X, excess.X);
        var (y, speedY) = Glide(Velocity.Y, excess.Y);
        Move(new Vector2(x, y));
        Velocity = new Vector2(speedX, speedY);
        if (Velocity == default) resting = Now;
    }

    protected override void OnLateFrame()
    {
        if (NormalizedPosition == reported) return;
        reported = NormalizedPosition;
        Changed.Raise(reported);
    }

    protected override void OnDisabled() => LetGo();

    /// <summary>Whether there is more content in the direction in which a finger pulls.</summary>
    internal bool CanFollow(Press finger)
    {
        if (finger == refused) return false;
        var way = Vector2.Abs(finger.Position - finger.Start);
        return (way.X > way.Y ? Room.X : Room.Y) > 0;
    }

    /// <summary>The list that the wheel scrolls at a pixel: the nearest that has more to show in its direction, or else in any.</summary>
    internal static ScrollView? At(Vector2 pixel, bool isSideways)
    {
        ScrollView? other = null;
        for (var view = Nodes.At(pixel)?.FindAbove<ScrollView>(); view is not null; view = view.Object.Parent?.FindAbove<ScrollView>())
        {
            if (!view.IsActiveAndEnabled) continue;
            var room = view.Room;
            if ((isSideways ? room.X : room.Y) > 0) return view;
            if (room != default) other ??= view;
        }
        return other;
    }

    internal void Roll(float notches, bool isSideways)
    {
        var goesSideways = Room is var room && room.X > 0 && (isSideways || room.Y == 0);
        Roll(notches * Notch * (goesSideways ? Vector2.UnitX : -Vector2.UnitY));
    }

    /// <summary>The wheel sends the content off, to the right and up.</summary>
    internal void Roll(Vector2 way)
    {
        rolling += way;
        Rolled.Raise((way.X - way.Y) / Notch);
    }

    /// <summary>How far the content has to go until the window shows a thing in it, or the beginning of one that is larger.</summary>
    internal Vector2 WayTo(SceneObject thing)
    {
        var (window, area) = (Frame.Of(Object).Area, Bounds.Around(Frame.Of(thing).Area, thing.ToWorld * Object.FromWorld));
        var (toLower, toUpper) = (window.Min - area.Min, window.Max - area.Max);
        var way = new Vector2(
            !horizontal ? 0 : area.Size.X > window.Size.X ? toLower.X : Math.Max(toLower.X, 0) + Math.Min(toUpper.X, 0),
            !vertical ? 0 : area.Size.Y > window.Size.Y ? toUpper.Y : Math.Max(toLower.Y, 0) + Math.Min(toUpper.Y, 0));
        return way.Length() < 1 ? default : way;
    }

    void IDrag.OnDrag(Press finger)
    {
        if (finger == refused) return;
        var at = finger.PositionIn(Object);
        var before = ContentFrame.Position;
        if (press != finger)
        {
            // What the finger went before this became a drag is not made up for in a jump.
            grip = before - (finger == lastPress ? at : finger.DragStartIn(Object));
            press = lastPress = finger;
            onDragStart.InvokeAll();
        }
        Move(at + grip - before);
        var excess = Excess;
        Move(excess - new Vector2(Resist(excess.X, Frame.Of(Object).Size.X), Resist(excess.Y, Frame.Of(Object).Size.Y)));
        var speed = (ContentFrame.Position - before) / Time.RealDelta;
        Velocity = Velocity == default ? speed : (Velocity + speed) / 2;
    }

    void IDragEnd.OnDragEnd(Press finger)
    {
        press = null;
        onDragEnd.InvokeAll();
    }

    /// <summary>Content begins at the upper left, and grows away from there.</summary>
    private void HangFromStart()
    {
        var frame = ContentFrame;
        var (start, min, max) = (frame.Pivot, frame.AnchorMin, frame.AnchorMax);
        if (horizontal) start.X = min.X = max.X = 0;
        if (vertical) start.Y = min.Y = max.Y = 1;
        (frame.Pivot, frame.AnchorMin, frame.AnchorMax) = (start, min, max);
    }

    private void FollowWheel()
    {
        var step = rolling.Length() < 1 ? rolling : rolling * (1 - MathF.Exp(-Pull * Time.RealDelta));
        rolling -= step;
        Move(step);
        var excess = Excess;
        Move(excess);
        if (excess != default) rolling = default;
    }

    private void Move(Vector2 way) => ContentFrame.Position += new Vector2(horizontal ? way.X : 0, vertical ? way.Y : 0);

    /// <summary>One frame without a finger: how far the content goes, and how fast it then is.</summary>
    private static (float Way, float Speed) Glide(float speed, float excess)
    {
        var time = Time.RealDelta;
        if (excess == 0)
        {
            var left = MathF.Exp(-Friction * time);
            return MathF.Abs(speed) < Slowest ? (0, 0) : (speed * (1 - left) / Friction, speed * left);
        }
        // Beyond its end it hangs on a spring that never swings.
        var fading = MathF.Exp(-Pull * time);
        var drive = speed - Pull * excess;
        var beyond = (-excess + drive * time) * fading;
        speed = (speed - Pull * drive * time) * fading;
        return MathF.Abs(beyond) < 0.5f && MathF.Abs(speed) < Slowest ? (excess, 0) : (beyond + excess, speed);
    }

    /// <summary>How much of a pull over the end remains: less and less, the further it goes.</summary>
    private static float Resist(float excess, float window) => window > 0 ? excess / (1 + MathF.Abs(excess) / (Give * window)) : 0;

    private static float Share(float distance, float room, float otherwise) => room > 0 ? Math.Clamp(distance / room, 0, 1) : otherwise;

    private readonly record struct Pose(Vector2 Position, Vector2 Size, Vector2 Window);
}

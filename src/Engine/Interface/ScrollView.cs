using System.Numerics;
using Engine.Objects;

namespace Engine.Interface;

/// <summary>A window on a larger content, which follows the finger, glides on when it is let go, and gives a little at its ends.</summary>
[FrameOrder(FrameOrderAttribute.Interface)]
public sealed class ScrollView : Component, IFramed, IDrag, IDragEnd
{
    private const float Friction = 2.6f; // share of the speed that a glide loses, a second
    private const float Slowest = 12; // units a second; slower is standing still
    private const float Pull = 14; // how hard the ends draw the content back
    private const float Give = 0.5f; // how far it can be pulled over its ends, as a share of the window

    [Setup] private SceneObject content = null!;
    [Setup] private bool horizontal;
    [Setup] private bool vertical = true;

    private Pose resting; // where nothing needs to be done until something changes
    private Pose known; // what the normalized position was worked out for
    private Vector2 normalized;
    private Vector2 reported;
    private Press? press; // holds the content now
    private Press? lastPress;
    private Press? refused;
    private Vector2 grip; // from the finger to the content, as if it could be pulled without end

    /// <summary>The content moved, by whatever cause. Comes once a frame, late, with the normalized position.</summary>
    public event Action<Vector2>? Changed;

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
    public void Stop() => Velocity = default;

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

    protected override void OnDisabled()
    {
        // The finger that is down now is needed elsewhere, and doesn't get hold of the content again.
        refused = PointerEvents.Press;
        press = null;
        Stop();
    }

    /// <summary>Whether there is more content in the direction in which a finger pulls.</summary>
    internal bool CanFollow(Press finger)
    {
        if (finger == refused) return false;
        var way = Vector2.Abs(finger.Position - finger.Start);
        var room = Shown.Size - Frame.Of(Object).Size;
        return way.X > way.Y ? horizontal && room.X > 0 : vertical && room.Y > 0;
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
        }
        Move(at + grip - before);
        var excess = Excess;
        Move(excess - new Vector2(Resist(excess.X, Frame.Of(Object).Size.X), Resist(excess.Y, Frame.Of(Object).Size.Y)));
        var speed = (ContentFrame.Position - before) / Time.RealDelta;
        Velocity = Velocity == default ? speed : (Velocity + speed) / 2;
    }

    void IDragEnd.OnDragEnd(Press finger) => press = null;

    /// <summary>Content begins at the upper left, and grows away from there.</summary>
    private void HangFromStart()
    {
        var frame = ContentFrame;
        var (start, min, max) = (frame.Pivot, frame.AnchorMin, frame.AnchorMax);
        if (horizontal) start.X = min.X = max.X = 0;
        if (vertical) start.Y = min.Y = max.Y = 1;
        (frame.Pivot, frame.AnchorMin, frame.AnchorMax) = (start, min, max);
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

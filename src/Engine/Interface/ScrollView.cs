using System.Numerics;
using Engine.Objects;

namespace Engine.Interface;

/// <summary>
/// Shows a part of a larger content, which follows the finger or the wheel, glides on after the release, and can be pulled
/// a little beyond its ends.
/// </summary>
[FrameOrder(FrameOrderAttribute.Interface)]
public sealed class ScrollView : Component, IFramed, IDrag, IDragEnd
{
    private const float Friction = 2.6f; // rate at which a glide slows down, per second
    private const float MinSpeed = 12; // units a second; anything slower stops
    private const float SpringStrength = 14; // strength of the spring that pulls the content back to its ends
    private const float MaxOverscroll = 0.5f; // how far the content can be pulled beyond its ends, as a share of the window
    private const float UnitsPerNotch = 120; // units that the content moves for each notch of the wheel

    [Setup] private SceneObject content = null!;
    [Setup] private bool horizontal;
    [Setup] private bool vertical = true;
    [Setup] private InteractionList onDragStart = new();
    [Setup] private InteractionList onDragEnd = new();

    private ScrollState restingState; // the state at rest; nothing needs to be done until it changes
    private ScrollState normalizedState; // the state for which the normalized position was computed
    private Vector2 normalized;
    private Vector2 reportedPosition;
    private Press? press; // the press that drags the content now
    private Press? lastPress;
    private Press? ignoredPress;
    private Vector2 grabOffset; // from the finger to the content, without the resistance at the ends
    private Vector2 remainingRoll; // the distance that the wheel has yet to move the content

    /// <summary>Raised late in a frame in which the content has moved for any reason. Passes the normalized position.</summary>
    public event Action<Vector2>? Changed;

    /// <summary>Raised when the wheel turns over the list. Passes the number of notches; a positive one scrolls back.</summary>
    public event Action<float>? Rolled;

    /// <summary>The object that is moved. Its children are what is shown.</summary>
    public SceneObject Content
    {
        get => content;
        set
        {
            content = value;
            if (IsCreated) AnchorAtStart();
        }
    }

    public bool Horizontal { get => horizontal; set => horizontal = value; }

    public bool Vertical { get => vertical; set => vertical = value; }

    /// <summary>
    /// The scroll position, from (0, 0) at the lower left end of the content to (1, 1) at the upper right one. Setting it ends the glide.
    /// Content that fits into the window always begins at its upper left.
    /// </summary>
    public Vector2 NormalizedPosition
    {
        get
        {
            if (normalizedState == CurrentState) return normalized;
            normalizedState = CurrentState;
            var window = Frame.Of(Object).Area;
            var contentArea = ContentArea;
            return normalized = new Vector2(
                GetShare(window.Min.X - contentArea.Min.X, contentArea.Size.X - window.Size.X, 0),
                GetShare(window.Min.Y - contentArea.Min.Y, contentArea.Size.Y - window.Size.Y, 1));
        }
        set
        {
            Stop();
            press = null; // a finger that still drags the content continues from here
            value = Vector2.Clamp(value, Vector2.Zero, Vector2.One);
            var window = Frame.Of(Object).Area;
            var contentArea = ContentArea;
            var range = Vector2.Max(contentArea.Size - window.Size, Vector2.Zero);
            Move(window.Min - range * value - contentArea.Min);
            Move(Overscroll);
            // Reading must return exactly the value that was set, because callers compare both to detect that they have reached a page.
            normalizedState = CurrentState;
            normalized = value;
        }
    }

    /// <summary>The content's speed in interface units a second.</summary>
    public Vector2 Velocity { get; set; }

    /// <summary>How much larger than the window the content is, in the directions in which it can be scrolled.</summary>
    private Vector2 ScrollRange =>
        Vector2.Max(ContentArea.Size - Frame.Of(Object).Size, default) * new Vector2(horizontal ? 1 : 0, vertical ? 1 : 0);

    /// <summary>Whether the content is larger than the window, so that it can be scrolled.</summary>
    public bool CanScroll => ScrollRange != default;

    private Frame ContentFrame => Frame.Of(content);

    private ScrollState CurrentState => new(ContentFrame.Position, ContentFrame.Size, Frame.Of(Object).Size);

    /// <summary>The content's rectangle in the coordinates of this object.</summary>
    private Bounds ContentArea => Bounds.Around(ContentFrame.Area, content.ToWorld * Object.FromWorld);

    /// <summary>The distance that the content has to move until there is no gap at its ends.</summary>
    private Vector2 Overscroll
    {
        get
        {
            var window = Frame.Of(Object).Area;
            var contentArea = ContentArea;
            var toLower = window.Min - contentArea.Min;
            var toUpper = window.Max - contentArea.Max;
            return new Vector2(
                contentArea.Size.X <= window.Size.X ? toLower.X : Math.Min(toLower.X, 0) + Math.Max(toUpper.X, 0),
                contentArea.Size.Y <= window.Size.Y ? toUpper.Y : Math.Min(toLower.Y, 0) + Math.Max(toUpper.Y, 0));
        }
    }

    /// <summary>Stops the content, whether it glides or follows the wheel.</summary>
    [Operation]
    public void Stop() => Velocity = remainingRoll = default;

    /// <summary>Releases the content from the finger that is down now. That finger can't drag it again.</summary>
    public void Release()
    {
        ignoredPress = PointerEvents.Press;
        press = null;
        Stop();
    }

    /// <summary>Scrolls just far enough to show an object in the content.</summary>
    public void Reveal(SceneObject thing)
    {
        Stop();
        Move(GetDistanceTo(thing));
    }

    protected override void OnCreated()
    {
        if (Get<ScrollClip>() is null) Object.Add<ScrollClip>();
        AnchorAtStart();
    }

    protected override void OnStarted()
    {
        Move(Overscroll);
        reportedPosition = NormalizedPosition;
    }

    protected override void OnFrame()
    {
        if (remainingRoll != default) FollowWheel();
        if (press is not null || (Velocity == default && restingState == CurrentState)) return;
        var excess = Overscroll;
        var (x, speedX) = Glide(Velocity.X, excess.X);
        var (y, speedY) = Glide(Velocity.Y, excess.Y);
        Move(new Vector2(x, y));
        Velocity = new Vector2(speedX, speedY);
        if (Velocity == default) restingState = CurrentState;
    }

    protected override void OnLateFrame()
    {
        if (NormalizedPosition == reportedPosition) return;
        reportedPosition = NormalizedPosition;
        Changed.Raise(reportedPosition);
    }

    protected override void OnDisabled() => Release();

    /// <summary>Whether the content can be scrolled along the axis on which a finger drags.</summary>
    internal bool CanScrollWith(Press finger)
    {
        if (finger == ignoredPress) return false;
        var distance = Vector2.Abs(finger.Position - finger.Start);
        return (distance.X > distance.Y ? ScrollRange.X : ScrollRange.Y) > 0;
    }

    /// <summary>
    /// Returns the list that the wheel scrolls at a pixel: the nearest that can be scrolled in the wheel's direction, or else the nearest
    /// that can be scrolled at all.
    /// </summary>
    internal static ScrollView? FindAt(Vector2 pixel, bool isSideways)
    {
        ScrollView? fallback = null;
        var node = HitTest.FindNode(pixel);
        for (var view = node?.FindAbove<ScrollView>(); view is not null; view = view.Object.Parent?.FindAbove<ScrollView>())
        {
            if (!view.IsActiveAndEnabled) continue;
            var range = view.ScrollRange;
            if ((isSideways ? range.X : range.Y) > 0) return view;
            if (range != default) fallback ??= view;
        }
        return fallback;
    }

    internal void Roll(float notches, bool isSideways)
    {
        var goesSideways = ScrollRange is var range && range.X > 0 && (isSideways || range.Y == 0);
        Roll(notches * UnitsPerNotch * (goesSideways ? Vector2.UnitX : -Vector2.UnitY));
    }

    /// <summary>Lets the content move by a distance to the right and up, as the wheel does.</summary>
    internal void Roll(Vector2 distance)
    {
        remainingRoll += distance;
        Rolled.Raise((distance.X - distance.Y) / UnitsPerNotch);
    }

    /// <summary>
    /// Returns the distance that the content has to move until the window shows an object in it, or the beginning of a larger one.
    /// </summary>
    internal Vector2 GetDistanceTo(SceneObject thing)
    {
        var window = Frame.Of(Object).Area;
        var area = Bounds.Around(Frame.Of(thing).Area, thing.ToWorld * Object.FromWorld);
        var toLower = window.Min - area.Min;
        var toUpper = window.Max - area.Max;
        var distance = new Vector2(
            !horizontal ? 0 : area.Size.X > window.Size.X ? toLower.X : Math.Max(toLower.X, 0) + Math.Min(toUpper.X, 0),
            !vertical ? 0 : area.Size.Y > window.Size.Y ? toUpper.Y : Math.Max(toLower.Y, 0) + Math.Min(toUpper.Y, 0));
        return distance.Length() < 1 ? default : distance;
    }

    void IDrag.OnDrag(Press finger)
    {
        if (finger == ignoredPress) return;
        var at = finger.PositionIn(Object);
        var before = ContentFrame.Position;
        if (press != finger)
        {
            // The distance before the press became a drag is left out, or else the content would jump.
            grabOffset = before - (finger == lastPress ? at : finger.DragStartIn(Object));
            press = lastPress = finger;
            onDragStart.InvokeAll();
        }
        Move(at + grabOffset - before);
        var excess = Overscroll;
        var window = Frame.Of(Object).Size;
        Move(excess - new Vector2(ResistOverscroll(excess.X, window.X), ResistOverscroll(excess.Y, window.Y)));
        var speed = (ContentFrame.Position - before) / Time.RealDelta;
        Velocity = Velocity == default ? speed : (Velocity + speed) / 2;
    }

    void IDragEnd.OnDragEnd(Press finger)
    {
        press = null;
        onDragEnd.InvokeAll();
    }

    /// <summary>Anchors the content at the upper left, so that it grows away from there.</summary>
    private void AnchorAtStart()
    {
        var frame = ContentFrame;
        var start = frame.Pivot;
        var min = frame.AnchorMin;
        var max = frame.AnchorMax;
        if (horizontal) start.X = min.X = max.X = 0;
        if (vertical) start.Y = min.Y = max.Y = 1;
        frame.Pivot = start;
        frame.AnchorMin = min;
        frame.AnchorMax = max;
    }

    private void FollowWheel()
    {
        var step = remainingRoll.Length() < 1 ? remainingRoll : remainingRoll * (1 - MathF.Exp(-SpringStrength * Time.RealDelta));
        remainingRoll -= step;
        Move(step);
        var excess = Overscroll;
        Move(excess);
        if (excess != default) remainingRoll = default;
    }

    private void Move(Vector2 distance) => ContentFrame.Position += new Vector2(horizontal ? distance.X : 0, vertical ? distance.Y : 0);

    /// <summary>Computes how far the content moves in a frame without a finger, and its speed afterwards.</summary>
    private static (float Distance, float Speed) Glide(float speed, float excess)
    {
        var time = Time.RealDelta;
        if (excess == 0)
        {
            var remainingShare = MathF.Exp(-Friction * time);
            return MathF.Abs(speed) < MinSpeed ? (0, 0) : (speed * (1 - remainingShare) / Friction, speed * remainingShare);
        }
        // Beyond its end the content is pulled back by a spring that is damped just enough not to overshoot.
        var decay = MathF.Exp(-SpringStrength * time);
        var drive = speed - SpringStrength * excess;
        var beyond = (-excess + drive * time) * decay;
        speed = (speed - SpringStrength * drive * time) * decay;
        return MathF.Abs(beyond) < 0.5f && MathF.Abs(speed) < MinSpeed ? (excess, 0) : (beyond + excess, speed);
    }

    /// <summary>Returns how much of a pull beyond the end takes effect: less and less, the further it goes.</summary>
    private static float ResistOverscroll(float excess, float window) =>
        window > 0 ? excess / (1 + MathF.Abs(excess) / (MaxOverscroll * window)) : 0;

    private static float GetShare(float distance, float range, float otherwise) =>
        range > 0 ? Math.Clamp(distance / range, 0, 1) : otherwise;

    private readonly record struct ScrollState(Vector2 Position, Vector2 Size, Vector2 Window);
}

using System.Numerics;
using Engine.Objects;

namespace Engine.Interface;

/// <summary>
/// The place of an interface object within its parent: anchors, pivot, position and size, with y up.
/// It is worked out when somebody asks, and only after something changed.
/// </summary>
public sealed class Frame
{
    /// <summary>Stands for a width or height that was never set: the frame is as large as what it shows.</summary>
    private const float Natural = float.NaN;

    private static readonly Vector2 Middle = new(0.5f);
    private static readonly Vector2 WithoutContent = new(100);

    private readonly SceneObject owner;
    private Vector2 anchorMin = Middle;
    private Vector2 anchorMax = Middle;
    private Vector2 pivot = Middle;
    private Vector2 position;
    private Vector2 growth = new(Natural); // how much larger than the span between the anchors
    private Vector2 contentShift;
    private Bounds area;
    private bool isSettled;
    private bool isSettling;

    private Frame(SceneObject owner) => this.owner = owner;

    /// <summary>The object's frame. One that has none gets one around the place where it is.</summary>
    public static Frame Of(SceneObject thing)
    {
        if (thing.Frame is { } frame) return frame;
        thing.Frame = new Frame(thing) { position = new Vector2(thing.LocalPosition.X, thing.LocalPosition.Y) };
        thing.Frame.Invalidate(); // a layout around it has one more to reckon with
        return thing.Frame;
    }

    /// <summary>The lower left anchor: a share of the parent's width and height.</summary>
    public Vector2 AnchorMin
    {
        get { Settle(); return anchorMin; }
        set => Change(ref anchorMin, value);
    }

    /// <summary>The upper right anchor. Where it lies apart from the lower left one, the frame grows with its parent.</summary>
    public Vector2 AnchorMax
    {
        get { Settle(); return anchorMax; }
        set => Change(ref anchorMax, value);
    }

    /// <summary>The point of the frame that stands at its position, as a share of its size.</summary>
    public Vector2 Pivot
    {
        get => pivot;
        set => Change(ref pivot, value);
    }

    /// <summary>From the anchors to the pivot.</summary>
    public Vector2 Position
    {
        get { Settle(); return position; }
        set { Settle(); Move(ref position, value); }
    }

    /// <summary>Width and height as they come out, whatever the anchors.</summary>
    public Vector2 Size
    {
        get => Area.Size;
        set
        {
            Settle();
            Change(ref growth, value - Span);
        }
    }

    /// <summary>From the lower left anchor to the lower left corner.</summary>
    public Vector2 LowerLeft
    {
        get => Position - Growth * pivot;
        set
        {
            var change = value - LowerLeft;
            Grow(-change);
            Position += change * (Vector2.One - pivot);
        }
    }

    /// <summary>From the upper right anchor to the upper right corner.</summary>
    public Vector2 UpperRight
    {
        get => Position + Growth * (Vector2.One - pivot);
        set
        {
            var change = value - UpperRight;
            Grow(change);
            Position += change * pivot;
        }
    }

    /// <summary>The frame in the object's own units, around the pivot.</summary>
    public Bounds Area
    {
        get { Settle(); return area; }
    }

    /// <summary>Moves the frames inside, but not this one: the icon sinks with the button's face.</summary>
    internal Vector2 ContentShift
    {
        get => contentShift;
        set
        {
            var change = value - contentShift;
            contentShift = value;
            if (change == default) return;
            foreach (var child in owner.Children) child.Frame?.Stand();
        }
    }

    /// <summary>What the parent's layout should reckon with.</summary>
    internal Vector2 WantedSize => FillIn(growth);

    private Vector2 Growth => Area.Size - Span;

    private Vector2 Span => (anchorMax - anchorMin) * (owner.Parent?.Frame?.Area.Size ?? default);

    /// <summary>Stands in its parent as content says.</summary>
    /// <param name="anchor">The part of the parent it hangs on, such as "top left", "middle", "fill" or "fill top".</param>
    /// <param name="at">From there to the same part of the frame.</param>
    /// <param name="size">Without one it is as large as what it shows. Where it fills its parent, this says how much larger it is.</param>
    public void Place(string? anchor, Vector2 at = default, Vector2? size = null)
    {
        if (anchor is not null) (anchorMin, anchorMax, pivot) = Anchors.Named(anchor);
        position = at;
        growth = size ?? new Vector2(Natural);
        Invalidate();
    }

    /// <summary>Works out everything below now, instead of when it is first asked for.</summary>
    public void LayOut()
    {
        Settle();
        foreach (var child in owner.Children) child.Frame?.LayOut();
    }

    /// <summary>Lays the object out if anything around it changed; called before its place is read.</summary>
    internal void Settle()
    {
        if (isSettled || isSettling) return;
        isSettling = true;
        if (owner.Get<Canvas>() is { } canvas && canvas.TryStandBeforeCamera(out var size)) Resize(size);
        else FindPlace();
        (isSettled, isSettling) = (true, false);
        // Its children are unsettled as well, and take what they are given when they are asked.
        if (owner.Get<Layout>() is { Enabled: true } layout) layout.Arrange(area.Size);
    }

    /// <summary>Its size, its parent or what it shows changed: it, all below, and the layouts that reckon with it are worked out anew when they are next asked.</summary>
    internal void Invalidate()
    {
        Unsettle();
        if (owner.Parent is { Frame: { } around } parent && parent.Get<Layout>() is not null) around.Invalidate();
    }

    /// <summary>The view that it stands before moved: its own place is worked out anew, what is inside stays as it is.</summary>
    internal void StandAnew()
    {
        isSettled = false;
        owner.MarkMoved();
        Settle();
    }

    /// <summary>Code moved the object directly.</summary>
    internal void WasPlaced(Vector3 localPosition)
    {
        if (isSettling) return;
        position += new Vector2(localPosition.X, localPosition.Y) - StandingPlace;
    }

    /// <summary>What it shows has another size now.</summary>
    internal void ContentChanged()
    {
        if (float.IsNaN(growth.X) || float.IsNaN(growth.Y)) Invalidate();
    }

    internal void ChildrenChanged()
    {
        if (owner.Get<Layout>() is not null) Invalidate();
    }

    internal void ParentChanged() => Invalidate();

    internal Frame CopyFor(SceneObject copy) => new(copy)
    {
        anchorMin = anchorMin,
        anchorMax = anchorMax,
        pivot = pivot,
        position = position,
        growth = growth,
    };

    /// <summary>A layout puts it somewhere: from its parent's upper left corner to its own.</summary>
    /// <param name="size">If the layout decides on it.</param>
    internal void TakeSlot(Vector2 corner, Vector2? size)
    {
        anchorMin = anchorMax = Vector2.UnitY;
        growth = size ?? growth;
        position = corner + WantedSize * (pivot - Vector2.UnitY);
    }

    private void Unsettle()
    {
        if (!isSettled) return;
        isSettled = false;
        owner.MarkMoved();
        foreach (var child in owner.Children) child.Frame?.Unsettle();
    }

    private void FindPlace()
    {
        owner.Parent?.Frame?.Settle(); // first: a layout there may still change the anchors here
        // Where it fills its parent and has no size of its own, it is just as large.
        var extra = new Vector2(
            float.IsNaN(growth.X) && anchorMin.X != anchorMax.X ? 0 : growth.X,
            float.IsNaN(growth.Y) && anchorMin.Y != anchorMax.Y ? 0 : growth.Y);
        area = Around(FillIn(Span + extra));
        isSettled = true;
        Stand();
    }

    private void Stand()
    {
        if (isSettled) owner.SetLocalPlace(new Vector3(StandingPlace, owner.LocalPosition.Z));
    }

    private Vector2 StandingPlace
    {
        get
        {
            var parent = owner.Parent?.Frame;
            var around = parent?.Area ?? default;
            return around.Min + around.Size * (anchorMin + (anchorMax - anchorMin) * pivot) + position + (parent?.contentShift ?? default);
        }
    }

    private void Resize(Vector2 size)
    {
        if (size == area.Size) return;
        area = Around(size);
        foreach (var child in owner.Children) child.Frame?.Unsettle();
    }

    private Bounds Around(Vector2 size) => new(-size * pivot, size * (Vector2.One - pivot));

    /// <summary>Asks what the frame shows for the sides that were never set.</summary>
    private Vector2 FillIn(Vector2 set)
    {
        if (!float.IsNaN(set.X) && !float.IsNaN(set.Y)) return set;
        var natural = owner.Get<INaturalSize>()?.FindSize(set) ?? WithoutContent;
        return new Vector2(float.IsNaN(set.X) ? natural.X : set.X, float.IsNaN(set.Y) ? natural.Y : set.Y);
    }

    private void Change(ref Vector2 field, Vector2 value)
    {
        if (field == value) return;
        field = value;
        Invalidate();
    }

    private void Move(ref Vector2 field, Vector2 value)
    {
        if (field == value) return;
        field = value;
        Stand();
    }

    /// <summary>Makes it larger. A side that stays as it is goes on following what the frame shows.</summary>
    private void Grow(Vector2 change)
    {
        var now = Growth;
        if (change.X != 0) growth.X = now.X + change.X;
        if (change.Y != 0) growth.Y = now.Y + change.Y;
        if (change != default) Invalidate();
    }
}

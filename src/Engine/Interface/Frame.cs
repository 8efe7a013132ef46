using System.Numerics;
using Engine.Objects;

namespace Engine.Interface;

/// <summary>
/// The position and size of an interface object within its parent, given by anchors and a pivot, with y pointing up.
/// They are computed when they are needed, and only if something has changed.
/// </summary>
public sealed class Frame
{
    /// <summary>Stands for a width or height that was never set. The frame is then as wide or high as its content.</summary>
    private const float FromContent = float.NaN;

    private static readonly Vector2 Middle = new(0.5f);
    private static readonly Vector2 EmptySize = new(100);

    private readonly SceneObject owner;
    private Vector2 anchorMin = Middle;
    private Vector2 anchorMax = Middle;
    private Vector2 pivot = Middle;
    private Vector2 position;
    private Vector2 extraSize = new(FromContent); // how much larger the frame is than the span between its anchors
    private Vector2 contentShift;
    private Bounds area;
    private bool isUpToDate;
    private bool isUpdating;

    private Frame(SceneObject owner) => this.owner = owner;

    /// <summary>Returns the object's frame. An object without one gets a new frame at its present position.</summary>
    public static Frame Of(SceneObject thing)
    {
        if (thing.Frame is { } frame) return frame;
        thing.Frame = new Frame(thing) { position = new Vector2(thing.LocalPosition.X, thing.LocalPosition.Y) };
        thing.Frame.Invalidate(); // a layout around it has to make room for the new frame
        return thing.Frame;
    }

    /// <summary>The lower left anchor, as a share of the parent's width and height.</summary>
    public Vector2 AnchorMin
    {
        get { Update(); return anchorMin; }
        set => Change(ref anchorMin, value);
    }

    /// <summary>The upper right anchor. If it differs from the lower left one, the frame grows with its parent.</summary>
    public Vector2 AnchorMax
    {
        get { Update(); return anchorMax; }
        set => Change(ref anchorMax, value);
    }

    /// <summary>The point of the frame that lies at its position, as a share of the frame's size.</summary>
    public Vector2 Pivot
    {
        get => pivot;
        set => Change(ref pivot, value);
    }

    /// <summary>The vector from the anchors to the pivot.</summary>
    public Vector2 Position
    {
        get { Update(); return position; }
        set
        {
            Update();
            if (position == value) return;
            position = value;
            UpdatePosition();
        }
    }

    /// <summary>The resulting width and height, whatever the anchors are.</summary>
    public Vector2 Size
    {
        get => Area.Size;
        set
        {
            Update();
            Change(ref extraSize, value - Span);
        }
    }

    /// <summary>The vector from the lower left anchor to the lower left corner.</summary>
    public Vector2 LowerLeft
    {
        get => Position - ExtraSize * pivot;
        set
        {
            var change = value - LowerLeft;
            Grow(-change);
            Position += change * (Vector2.One - pivot);
        }
    }

    /// <summary>The vector from the upper right anchor to the upper right corner.</summary>
    public Vector2 UpperRight
    {
        get => Position + ExtraSize * (Vector2.One - pivot);
        set
        {
            var change = value - UpperRight;
            Grow(change);
            Position += change * pivot;
        }
    }

    /// <summary>The frame's rectangle in the object's own coordinates, in which the pivot is at (0, 0).</summary>
    public Bounds Area
    {
        get { Update(); return area; }
    }

    /// <summary>Moves all frames inside this one, but not the frame itself. A held button lowers its icon this way.</summary>
    internal Vector2 ContentShift
    {
        get => contentShift;
        set
        {
            var change = value - contentShift;
            contentShift = value;
            if (change == default) return;
            foreach (var child in owner.Children) child.Frame?.UpdatePosition();
        }
    }

    /// <summary>The size for which the parent's layout should make room.</summary>
    internal Vector2 PreferredSize => FillInContentSize(extraSize);

    private Vector2 ExtraSize => Area.Size - Span;

    private Vector2 Span => (anchorMax - anchorMin) * (owner.Parent?.Frame?.Area.Size ?? default);

    /// <summary>Sets anchors, position and size the way content gives them.</summary>
    /// <param name="anchor">The part of the parent to which the frame is attached, such as "top left"; null keeps the anchors.</param>
    /// <param name="at">The vector from that part of the parent to the same part of the frame.</param>
    /// <param name="size">Null for the size of the content. For a frame that fills its parent, the difference to the parent's size.</param>
    public void Place(string? anchor, Vector2 at = default, Vector2? size = null)
    {
        if (anchor is not null) (anchorMin, anchorMax, pivot) = Anchors.Parse(anchor);
        position = at;
        extraSize = size ?? new Vector2(FromContent);
        Invalidate();
    }

    /// <summary>Computes this frame and all frames below it now, instead of when they are first needed.</summary>
    public void LayOut()
    {
        Update();
        foreach (var child in owner.Children) child.Frame?.LayOut();
    }

    /// <summary>Computes the frame if anything around it has changed. Called before its position or size is read.</summary>
    internal void Update()
    {
        if (isUpToDate || isUpdating) return;
        isUpdating = true;
        if (owner.Get<Canvas>() is { } canvas && canvas.TryMoveInFrontOfCamera(out var size)) Resize(size);
        else UpdateArea();
        isUpToDate = true;
        isUpdating = false;
        // The children are computed later, with the values that the layout gives them here.
        if (owner.Get<Layout>() is { Enabled: true } layout) layout.Arrange(area.Size);
    }

    /// <summary>Marks this frame, all frames below it and the layouts around it as outdated, until they are needed again.</summary>
    internal void Invalidate()
    {
        MarkOutdated();
        if (owner.Parent is { Frame: { } parentFrame } parent && parent.Get<Layout>() is not null) parentFrame.Invalidate();
    }

    /// <summary>Puts a canvas in front of the camera again after the view has moved. The frames on it stay as they are.</summary>
    internal void FollowView()
    {
        isUpToDate = false;
        owner.MarkMoved();
        Update();
    }

    /// <summary>Adapts the frame after code has moved the object directly.</summary>
    internal void OnObjectMoved(Vector3 localPosition)
    {
        if (isUpdating) return;
        position += new Vector2(localPosition.X, localPosition.Y) - PositionInParent;
    }

    /// <summary>Marks the frame as outdated if its size depends on the content. Called when the content's size has changed.</summary>
    internal void OnContentChanged()
    {
        if (float.IsNaN(extraSize.X) || float.IsNaN(extraSize.Y)) Invalidate();
    }

    internal void OnChildrenChanged()
    {
        if (owner.Get<Layout>() is not null) Invalidate();
    }

    internal void OnParentChanged() => Invalidate();

    internal Frame CopyFor(SceneObject copy) => new(copy)
    {
        anchorMin = anchorMin,
        anchorMax = anchorMax,
        pivot = pivot,
        position = position,
        extraSize = extraSize,
    };

    /// <summary>Sets the position that a layout has computed.</summary>
    /// <param name="corner">The vector from the parent's upper left corner to that of the frame.</param>
    /// <param name="size">Null keeps the size.</param>
    internal void PlaceInSlot(Vector2 corner, Vector2? size)
    {
        anchorMin = anchorMax = Vector2.UnitY;
        extraSize = size ?? extraSize;
        position = corner + PreferredSize * (pivot - Vector2.UnitY);
    }

    private void MarkOutdated()
    {
        if (!isUpToDate) return;
        isUpToDate = false;
        owner.MarkMoved();
        foreach (var child in owner.Children) child.Frame?.MarkOutdated();
    }

    private void UpdateArea()
    {
        owner.Parent?.Frame?.Update(); // first, because a layout there may still change this frame's anchors
        // A frame that fills its parent and has no size of its own is as large as the span between its anchors.
        var extra = new Vector2(
            float.IsNaN(extraSize.X) && anchorMin.X != anchorMax.X ? 0 : extraSize.X,
            float.IsNaN(extraSize.Y) && anchorMin.Y != anchorMax.Y ? 0 : extraSize.Y);
        area = GetArea(FillInContentSize(Span + extra));
        isUpToDate = true;
        UpdatePosition();
    }

    private void UpdatePosition()
    {
        if (isUpToDate) owner.SetLocalPosition(new Vector3(PositionInParent, owner.LocalPosition.Z));
    }

    private Vector2 PositionInParent
    {
        get
        {
            var parent = owner.Parent?.Frame;
            var parentArea = parent?.Area ?? default;
            var anchor = anchorMin + (anchorMax - anchorMin) * pivot;
            return parentArea.Min + parentArea.Size * anchor + position + (parent?.contentShift ?? default);
        }
    }

    private void Resize(Vector2 size)
    {
        if (size == area.Size) return;
        area = GetArea(size);
        foreach (var child in owner.Children) child.Frame?.MarkOutdated();
    }

    private Bounds GetArea(Vector2 size) => new(-size * pivot, size * (Vector2.One - pivot));

    /// <summary>Replaces a width or height that was never set by that of the content.</summary>
    private Vector2 FillInContentSize(Vector2 given)
    {
        if (!float.IsNaN(given.X) && !float.IsNaN(given.Y)) return given;
        var natural = owner.Get<INaturalSize>()?.MeasureSize(given) ?? EmptySize;
        return new Vector2(float.IsNaN(given.X) ? natural.X : given.X, float.IsNaN(given.Y) ? natural.Y : given.Y);
    }

    private void Change(ref Vector2 field, Vector2 value)
    {
        if (field == value) return;
        field = value;
        Invalidate();
    }

    /// <summary>Enlarges the frame. A width or height that doesn't change keeps following the content.</summary>
    private void Grow(Vector2 change)
    {
        var current = ExtraSize;
        if (change.X != 0) extraSize.X = current.X + change.X;
        if (change.Y != 0) extraSize.Y = current.Y + change.Y;
        if (change != default) Invalidate();
    }
}

/*
 * Measures and places children along one axis, which a subclass picks through a unit vector.
 * Layout calls both steps with the padding already taken off, and both take each child's preferred
 * size and skip the same children, so measured and arranged lengths rest on the same data.
 */
using System.Numerics;
using Engine.Objects;

namespace Engine.Interface;

/// <summary>Arranges children of any size one after the other, with their centres aligned.</summary>
public abstract class Line : Layout
{
    [Setup] private float spacing;

    /// <summary>The gap between neighbours.</summary>
    public float Spacing { get => spacing; set => Change(ref spacing, value); }

    /// <summary>The direction from one child to the next: right or down.</summary>
    private protected abstract Vector2 Direction { get; }

    private protected override Vector2 MeasureContent(Vector2 given)
    {
        var along = Vector2.Abs(Direction);
        var length = Vector2.Zero;
        var thickness = Vector2.Zero;
        foreach (var child in Object.Children)
        {
            if (!IsArranged(child)) continue;
            var size = child.Frame!.PreferredSize;
            if (length != default) length += along * spacing;
            length += along * size;
            thickness = Vector2.Max(thickness, size * (Vector2.One - along));
        }
        // The two vectors fill different axes, so adding them joins them: in a row with spacing
        // 10, children of 100x40 and 50x60 give (160, 0) + (0, 60).
        return length + thickness;
    }

    private protected override void ArrangeWithin(Vector2 size, Vector2 corner)
    {
        var across = Vector2.One - Vector2.Abs(Direction);
        foreach (var child in Object.Children)
        {
            if (!IsArranged(child)) continue;
            var childSize = child.Frame!.PreferredSize;
            var centred = across * (size - childSize) / 2;
            // Y points up and the corner is the upper left one, so the centring offset is
            // subtracted.
            child.Frame.PlaceInSlot(corner + new Vector2(centred.X, -centred.Y), null);
            corner += Direction * (childSize + new Vector2(spacing));
        }
    }
}

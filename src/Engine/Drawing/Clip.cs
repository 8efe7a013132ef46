using System.Numerics;
using Engine.Objects;

namespace Engine.Drawing;

/// <summary>
/// Shows its object and everything below it in the tree, including objects of the world, only inside a rectangle, such as the window of
/// a scroll view.
/// </summary>
public abstract class Clip : Component
{
    /// <summary>The rectangle in the object's own coordinates.</summary>
    protected internal abstract Bounds Area { get; }

    /// <summary>The next clip above it, which applies as well.</summary>
    internal Clip? Outer { get; set; }

    /// <summary>Whether a point of the world is visible through this clip and all above it.</summary>
    internal bool Shows(Vector2 point) => Area.Contains(Vector2.Transform(point, Object.FromWorld)) && Outer?.Shows(point) != false;
}

using System.Numerics;
using Engine.Objects;

namespace Engine.Drawing;

/// <summary>Shows everything below it, world pictures too, only within a rectangle: the window of a scroll view.</summary>
public abstract class Clip : Component
{
    /// <summary>The rectangle in the object's own coordinates.</summary>
    protected internal abstract Bounds Area { get; }

    /// <summary>The next one above, which counts as well.</summary>
    internal Clip? Outer { get; set; }

    /// <summary>Whether a point of the world can be seen through this one and all above.</summary>
    internal bool Shows(Vector2 point) => Area.Contains(Vector2.Transform(point, Object.FromWorld)) && Outer?.Shows(point) != false;
}

using Engine.Objects;

namespace Engine.Drawing;

/// <summary>Shows everything below it, world pictures too, only within a rectangle: the window of a scroll view.</summary>
public abstract class Clip : Component
{
    /// <summary>The rectangle in the object's own coordinates.</summary>
    protected internal abstract Bounds Area { get; }
}

using System.Numerics;
using Engine.Objects;

namespace Engine.Physics;

/// <summary>A shape that can be hit, touched and landed on.</summary>
public abstract class Collider : Component
{
    /// <summary>From the object's place to the shape's middle, in the object's own units.</summary>
    [Setup] public Vector2 Offset { get; set; }

    /// <summary>Tells the game what enters and leaves it; see the contact steps of <see cref="Component"/>.</summary>
    [Setup] public bool IsTrigger { get; set; }

    /// <summary>The upright box around the shape in the world, as it is now, whether switched on or not.</summary>
    public Bounds Bounds => new(Center, Center);

    /// <summary>The middle of the shape in the world.</summary>
    public Vector2 Center => Vector2.Transform(Offset, Object.ToWorld);

    /// <summary>The nearest body on the object or above it.</summary>
    public Body? Body => Find<Body>();

    public bool Contains(Vector2 point) => false;

    public bool Touches(Collider other) => false;
}

using System.Numerics;
using Engine.Objects;

namespace Engine.Physics;

/// <summary>A rectangle that turns, grows and mirrors with its object.</summary>
public sealed class Box : Collider
{
    /// <summary>Width and height in the object's own units. Where content names none, the box follows the picture.</summary>
    [Setup] public Vector2 Size { get; set; } = Vector2.One;
}

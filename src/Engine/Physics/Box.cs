using System.Numerics;
using Engine.Objects;

namespace Engine.Physics;

/// <summary>A rectangle that is rotated, scaled and mirrored with its object.</summary>
public sealed class Box : Collider
{
    /// <summary>Width and height in local units. If content doesn't set it, the box fits the object's picture.</summary>
    [Setup] public Vector2 Size { get; set { field = value; OnMoved(); } } = Vector2.One;

    private protected override void UpdateOutline(Outline outline, Matrix3x2 toWorld)
    {
        var low = Offset - Size / 2;
        var high = Offset + Size / 2;
        outline.Set([low, new Vector2(high.X, low.Y), high, new Vector2(low.X, high.Y)], toWorld);
    }
}

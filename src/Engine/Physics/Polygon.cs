using System.Numerics;
using Engine.Objects;

namespace Engine.Physics;

/// <summary>A shape of straight edges, hollows included, for what no box fits.</summary>
public sealed class Polygon : Collider
{
    /// <summary>The corners in order, around the offset.</summary>
    [Setup] public Vector2[] Corners { get; set { field = value; OnMoved(); } } = [];

    private protected override void Shape(Outline outline, Matrix3x2 toWorld) => outline.Become(Corners, Matrix3x2.CreateTranslation(Offset) * toWorld);
}

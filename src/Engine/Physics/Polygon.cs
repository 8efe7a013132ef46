using System.Numerics;
using Engine.Objects;

namespace Engine.Physics;

/// <summary>A shape of straight edges, hollows included, for what no box fits.</summary>
public sealed class Polygon : Collider
{
    /// <summary>The corners in order, around the offset.</summary>
    [Setup] public Vector2[] Corners { get; set; } = [];
}

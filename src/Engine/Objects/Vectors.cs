using System.Numerics;

namespace Engine.Objects;

/// <summary>Shorthands for places and ways.</summary>
public static class Vectors
{
    /// <summary>As it is seen from the front: without the depth.</summary>
    public static Vector2 Flat(this Vector3 place) => new(place.X, place.Y);
}

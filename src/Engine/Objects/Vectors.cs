using System.Numerics;

namespace Engine.Objects;

/// <summary>Helpers for vectors.</summary>
public static class Vectors
{
    /// <summary>Returns the position without its depth.</summary>
    public static Vector2 Flat(this Vector3 position) => new(position.X, position.Y);
}

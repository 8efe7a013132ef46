using System.Numerics;

namespace Engine.Interface;

/// <summary>Distances from the four edges of a frame.</summary>
public readonly record struct Edges(float Left, float Top, float Right, float Bottom)
{
    /// <summary>What they take of width and height.</summary>
    internal Vector2 Size => new(Left + Right, Top + Bottom);
}

using System.Numerics;

namespace Engine.Interface;

/// <summary>Distances from the four edges of a frame.</summary>
public readonly record struct Edges(float Left, float Top, float Right, float Bottom)
{
    /// <summary>The width and height that the distances take up together.</summary>
    internal Vector2 Size => new(Left + Right, Top + Bottom);
}

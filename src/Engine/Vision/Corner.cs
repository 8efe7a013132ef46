using System.Numerics;

namespace Engine.Vision;

/// <summary>A distinctive point in an image.</summary>
/// <param name="Place">In pixels from the upper left of the full-size image.</param>
/// <param name="Size">The factor by which the image was scaled down when the corner was found.</param>
/// <param name="Direction">A unit vector towards the brighter side.</param>
internal readonly record struct Corner(Vector2 Place, float Size, Vector2 Direction, Code Look);

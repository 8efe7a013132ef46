using System.Numerics;

namespace Engine.Vision;

/// <summary>A distinctive point in an image.</summary>
/// <param name="Position">In pixels from the upper left of the full-size image.</param>
/// <param name="Scale">The factor by which the image was scaled down when the corner was found.</param>
/// <param name="Direction">A unit vector towards the brighter side.</param>
internal readonly record struct Corner(Vector2 Position, float Scale, Vector2 Direction, CornerDescriptor Descriptor);

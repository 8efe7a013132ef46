using System.Numerics;

namespace Engine.Vision;

/// <summary>A known picture that was found in a camera image.</summary>
/// <param name="Center">The picture's centre, from (0, 0) at the image's lower left to (1, 1) at its upper right.</param>
/// <param name="Similarity">The similarity to the known picture; 1 is a perfect match.</param>
public readonly record struct DetectedPicture(string Name, Vector2 Center, float Similarity);

using System.Numerics;

namespace Engine.Vision;

/// <summary>A known picture that was found in a camera image.</summary>
/// <param name="Middle">The picture's centre, from (0, 0) at the image's lower left to (1, 1) at its upper right.</param>
/// <param name="Likeness">The similarity to the known picture; 1 is a perfect match.</param>
public readonly record struct Sighting(string Name, Vector2 Middle, float Likeness);

using System.Numerics;

namespace Engine.Vision;

/// <summary>A picture that was found in a view.</summary>
/// <param name="Middle">Where its middle is: from 0, 0 at the view's lower left to 1, 1.</param>
/// <param name="Likeness">How much it looks there as it should; 1 is the same.</param>
public readonly record struct Sighting(string Name, Vector2 Middle, float Likeness);

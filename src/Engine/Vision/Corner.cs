using System.Numerics;

namespace Engine.Vision;

/// <summary>A place in a picture that can be told from its neighbours.</summary>
/// <param name="Place">In dots from the upper left.</param>
/// <param name="Size">How much smaller the picture was when it was found.</param>
/// <param name="Direction">Towards the brighter side, as a vector of length 1.</param>
internal readonly record struct Corner(Vector2 Place, float Size, Vector2 Direction, Code Look);

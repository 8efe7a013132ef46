using System.Numerics;
using Engine.Objects;

namespace Game.Diy.AugmentedReality;

/// <summary>A floor, a table or a wall that a device has found in its camera's view.</summary>
/// <param name="Id">The same for as long as it is known.</param>
/// <param name="Area">What it takes of the camera's picture, which reaches from 0, 0 at the lower left to 1, 1.</param>
/// <param name="Boundary">Its corners one after the other, in metres from its middle.</param>
public sealed record ARPlane(int Id, Bounds Area, IReadOnlyList<Vector2> Boundary);

using System.Numerics;
using Engine.Objects;

namespace Game.Diy.AugmentedReality;

/// <summary>A floor, table or wall that the device has detected in its camera's view.</summary>
/// <param name="Id">Stays the same for as long as the device tracks the plane.</param>
/// <param name="Area">The part of the camera's picture that the plane covers, from 0, 0 at the lower left to 1, 1.</param>
/// <param name="Boundary">The plane's corners in order, in metres from its centre.</param>
public sealed record ARPlane(int Id, Bounds Area, IReadOnlyList<Vector2> Boundary);

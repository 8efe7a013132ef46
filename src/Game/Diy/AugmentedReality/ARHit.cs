using System.Numerics;

namespace Game.Diy.AugmentedReality;

/// <summary>A point at which a ray from the camera hits a detected plane.</summary>
/// <param name="Plane">The plane's <see cref="ARPlane.Id"/>.</param>
/// <param name="Position">The point in scene coordinates.</param>
/// <param name="Distance">The distance from the camera, in metres.</param>
public readonly record struct ARHit(int Plane, Vector3 Position, float Distance);

using System.Numerics;

namespace Game.Diy.AugmentedReality;

/// <summary>Where a look from the camera meets a plane.</summary>
/// <param name="Plane">Its id.</param>
/// <param name="Position">In the scene.</param>
/// <param name="Distance">From the camera, in metres.</param>
public readonly record struct ARHit(int Plane, Vector3 Position, float Distance);

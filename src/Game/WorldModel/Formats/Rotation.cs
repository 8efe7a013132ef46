using System.Numerics;

namespace Game.WorldModel.Formats;

/// <summary>Everything turns in the plane, by degrees against the clock; files hold that as a quaternion.</summary>
public static class Rotation
{
    public static Quaternion By(float degrees) => Quaternion.CreateFromAxisAngle(Vector3.UnitZ, float.DegreesToRadians(degrees));

    /// <summary>0, if a file holds no rotation there.</summary>
    public static float AngleOf(Quaternion rotation) => float.RadiansToDegrees(2 * MathF.Atan2(rotation.Z, rotation.W)) is var angle && float.IsFinite(angle) ? angle : 0;
}

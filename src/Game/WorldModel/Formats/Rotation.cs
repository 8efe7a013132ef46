using System.Numerics;

namespace Game.WorldModel.Formats;

/// <summary>Converts angles in degrees, anticlockwise, to the quaternions that save files contain, and back.</summary>
public static class Rotation
{
    public static Quaternion By(float degrees) => Quaternion.CreateFromAxisAngle(Vector3.UnitZ, float.DegreesToRadians(degrees));

    /// <summary>Returns the angle in degrees, 0 if the quaternion is invalid.</summary>
    public static float GetAngle(Quaternion rotation) =>
        float.RadiansToDegrees(2 * MathF.Atan2(rotation.Z, rotation.W)) is var angle && float.IsFinite(angle) ? angle : 0;
}

using System.Numerics;

namespace Engine.Vision;

/// <summary>A corner of a known picture and a similar corner in a camera image.</summary>
internal readonly record struct CornerPair(Corner Known, Corner Seen, int Difference)
{
    /// <summary>The picture's position, rotation and scale in the camera image, provided that both corners are the same point.</summary>
    public Matrix3x2 Pose
    {
        get
        {
            var from = Known.Direction;
            var to = Seen.Direction;
            var rotation = new Vector2(Vector2.Dot(from, to), from.X * to.Y - from.Y * to.X) * (Seen.Scale / Known.Scale);
            var pose = new Matrix3x2(rotation.X, rotation.Y, -rotation.Y, rotation.X, 0, 0);
            pose.Translation = Seen.Position - Vector2.Transform(Known.Position, pose);
            return pose;
        }
    }

    /// <param name="tolerance">How far the corner may be from its expected position, in pixels of the known picture.</param>
    public bool AgreesWith(in Matrix3x2 pose, float tolerance)
    {
        var area = MathF.Abs(pose.GetDeterminant());
        if (Vector2.DistanceSquared(Vector2.Transform(Known.Position, pose), Seen.Position) > tolerance * tolerance * area) return false;
        var scale = Seen.Scale / (Known.Scale * MathF.Sqrt(area));
        return scale is > 0.6f and < 1.65f
            && Vector2.Dot(Vector2.Normalize(Vector2.TransformNormal(Known.Direction, pose)), Seen.Direction) > 0.8f;
    }
}

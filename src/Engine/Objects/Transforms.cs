using System.Numerics;

namespace Engine.Objects;

/// <summary>Converts positions, angles and scales to matrices and back.</summary>
internal static class Transforms
{
    private const float Tolerance = 1e-9f;

    /// <summary>Returns the matrix of a transform. The angle is in degrees anticlockwise.</summary>
    public static Matrix3x2 Matrix(Vector3 position, float angle, Vector3 scale)
    {
        var (sin, cos) = angle == 0 ? (0, 1) : MathF.SinCos(angle * (MathF.PI / 180));
        return new Matrix3x2(scale.X * cos, scale.X * sin, -scale.Y * sin, scale.Y * cos, position.X, position.Y);
    }

    /// <summary>Applies a clip's motion to a transform: rotation and scale about the object's own origin, then the translation.</summary>
    public static Matrix3x2 ApplyMotion(Matrix3x2 transform, Matrix3x2 motion)
    {
        if (motion.IsIdentity) return transform;
        var moved = transform * motion;
        moved.Translation = transform.Translation + motion.Translation;
        return moved;
    }

    /// <summary>Reverts <see cref="ApplyMotion"/>.</summary>
    public static Matrix3x2 RevertMotion(Matrix3x2 transform, Matrix3x2 motion)
    {
        if (motion.IsIdentity) return transform;
        var rest = transform * Invert(motion);
        rest.Translation = transform.Translation - motion.Translation;
        return rest;
    }

    /// <summary>Returns the inverse matrix. An axis of length 0 counts as one of length 1, so that there always is an inverse.</summary>
    public static Matrix3x2 Invert(Matrix3x2 matrix)
    {
        var across = new Vector2(matrix.M11, matrix.M12);
        var up = new Vector2(matrix.M21, matrix.M22);
        if (across.LengthSquared() < Tolerance && up.LengthSquared() < Tolerance)
        {
            across = Vector2.UnitX;
            up = Vector2.UnitY;
        }
        else if (across.LengthSquared() < Tolerance) across = Vector2.Normalize(new Vector2(up.Y, -up.X));
        else if (up.LengthSquared() < Tolerance) up = Vector2.Normalize(new Vector2(-across.Y, across.X));
        return Matrix3x2.Invert(new Matrix3x2(across.X, across.Y, up.X, up.Y, matrix.M31, matrix.M32), out var inverse)
            ? inverse
            : Matrix3x2.CreateTranslation(-matrix.Translation);
    }

    /// <summary>Returns the angle and scale of a matrix. A mirrored one has a negative width, never a negative height.</summary>
    public static (float Angle, Vector2 Scale) Decompose(Matrix3x2 matrix)
    {
        var width = MathF.Sqrt(matrix.M11 * matrix.M11 + matrix.M12 * matrix.M12);
        var height = MathF.Sqrt(matrix.M21 * matrix.M21 + matrix.M22 * matrix.M22);
        if (matrix.GetDeterminant() < 0) width = -width;
        var angle = height > 0 ? MathF.Atan2(-matrix.M21, matrix.M22) : width != 0 ? MathF.Atan2(matrix.M12, matrix.M11) : 0;
        return (RemoveRoundingErrors(angle * (180 / MathF.PI)), new Vector2(RemoveRoundingErrors(width), RemoveRoundingErrors(height)));
    }

    /// <summary>Removes rounding errors, so that an object keeps its size however often it is put down.</summary>
    private static float RemoveRoundingErrors(float value)
    {
        var round = MathF.Round(value * 1000) / 1000;
        return MathF.Abs(value - round) < 2e-6f * MathF.Max(1, MathF.Abs(value)) ? round : value;
    }
}

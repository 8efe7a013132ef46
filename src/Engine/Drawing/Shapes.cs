using System.Numerics;
using Engine.Objects;
using SkiaSharp;

namespace Engine.Drawing;

/// <summary>From the game's shapes to Skia's.</summary>
internal static class Shapes
{
    /// <summary>Turns y over: Skia draws downwards.</summary>
    public static readonly Matrix3x2 Downwards = Matrix3x2.CreateScale(1, -1);

    public static SKMatrix ToSkia(this Matrix3x2 matrix) => new(matrix.M11, matrix.M21, matrix.M31, matrix.M12, matrix.M22, matrix.M32, 0, 0, 1);

    public static Matrix3x2 ToMatrix(this SKMatrix matrix) => new(matrix.ScaleX, matrix.SkewY, matrix.SkewX, matrix.ScaleY, matrix.TransX, matrix.TransY);

    /// <summary>The same rectangle where y goes down.</summary>
    public static SKRect ToSkia(this Bounds bounds) => new(bounds.Min.X, -bounds.Max.Y, bounds.Max.X, -bounds.Min.Y);

    /// <summary>The same image with its pixels in ordinary memory. The old one is used up.</summary>
    public static SKImage IntoMemory(this SKImage image)
    {
        var raster = image.ToRasterImage(true);
        if (raster != image) image.Dispose(); // one that was there already comes back as it is
        return raster;
    }

    /// <summary>The matrix that lays one rectangle over another.</summary>
    public static Matrix3x2 Onto(this SKRect from, SKRect to)
    {
        var scale = new Vector2(to.Width / from.Width, to.Height / from.Height);
        return new Matrix3x2(scale.X, 0, 0, scale.Y, to.Left - from.Left * scale.X, to.Top - from.Top * scale.Y);
    }
}

using System.Numerics;
using Engine.Objects;
using SkiaSharp;

namespace Engine.Drawing;

/// <summary>Converts the engine's geometry to Skia's.</summary>
internal static class SkiaExtensions
{
    /// <summary>Flips the y axis, because Skia's points down.</summary>
    public static readonly Matrix3x2 YFlip = Matrix3x2.CreateScale(1, -1);

    public static SKMatrix ToSkia(this Matrix3x2 matrix) =>
        new(matrix.M11, matrix.M21, matrix.M31, matrix.M12, matrix.M22, matrix.M32, 0, 0, 1);

    public static Matrix3x2 ToMatrix(this SKMatrix matrix) =>
        new(matrix.ScaleX, matrix.SkewY, matrix.SkewX, matrix.ScaleY, matrix.TransX, matrix.TransY);

    /// <summary>Converts a rectangle and flips its y axis.</summary>
    public static SKRect ToSkia(this Bounds bounds) => new(bounds.Min.X, -bounds.Max.Y, bounds.Max.X, -bounds.Min.Y);

    /// <summary>Returns the image with its pixels in main memory. The original is disposed.</summary>
    public static SKImage MoveToMemory(this SKImage image)
    {
        var raster = image.ToRasterImage(true);
        if (raster != image) image.Dispose(); // an image that is in main memory already is returned unchanged
        return raster;
    }

    /// <summary>Returns the matrix that maps one rectangle onto another.</summary>
    public static Matrix3x2 MapTo(this SKRect from, SKRect to)
    {
        var scale = new Vector2(to.Width / from.Width, to.Height / from.Height);
        return new Matrix3x2(scale.X, 0, 0, scale.Y, to.Left - from.Left * scale.X, to.Top - from.Top * scale.Y);
    }
}

using System.Numerics;
using Engine.Drawing;
using Engine.Objects;

namespace Game.Diy.Imaging;

/// <summary>Straightens the area between four corners of the camera's picture, such as a drawing photographed from the side.</summary>
public sealed class BilinearInterpolation : Component
{
    [Setup] private VertexPoint topLeftVertex = null!;
    [Setup] private VertexPoint topRightVertex = null!;
    [Setup] private VertexPoint bottomLeftVertex = null!;
    [Setup] private VertexPoint bottomRightVertex = null!;

    /// <summary>Returns the area between the corners as a rectangle of the given size.</summary>
    public PixelBuffer DoBiLerp(PixelBuffer sourceTexture, int width, int height)
    {
        var topLeft = topLeftVertex.GetPoint();
        var topRight = topRightVertex.GetPoint();
        var bottomLeft = bottomLeftVertex.GetPoint();
        var bottomRight = bottomRightVertex.GetPoint();
        var result = new Pixel[width * height];
        for (var y = 0; y < height; y++)
        {
            var fraction = (y + 0.5f) / height;
            var left = Vector2.Lerp(bottomLeft, topLeft, fraction);
            var right = Vector2.Lerp(bottomRight, topRight, fraction);
            for (var x = 0; x < width; x++)
                result[y * width + x] = GetNearestPixel(sourceTexture, Vector2.Lerp(left, right, (x + 0.5f) / width));
        }
        return new PixelBuffer(width, height, result);
    }

    /// <summary>Returns the nearest pixel, since corners may lie outside the picture.</summary>
    private static Pixel GetNearestPixel(PixelBuffer source, Vector2 point)
    {
        var x = (int)(point.X * source.Width);
        var y = (int)(point.Y * source.Height);
        return source.Pixels[Math.Clamp(y, 0, source.Height - 1) * source.Width + Math.Clamp(x, 0, source.Width - 1)];
    }
}

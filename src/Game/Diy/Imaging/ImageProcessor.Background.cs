using System.Numerics;
using Engine.Drawing;

namespace Game.Diy.Imaging;

// Removes the background of a photo.
public static partial class ImageProcessor
{
    private const byte Removed = 1; // 0 is kept
    private const byte Removable = 2; // removed if a neighbouring pixel is removed
    private const int EdgeTolerance = 5; // pixels by which the estimated edge of a rotated photo may be wrong

    /// <summary>Makes the background transparent: the pixels that have the colours of the corners and are connected to the edge.</summary>
    /// <param name="range">How much a colour may differ from those of the corners, from 0 to 1.</param>
    /// <param name="canHaveTransparentBorder">Whether the photo may be rotated, or smaller than the buffer.
    /// The colours are then taken from its own corners or edges.</param>
    /// <returns>The share of the buffer that is transparent afterwards, from 0 to 1.</returns>
    public static float RemoveBG(PixelBuffer texture, float range, bool canHaveTransparentBorder = false)
    {
        if (range == 0) return 0;
        var photoEdges = canHaveTransparentBorder ? texture.FindEdges(isClear: false) : null;
        var corners = FindCorners(texture, photoEdges ?? (0, 0, texture.Width - 1, texture.Height - 1));
        if (photoEdges is { } edges && Array.TrueForAll(corners, static corner => corner.A == 0))
            corners = FindRotatedEdgeColors(texture, edges);
        var upwards = MarkBackground(texture, range, corners);
        var downwards = upwards.AsSpan().ToArray();
        SpreadUpwards(upwards, texture.Width);
        SpreadDownwards(downwards, texture.Width);
        var removed = 0;
        for (var i = 0; i < upwards.Length; i++)
        {
            if (upwards[i] != Removed && downwards[i] != Removed) continue;
            texture.Pixels[i] = default;
            removed++;
        }
        return removed / (float)upwards.Length;
    }

    private static Pixel[] FindCorners(PixelBuffer texture, (int Left, int Bottom, int Right, int Top) photo)
    {
        var pixels = texture.Pixels;
        var lowest = photo.Bottom * texture.Width;
        var highest = photo.Top * texture.Width;
        return [pixels[lowest + photo.Left], pixels[lowest + photo.Right], pixels[highest + photo.Left], pixels[highest + photo.Right]];
    }

    /// <summary>
    /// Returns the colours in the middle of a rotated photo's edges, or none if the edges aren't straight:
    /// then the buffer contains an item that was cut out before.
    /// </summary>
    private static Pixel[] FindRotatedEdgeColors(PixelBuffer texture, (int Left, int Bottom, int Right, int Top) photo)
    {
        var (left, bottom, right, top) = photo;
        if (Math.Min(right - left, top - bottom) <= 2 * EdgeTolerance) return [];
        Pixel[] edges =
            [FindEdge(left, bottom, 1, 1), FindEdge(right, bottom, -1, 1), FindEdge(left, top, 1, -1), FindEdge(right, top, -1, -1)];
        return Array.TrueForAll(edges, static edge => edge.A == byte.MaxValue) ? edges : [];

        // The transparent area in the corner is a triangle. From the middle of its longer side, the edge is half the shorter side away.
        Pixel FindEdge(int x, int y, int inwards, int upwards)
        {
            var width = 0;
            var height = 0;
            while (GetPixel(x + inwards * width, y).A == 0) width++;
            while (GetPixel(x, y + upwards * height).A == 0) height++;
            var distance = Math.Min(width, height) / 2;
            if (distance >= EdgeTolerance && GetPixelAt(distance - EdgeTolerance).A != 0) return default;
            // Away from both edges: those of a photo that was only scaled down are blurred, too.
            return GetPixel(x + inwards * (width / 2 + EdgeTolerance), y + upwards * (height / 2 + EdgeTolerance));

            // Starts in the middle of the triangle's longer side.
            Pixel GetPixelAt(int steps) => width > height
                ? GetPixel(x + inwards * (width / 2), y + upwards * steps)
                : GetPixel(x + inwards * steps, y + upwards * (height / 2));
        }

        Pixel GetPixel(int x, int y) => texture.Pixels[y * texture.Width + x];
    }

    private static byte[] MarkBackground(PixelBuffer texture, float range, Pixel[] corners)
    {
        GetMinAndMaxColors(corners, range, out var minColor, out var maxColor);
        var red = PrecomputeRange(minColor.X, maxColor.X);
        var green = PrecomputeRange(minColor.Y, maxColor.Y);
        var blue = PrecomputeRange(minColor.Z, maxColor.Z);
        var marks = new byte[texture.Pixels.Length];
        for (var i = 0; i < marks.Length; i++)
        {
            var pixel = texture.Pixels[i];
            if (pixel.A == 0) marks[i] = Removed;
            else if (red[pixel.R] && green[pixel.G] && blue[pixel.B]) marks[i] = Removable;
        }
        return marks;
    }

    /// <summary>Returns the range of colours that count as background. Transparent corners have no colour and are ignored.</summary>
    private static void GetMinAndMaxColors(Pixel[] corners, float range, out Vector3 minColor, out Vector3 maxColor)
    {
        minColor = new Vector3(float.PositiveInfinity);
        maxColor = new Vector3(float.NegativeInfinity);
        foreach (var corner in corners)
        {
            if (corner.A == 0) continue;
            var colour = new Vector3(corner.R, corner.G, corner.B) / 255;
            minColor = Vector3.Min(minColor, colour);
            maxColor = Vector3.Max(maxColor, colour);
        }
        minColor -= new Vector3(range);
        maxColor += new Vector3(range);
    }

    /// <summary>Precomputes the result for every value of a channel, since a photo has a million pixels.</summary>
    private static bool[] PrecomputeRange(float min, float max)
    {
        var isInRange = new bool[256];
        for (var value = 0; value < isInRange.Length; value++) isInRange[value] = IsInRange(value / 255f, min, max);
        return isInRange;
    }

    private static bool IsInRange(float value, float min, float max) => value >= min && value <= max;

    /// <summary>Removes background pixels that are connected to the lower edge or to transparent pixels.</summary>
    private static void SpreadUpwards(byte[] marks, int width)
    {
        for (var i = 0; i < marks.Length; i++)
        {
            if (marks[i] != Removable) continue;
            var below = i - width;
            if (below <= 0 || marks[i - 1] == Removed
                || marks[below - 1] == Removed || marks[below] == Removed || marks[below + 1] == Removed)
                marks[i] = Removed;
        }
    }

    /// <summary>Removes background pixels that are connected to the upper edge or to transparent pixels.</summary>
    private static void SpreadDownwards(byte[] marks, int width)
    {
        for (var i = marks.Length - 1; i >= 0; i--)
        {
            if (marks[i] != Removable) continue;
            var above = i + width;
            if (above >= marks.Length - 1 || marks[i + 1] == Removed
                || marks[above - 1] == Removed || marks[above] == Removed || marks[above + 1] == Removed)
                marks[i] = Removed;
        }
    }
}

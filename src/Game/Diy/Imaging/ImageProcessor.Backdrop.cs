using System.Numerics;
using Engine.Drawing;

namespace Game.Diy.Imaging;

// Cuts away what a toy stands in front of.
public static partial class ImageProcessor
{
    private const byte Removed = 1; // 0 is kept
    private const byte LikeBackdrop = 2; // goes as soon as something beside it has gone

    /// <summary>Clears the backdrop: what looks like the corners, and can be reached from the edge. Answers how much of the photo is clear then, from 0 to 1.</summary>
    /// <param name="range">How far a colour may be from those of the corners.</param>
    /// <param name="mayLieOnClearSheet">A photo needn't fill the sheet: then its own corners count.</param>
    public static float RemoveBG(PixelSheet texture, float range, bool mayLieOnClearSheet = false)
    {
        if (range == 0) return 0;
        var upwards = Compare(texture, range, mayLieOnClearSheet ? texture.FindEdges(isClear: false) : null);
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

    private static byte[] Compare(PixelSheet texture, float range, (int Left, int Bottom, int Right, int Top)? photo)
    {
        GetMinAndMaxColors(texture, range, photo ?? (0, 0, texture.Width - 1, texture.Height - 1), out var minColor, out var maxColor);
        var (red, green, blue) = (ListValues(minColor.X, maxColor.X), ListValues(minColor.Y, maxColor.Y), ListValues(minColor.Z, maxColor.Z));
        var marks = new byte[texture.Pixels.Length];
        for (var i = 0; i < marks.Length; i++)
        {
            var pixel = texture.Pixels[i];
            if (pixel.A == 0) marks[i] = Removed;
            else if (red[pixel.R] && green[pixel.G] && blue[pixel.B]) marks[i] = LikeBackdrop;
        }
        return marks;
    }

    /// <summary>The colours of the corners, and all that are near enough. A clear corner has no colour, and shows no backdrop.</summary>
    private static void GetMinAndMaxColors(PixelSheet texture, float range, (int Left, int Bottom, int Right, int Top) photo, out Vector3 minColor, out Vector3 maxColor)
    {
        var (pixels, lowest, highest) = (texture.Pixels, photo.Bottom * texture.Width, photo.Top * texture.Width);
        (minColor, maxColor) = (new Vector3(float.PositiveInfinity), new Vector3(float.NegativeInfinity));
        foreach (var corner in (ReadOnlySpan<Pixel>)[pixels[lowest + photo.Left], pixels[lowest + photo.Right], pixels[highest + photo.Left], pixels[highest + photo.Right]])
        {
            if (corner.A == 0) continue;
            var colour = new Vector3(corner.R, corner.G, corner.B) / 255;
            (minColor, maxColor) = (Vector3.Min(minColor, colour), Vector3.Max(maxColor, colour));
        }
        (minColor, maxColor) = (minColor - new Vector3(range), maxColor + new Vector3(range));
    }

    /// <summary>The answer for each value that a channel can have: a photo asks a million times.</summary>
    private static bool[] ListValues(float min, float max)
    {
        var answers = new bool[256];
        for (var value = 0; value < answers.Length; value++) answers[value] = IsInRange(value / 255f, min, max);
        return answers;
    }

    private static bool IsInRange(float value, float min, float max) => value >= min && value <= max;

    /// <summary>From the lower and the left edge.</summary>
    private static void SpreadUpwards(byte[] marks, int width)
    {
        for (var i = 0; i < marks.Length; i++)
        {
            if (marks[i] != LikeBackdrop) continue;
            var below = i - width;
            if (below <= 0 || marks[i - 1] == Removed || marks[below - 1] == Removed || marks[below] == Removed || marks[below + 1] == Removed) marks[i] = Removed;
        }
    }

    /// <summary>From the upper and the right edge.</summary>
    private static void SpreadDownwards(byte[] marks, int width)
    {
        for (var i = marks.Length - 1; i >= 0; i--)
        {
            if (marks[i] != LikeBackdrop) continue;
            var above = i + width;
            if (above >= marks.Length - 1 || marks[i + 1] == Removed || marks[above - 1] == Removed || marks[above] == Removed || marks[above + 1] == Removed) marks[i] = Removed;
        }
    }
}

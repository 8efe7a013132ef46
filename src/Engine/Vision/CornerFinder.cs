using System.Numerics;

namespace Engine.Vision;

/// <summary>Finds corners in images of one size, at several scales. Their descriptions don't depend on how the image is turned.</summary>
internal sealed class CornerFinder
{
    private const float ScaleStep = 1.2f; // factor between one scale and the next smaller one
    private const int MaxScales = 7;
    private const int Cell = 12; // side of a square in pixels; only the strongest corner in each square counts
    private const int Contrast = 6; // smallest difference in brightness that isn't noise
    private const float MinStrength = 30;
    private const int StrengthRadius = 3; // radius in pixels within which a corner's strength is measured
    private const int DescriptorRadius = 15; // radius in pixels of the surroundings that describe a corner
    private const int Border = DescriptorRadius + 2;

    /// <summary>The shortest side, in pixels, that an image needs to have corners.</summary>
    public const int MinSideLength = 3 * Border;

    private static readonly (int X, int Y)[] Ring =
        [(0, 3), (1, 3), (2, 2), (3, 1), (3, 0), (3, -1), (2, -2), (1, -3),
            (0, -3), (-1, -3), (-2, -2), (-3, -1), (-3, 0), (-3, 1), (-2, 2), (-1, 3)];

    private static readonly int[] HalfWidths =
        [.. Enumerable.Range(-DescriptorRadius, 2 * DescriptorRadius + 1).Select(static y => (int)MathF.Sqrt(DescriptorRadius * DescriptorRadius - y * y))];
    private static readonly (Vector2 A, Vector2 B)[] Pairs = ChoosePairs();

    private readonly List<GreyscaleImage> scales = [];

    public CornerFinder(int width, int height)
    {
        for (var size = 1f; scales.Count < MaxScales && Math.Min(width, height) / size >= MinSideLength; size *= ScaleStep)
            scales.Add(new GreyscaleImage((int)(width / size), (int)(height / size)));
    }

    /// <summary>The last searched image, with its noise smoothed out.</summary>
    public GreyscaleImage Smoothed => scales[0];

    /// <param name="corners">The corners found are added to this list.</param>
    public void Find(GreyscaleImage picture, List<Corner> corners)
    {
        foreach (var sheet in scales)
        {
            sheet.CopyFrom(picture);
            sheet.Smooth();
            for (var y = Border; y < sheet.Height - Border; y += Cell)
                for (var x = Border; x < sheet.Width - Border; x += Cell)
                    if (FindStrongest(sheet, x, y) is var (cornerX, cornerY))
                        corners.Add(Describe(sheet, cornerX, cornerY, (float)picture.Width / sheet.Width));
        }
    }

    private static (int X, int Y)? FindStrongest(GreyscaleImage sheet, int left, int top)
    {
        (int, int)? clearest = null;
        var most = MinStrength;
        for (var y = top; y < Math.Min(top + Cell, sheet.Height - Border); y++)
        {
            for (var x = left; x < Math.Min(left + Cell, sheet.Width - Border); x++)
            {
                var i = y * sheet.Width + x;
                if (!IsCorner(sheet.Pixels, i, sheet.Width)) continue;
                var change = MeasureStrength(sheet.Pixels, i, sheet.Width);
                if (change > most) (most, clearest) = (change, (x, y));
            }
        }
        return clearest;
    }

    /// <summary>Whether nine consecutive pixels on a ring around this one are all brighter or all darker than it.</summary>
    private static bool IsCorner(byte[] pixels, int i, int width)
    {
        var (low, high) = (pixels[i] - Contrast, pixels[i] + Contrast);
        if (IsLike(pixels[i + 3 * width]) && IsLike(pixels[i - 3 * width]) || IsLike(pixels[i + 3]) && IsLike(pixels[i - 3])) return false;
        uint brighter = 0, darker = 0;
        for (var k = 0; k < Ring.Length; k++)
        {
            var its = pixels[i + Ring[k].Y * width + Ring[k].X];
            if (its > high) brighter |= 0x10001u << k;
            else if (its < low) darker |= 0x10001u << k;
        }
        return HasNineInARow(brighter) || HasNineInARow(darker);

        bool IsLike(byte dot) => dot >= low && dot <= high;
    }

    /// <param name="ring">One bit for each pixel on the ring, repeated in the upper half so that a run can go on past the last one.</param>
    private static bool HasNineInARow(uint ring)
    {
        var rows = ring & ring >> 1;
        rows &= rows >> 2;
        rows &= rows >> 4;
        return (rows & ring >> 8) != 0;
    }

    /// <summary>
    /// Returns a corner's strength: how much its surroundings change in the direction in which they change least. On an edge that is 0.
    /// </summary>
    private static float MeasureStrength(byte[] pixels, int middle, int width)
    {
        float xx = 0, yy = 0, xy = 0;
        for (var row = middle - StrengthRadius * width; row <= middle + StrengthRadius * width; row += width)
        {
            for (var i = row - StrengthRadius; i <= row + StrengthRadius; i++)
            {
                float dx = pixels[i + 1] - pixels[i - 1], dy = pixels[i + width] - pixels[i - width];
                (xx, yy, xy) = (xx + dx * dx, yy + dy * dy, xy + dx * dy);
            }
        }
        var half = (xx - yy) / 2;
        return ((xx + yy) / 2 - MathF.Sqrt(half * half + xy * xy)) / ((2 * StrengthRadius + 1) * (2 * StrengthRadius + 1));
    }

    private static Corner Describe(GreyscaleImage sheet, int x, int y, float size)
    {
        var (pixels, width, middle) = (sheet.Pixels, sheet.Width, y * sheet.Width + x);
        var direction = FindDirection(pixels, middle, width);
        Span<ulong> answers = stackalloc ulong[4];
        for (var i = 0; i < Pairs.Length; i++)
            if (DotAt(Pairs[i].A) < DotAt(Pairs[i].B)) answers[i / 64] |= 1ul << i % 64;
        return new Corner(new Vector2(x + 0.5f, y + 0.5f) * size, size, direction,
            new CornerDescriptor(answers[0], answers[1], answers[2], answers[3]));

        byte DotAt(Vector2 place) =>
            pixels[middle + (int)MathF.Round(place.X * direction.Y + place.Y * direction.X) * width
                + (int)MathF.Round(place.X * direction.X - place.Y * direction.Y)];
    }

    /// <summary>Returns a unit vector towards the brighter side of the surroundings.</summary>
    private static Vector2 FindDirection(byte[] pixels, int middle, int width)
    {
        var (sumX, sumY) = (0, 0);
        for (var y = -DescriptorRadius; y <= DescriptorRadius; y++)
        {
            var half = HalfWidths[y + DescriptorRadius];
            for (var x = -half; x <= half; x++)
            {
                var dot = pixels[middle + y * width + x];
                (sumX, sumY) = (sumX + x * dot, sumY + y * dot);
            }
        }
        return sumX == 0 && sumY == 0 ? Vector2.UnitX : Vector2.Normalize(new Vector2(sumX, sumY));
    }

    /// <summary>
    /// Chooses the pixels to compare: at random, but the same ones each time, and more of them near the centre, where they tell more.
    /// </summary>
    private static (Vector2, Vector2)[] ChoosePairs()
    {
        var random = new Random(1);
        var pairs = new (Vector2, Vector2)[256];
        for (var i = 0; i < pairs.Length; i++) pairs[i] = (Choose(), Choose());
        return pairs;

        Vector2 Choose()
        {
            var angle = random.NextSingle() * MathF.Tau;
            return new Vector2(MathF.Cos(angle), MathF.Sin(angle)) * (DescriptorRadius * MathF.Pow(random.NextSingle(), 1.2f));
        }
    }
}

using System.Numerics;

namespace Engine.Vision;

/// <summary>Finds corners in images of one size, at several scales. Their descriptors don't depend on how the image is turned.</summary>
internal sealed class CornerFinder
{
    private const float ScaleStep = 1.2f; // factor between one scale and the next smaller one
    private const int MaxScales = 7;
    private const int CellSize = 12; // side of a square in pixels; only the strongest corner in each square counts
    private const int MinContrast = 6; // smallest difference in brightness that isn't noise
    private const float MinStrength = 30;
    private const int StrengthRadius = 3; // radius in pixels within which a corner's strength is measured
    private const int DescriptorRadius = 15; // radius in pixels of the surroundings that describe a corner
    private const int Border = DescriptorRadius + 2;

    /// <summary>The shortest side, in pixels, that an image needs to have corners.</summary>
    public const int MinSideLength = 3 * Border;

    private static readonly (int X, int Y)[] Ring =
        [(0, 3), (1, 3), (2, 2), (3, 1), (3, 0), (3, -1), (2, -2), (1, -3),
            (0, -3), (-1, -3), (-2, -2), (-3, -1), (-3, 0), (-3, 1), (-2, 2), (-1, 3)];

    /// <summary>Half the width of each row of a circle with the <see cref="DescriptorRadius"/>.</summary>
    private static readonly int[] HalfWidths =
        [.. Enumerable.Range(-DescriptorRadius, 2 * DescriptorRadius + 1)
            .Select(static y => (int)MathF.Sqrt(DescriptorRadius * DescriptorRadius - y * y))];

    private static readonly (Vector2 A, Vector2 B)[] Pairs = ChoosePairs();

    private readonly List<GreyscaleImage> scaledImages = [];

    public CornerFinder(int width, int height)
    {
        for (var scale = 1f; scaledImages.Count < MaxScales && Math.Min(width, height) / scale >= MinSideLength; scale *= ScaleStep)
            scaledImages.Add(new GreyscaleImage((int)(width / scale), (int)(height / scale)));
    }

    /// <summary>The last searched image, with its noise smoothed out.</summary>
    public GreyscaleImage Smoothed => scaledImages[0];

    /// <param name="corners">The corners found are added to this list.</param>
    public void Find(GreyscaleImage image, List<Corner> corners)
    {
        foreach (var scaled in scaledImages)
        {
            scaled.CopyFrom(image);
            scaled.Smooth();
            for (var y = Border; y < scaled.Height - Border; y += CellSize)
                for (var x = Border; x < scaled.Width - Border; x += CellSize)
                    if (FindStrongest(scaled, x, y) is var (cornerX, cornerY))
                        corners.Add(Describe(scaled, cornerX, cornerY, (float)image.Width / scaled.Width));
        }
    }

    private static (int X, int Y)? FindStrongest(GreyscaleImage image, int left, int top)
    {
        (int, int)? strongest = null;
        var maxStrength = MinStrength;
        for (var y = top; y < Math.Min(top + CellSize, image.Height - Border); y++)
        {
            for (var x = left; x < Math.Min(left + CellSize, image.Width - Border); x++)
            {
                var i = y * image.Width + x;
                if (!IsCorner(image.Pixels, i, image.Width)) continue;
                var strength = MeasureStrength(image.Pixels, i, image.Width);
                if (strength > maxStrength)
                {
                    maxStrength = strength;
                    strongest = (x, y);
                }
            }
        }
        return strongest;
    }

    /// <summary>Whether nine consecutive pixels on a ring around this one are all brighter or all darker than it.</summary>
    private static bool IsCorner(byte[] pixels, int i, int width)
    {
        var low = pixels[i] - MinContrast;
        var high = pixels[i] + MinContrast;
        // Nine consecutive pixels on the ring contain at least one of each two opposite ones.
        if (IsSimilar(pixels[i + 3 * width]) && IsSimilar(pixels[i - 3 * width])) return false;
        if (IsSimilar(pixels[i + 3]) && IsSimilar(pixels[i - 3])) return false;
        uint brighter = 0, darker = 0;
        for (var k = 0; k < Ring.Length; k++)
        {
            var brightness = pixels[i + Ring[k].Y * width + Ring[k].X];
            if (brightness > high) brighter |= 0x10001u << k;
            else if (brightness < low) darker |= 0x10001u << k;
        }
        return HasNineInARow(brighter) || HasNineInARow(darker);

        bool IsSimilar(byte brightness) => brightness >= low && brightness <= high;
    }

    /// <param name="ring">One bit for each pixel on the ring, repeated in the upper half so that a run can go on past the last one.</param>
    private static bool HasNineInARow(uint ring)
    {
        var runs = ring & ring >> 1;
        runs &= runs >> 2;
        runs &= runs >> 4;
        return (runs & ring >> 8) != 0;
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
                xx += dx * dx;
                yy += dy * dy;
                xy += dx * dy;
            }
        }
        var half = (xx - yy) / 2;
        return ((xx + yy) / 2 - MathF.Sqrt(half * half + xy * xy)) / ((2 * StrengthRadius + 1) * (2 * StrengthRadius + 1));
    }

    private static Corner Describe(GreyscaleImage image, int x, int y, float scale)
    {
        var pixels = image.Pixels;
        var width = image.Width;
        var middle = y * image.Width + x;
        var direction = FindDirection(pixels, middle, width);
        Span<ulong> bits = stackalloc ulong[4];
        for (var i = 0; i < Pairs.Length; i++)
            if (PixelAt(Pairs[i].A) < PixelAt(Pairs[i].B)) bits[i / 64] |= 1ul << i % 64;
        return new Corner(new Vector2(x + 0.5f, y + 0.5f) * scale, scale, direction,
            new CornerDescriptor(bits[0], bits[1], bits[2], bits[3]));

        byte PixelAt(Vector2 offset) =>
            pixels[middle + (int)MathF.Round(offset.X * direction.Y + offset.Y * direction.X) * width
                + (int)MathF.Round(offset.X * direction.X - offset.Y * direction.Y)];
    }

    /// <summary>Returns a unit vector towards the brighter side of the surroundings.</summary>
    private static Vector2 FindDirection(byte[] pixels, int middle, int width)
    {
        var sumX = 0;
        var sumY = 0;
        for (var y = -DescriptorRadius; y <= DescriptorRadius; y++)
        {
            var halfWidth = HalfWidths[y + DescriptorRadius];
            for (var x = -halfWidth; x <= halfWidth; x++)
            {
                var brightness = pixels[middle + y * width + x];
                sumX += x * brightness;
                sumY += y * brightness;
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

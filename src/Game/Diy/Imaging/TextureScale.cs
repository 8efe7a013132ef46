using Engine.Drawing;

namespace Game.Diy.Imaging;

/// <summary>Scales photos and other pictures that are created at runtime.</summary>
public static class TextureScale
{
    /// <summary>Scales a picture in place, for everything that shows it.</summary>
    public static void BilinearNonAlloc(Picture picture, int newWidth, int newHeight)
    {
        var buffer = new PixelBuffer(picture);
        BilinearNonAlloc(buffer, newWidth, newHeight);
        picture.SetPixels(newWidth, newHeight, buffer.Pixels);
    }

    /// <summary>Scales a buffer. Pixels are weighted by their opacity, since transparent ones would leave dark edges.</summary>
    public static void BilinearNonAlloc(PixelBuffer tex, int newWidth, int newHeight)
    {
        var width = tex.Width;
        var height = tex.Height;
        var source = tex.Pixels;
        var stepX = (width - 1f) / newWidth;
        var stepY = (height - 1f) / newHeight;
        var result = new Pixel[newWidth * newHeight];
        for (var y = 0; y < newHeight; y++)
        {
            var (row, rowFraction) = Split(y * stepY);
            var lower = source.AsSpan(row * width, width);
            var upper = source.AsSpan(Math.Min(row + 1, height - 1) * width, width);
            for (var x = 0; x < newWidth; x++)
            {
                var (column, columnFraction) = Split(x * stepX);
                var next = Math.Min(column + 1, width - 1);
                result[y * newWidth + x] = Blend(lower[column], lower[next], upper[column], upper[next], columnFraction, rowFraction);
            }
        }
        tex.Replace(newWidth, newHeight, result);
    }

    private static (int Whole, float Fraction) Split(float value) => ((int)value, value - (int)value);

    /// <summary>Interpolates between four neighbouring pixels: a and b in the lower row, c and d above them.</summary>
    private static Pixel Blend(Pixel a, Pixel b, Pixel c, Pixel d, float x, float y)
    {
        var weightA = (1 - x) * (1 - y) * a.A;
        var weightB = x * (1 - y) * b.A;
        var weightC = (1 - x) * y * c.A;
        var weightD = x * y * d.A;
        var alpha = weightA + weightB + weightC + weightD;
        return alpha == 0
            ? default
            : new Pixel(Mix(a.R, b.R, c.R, d.R), Mix(a.G, b.G, c.G, d.G), Mix(a.B, b.B, c.B, d.B), (byte)MathF.Round(alpha));

        byte Mix(byte first, byte second, byte third, byte fourth) =>
            (byte)MathF.Round((first * weightA + second * weightB + third * weightC + fourth * weightD) / alpha);
    }
}

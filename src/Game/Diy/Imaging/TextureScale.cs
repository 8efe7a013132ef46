using Engine.Drawing;

namespace Game.Diy.Imaging;

/// <summary>Scales photos and other pictures that are created at runtime.</summary>
public static class TextureScale
{
    /// <summary>Scales a picture in place, for everything that shows it.</summary>
    public static void BilinearNonAlloc(Picture picture, int newWidth, int newHeight)
    {
        var sheet = new PixelBuffer(picture);
        BilinearNonAlloc(sheet, newWidth, newHeight);
        picture.SetPixels(newWidth, newHeight, sheet.Pixels);
    }

    /// <summary>Scales a sheet. Pixels are blended by their opacity, since transparent ones would leave dark edges.</summary>
    public static void BilinearNonAlloc(PixelBuffer tex, int newWidth, int newHeight)
    {
        var (width, height, from) = (tex.Width, tex.Height, tex.Pixels);
        var (stepX, stepY) = ((width - 1f) / newWidth, (height - 1f) / newHeight);
        var to = new Pixel[newWidth * newHeight];
        for (var y = 0; y < newHeight; y++)
        {
            var (row, down) = Split(y * stepY);
            var lower = from.AsSpan(row * width, width);
            var upper = from.AsSpan(Math.Min(row + 1, height - 1) * width, width);
            for (var x = 0; x < newWidth; x++)
            {
                var (column, along) = Split(x * stepX);
                var next = Math.Min(column + 1, width - 1);
                to[y * newWidth + x] = Blend(lower[column], lower[next], upper[column], upper[next], along, down);
            }
        }
        tex.Replace(newWidth, newHeight, to);
    }

    private static (int Whole, float Part) Split(float place) => ((int)place, place - (int)place);

    private static Pixel Blend(Pixel a, Pixel b, Pixel c, Pixel d, float along, float down)
    {
        var (ofA, ofB, ofC, ofD) = ((1 - along) * (1 - down) * a.A, along * (1 - down) * b.A, (1 - along) * down * c.A, along * down * d.A);
        var alpha = ofA + ofB + ofC + ofD;
        return alpha == 0
            ? default
            : new Pixel(Mix(a.R, b.R, c.R, d.R), Mix(a.G, b.G, c.G, d.G), Mix(a.B, b.B, c.B, d.B), (byte)MathF.Round(alpha));

        byte Mix(byte first, byte second, byte third, byte fourth) =>
            (byte)MathF.Round((first * ofA + second * ofB + third * ofC + fourth * ofD) / alpha);
    }
}

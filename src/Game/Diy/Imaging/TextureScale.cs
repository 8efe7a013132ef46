using Engine.Drawing;

namespace Game.Diy.Imaging;

/// <summary>Makes pictures that were taken or made while playing smaller or larger.</summary>
public static class TextureScale
{
    /// <summary>Gives a picture another size. Between four dots their colours blend.</summary>
    public static void BilinearNonAlloc(Picture picture, int newWidth, int newHeight)
    {
        var (width, from) = (picture.Width, picture.ReadPixels());
        var (stepX, stepY) = ((width - 1f) / newWidth, (picture.Height - 1f) / newHeight);
        var to = new Pixel[newWidth * newHeight];
        for (var y = 0; y < newHeight; y++)
        {
            var (row, down) = Split(y * stepY);
            var lower = from.AsSpan(row * width, width);
            var upper = from.AsSpan((row + 1) * width, width);
            for (var x = 0; x < newWidth; x++)
            {
                var (column, along) = Split(x * stepX);
                to[y * newWidth + x] = Blend(Blend(lower[column], lower[column + 1], along), Blend(upper[column], upper[column + 1], along), down);
            }
        }
        picture.SetPixels(newWidth, newHeight, to);
    }

    private static (int Whole, float Part) Split(float place) => ((int)place, place - (int)place);

    private static Pixel Blend(Pixel from, Pixel to, float share) => new(Blend(from.R, to.R, share), Blend(from.G, to.G, share), Blend(from.B, to.B, share), Blend(from.A, to.A, share));

    private static byte Blend(byte from, byte to, float share) => (byte)MathF.Round(from + (to - from) * share);
}

namespace Engine.Vision;

/// <summary>A greyscale image with one byte for each pixel, row by row from the upper left.</summary>
public sealed class GreyscaleImage(int width, int height)
{
    private readonly byte[] buffer = new byte[width * height];

    public int Width => width;

    public int Height => height;

    public byte[] Pixels { get; } = new byte[width * height];

    /// <summary>Copies another image into this one, scaled to the size of this one.</summary>
    internal void CopyFrom(GreyscaleImage other)
    {
        if ((other.Width, other.Height) == (width, height))
        {
            other.Pixels.CopyTo(Pixels, 0);
            return;
        }
        var stepX = (float)other.Width / width;
        var stepY = (float)other.Height / height;
        for (var y = 0; y < height; y++)
            for (var x = 0; x < width; x++)
                Pixels[y * width + x] = (byte)(other.Sample((x + 0.5f) * stepX - 0.5f, (y + 0.5f) * stepY - 0.5f) + 0.5f);
    }

    /// <summary>Returns the brightness at a position in pixels, interpolated between the four nearest pixels.</summary>
    internal float Sample(float x, float y)
    {
        x = Math.Clamp(x, 0, width - 1.001f);
        y = Math.Clamp(y, 0, height - 1.001f);
        var column = (int)x;
        var row = (int)y;
        var along = x - column;
        var down = y - row;
        var i = row * width + column;
        return (Pixels[i] * (1 - along) + Pixels[i + 1] * along) * (1 - down)
            + (Pixels[i + width] * (1 - along) + Pixels[i + width + 1] * along) * down;
    }

    /// <summary>Smooths out noise by blending each pixel with its neighbours.</summary>
    internal void Smooth()
    {
        Blend(Pixels, buffer, 1);
        Blend(buffer, Pixels, width);
    }

    private static void Blend(byte[] from, byte[] to, int step)
    {
        for (var i = 2 * step; i < from.Length - 2 * step; i++)
            to[i] = (byte)((from[i - 2 * step] + 4 * from[i - step] + 6 * from[i] + 4 * from[i + step] + from[i + 2 * step] + 8) >> 4);
    }
}

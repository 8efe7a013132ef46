using Engine.Drawing;

namespace Game.Diy.Imaging;

/// <summary>The pixels of a photo while it is edited, row by row from the lower left. Only the result becomes a picture.</summary>
public sealed class PixelBuffer(int width, int height, Pixel[] pixels)
{
    public PixelBuffer(Picture picture) : this(picture.Width, picture.Height, picture.ReadPixels()) { }

    public int Width { get; private set; } = width;

    public int Height { get; private set; } = height;

    public Pixel[] Pixels { get; private set; } = pixels;

    /// <summary>Whether all pixels are transparent.</summary>
    public bool IsClear => Array.TrueForAll(Pixels, static pixel => pixel.A == 0);

    public PixelBuffer Copy() => new(Width, Height, [.. Pixels]);

    /// <summary>Creates a new picture, which is owned by the caller.</summary>
    public Picture ToPicture() => Picture.FromPixels(Width, Height, Pixels);

    /// <summary>Keeps only the given part.</summary>
    public void Crop(int x, int y, int width, int height)
    {
        var part = new Pixel[width * height];
        for (var row = 0; row < height; row++) Pixels.AsSpan((y + row) * Width + x, width).CopyTo(part.AsSpan(row * width));
        Replace(width, height, part);
    }

    /// <summary>Swaps left and right.</summary>
    public void Mirror()
    {
        for (var row = 0; row < Height; row++) Pixels.AsSpan(row * Width, Width).Reverse();
    }

    /// <summary>Rotates the picture by 90 degrees.</summary>
    public void RotateTexture(bool clockwise)
    {
        var rotated = new Pixel[Pixels.Length];
        for (var y = 0; y < Height; y++)
        {
            for (var x = 0; x < Width; x++)
                rotated[clockwise ? (Width - 1 - x) * Height + y : x * Height + Height - 1 - y] = Pixels[y * Width + x];
        }
        Replace(Height, Width, rotated);
    }

    internal void Replace(int width, int height, Pixel[] pixels)
    {
        Width = width;
        Height = height;
        Pixels = pixels;
    }

    /// <summary>Returns the outermost columns and rows that contain a transparent pixel, or a visible one. Null if there is none.</summary>
    internal (int Left, int Bottom, int Right, int Top)? FindEdges(bool isClear)
    {
        var left = Width;
        var bottom = Height;
        var right = -1;
        var top = -1;
        for (var y = 0; y < Height; y++)
        {
            var row = Pixels.AsSpan(y * Width, Width);
            var first = 0;
            while (first < Width && (row[first].A == 0) != isClear) first++;
            if (first == Width) continue;
            var last = Width - 1;
            while ((row[last].A == 0) != isClear) last--;
            left = Math.Min(left, first);
            right = Math.Max(right, last);
            bottom = Math.Min(bottom, y);
            top = y;
        }
        return right < 0 ? null : (left, bottom, right, top);
    }
}

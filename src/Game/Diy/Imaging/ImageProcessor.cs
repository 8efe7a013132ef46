using System.Numerics;
using Engine;
using Engine.Drawing;

namespace Game.Diy.Imaging;

/// <summary>Turns a photo into the picture of an item. All steps together are quick enough for a single frame.</summary>
public static partial class ImageProcessor
{
    /// <summary>The width and height of pictures for lists and buttons, in pixels.</summary>
    public const int DisplaySize = 256;

    private const byte MinVisibleAlpha = 32;

    /// <summary>Makes all visible pixels opaque, and brighter or darker.</summary>
    public static void FixBrightness(PixelBuffer texture, float value)
    {
        var brightened = BuildBrightnessTable(value);
        foreach (ref var pixel in texture.Pixels.AsSpan())
        {
            if (pixel.A == 0) continue;
            var brightest = Math.Max(pixel.R, Math.Max(pixel.G, pixel.B)) << 8;
            pixel = new Pixel(brightened[brightest | pixel.R], brightened[brightest | pixel.G], brightened[brightest | pixel.B]);
        }
    }

    /// <summary>
    /// Crops transparent borders, and the rightmost column and topmost row of the rest. Empty buffers and single lines aren't changed.
    /// </summary>
    public static void AutoCrop(PixelBuffer texture)
    {
        if (texture.FindEdges(isClear: false) is not var (left, bottom, right, top) || right == left || top == bottom) return;
        texture.Crop(left, bottom, right - left, top - bottom);
    }

    /// <summary>Makes the pixels transparent that the mask covers.</summary>
    /// <param name="cropToMask">Whether to crop the picture to the transparent area of the mask.</param>
    public static void Mask(PixelBuffer texture, PixelBuffer mask, bool cropToMask)
    {
        if (texture.Width != mask.Width || texture.Height != mask.Height)
        {
            Log.Error($"ImageProcessor: Cannot perform masking since texture ({texture.Width} x {texture.Height}) "
                + $"and mask ({mask.Width} x {mask.Height}) have different dimensions!");
            return;
        }
        for (var i = 0; i < mask.Pixels.Length; i++)
            if (mask.Pixels[i].A != 0) texture.Pixels[i] = texture.Pixels[i] with { A = 0 };
        if (cropToMask && mask.FindEdges(isClear: true) is var (left, bottom, right, top))
            texture.Crop(left, bottom, right - left + 1, top - bottom + 1);
    }

    /// <summary>Removes the nearly transparent edge of a rotated photo, whose colours aren't recognised as background.</summary>
    public static void RemoveFaintEdge(Picture photo)
    {
        var buffer = new PixelBuffer(photo);
        foreach (ref var pixel in buffer.Pixels.AsSpan())
            if (pixel.A < MinVisibleAlpha) pixel = default;
        photo.SetPixels(buffer.Width, buffer.Height, buffer.Pixels);
    }

    /// <summary>Makes pure white pixels transparent.</summary>
    public static void CropScreenshot(PixelBuffer texture)
    {
        foreach (ref var pixel in texture.Pixels.AsSpan())
            if (pixel is { R: 255, G: 255, B: 255 }) pixel = pixel with { A = 0 };
    }

    /// <summary>Returns a copy without the outermost pixels.</summary>
    public static PixelBuffer CropReduceTexture(PixelBuffer texture, int amount)
    {
        var inner = texture.Copy();
        inner.Crop(amount, amount, texture.Width - 2 * amount, texture.Height - 2 * amount);
        return inner;
    }

    /// <summary>Centres the picture in a larger, transparent buffer.</summary>
    public static void AddPadding(PixelBuffer texture, int width, int height)
    {
        if (texture.Width >= width && texture.Height >= height) return;
        var left = Math.Max(0, (width - texture.Width) / 2);
        var bottom = Math.Max(0, (height - texture.Height) / 2);
        var buffer = new Pixel[width * height];
        for (var row = 0; row < Math.Min(texture.Height, height); row++)
            texture.Pixels.AsSpan(row * texture.Width, Math.Min(texture.Width, width)).CopyTo(buffer.AsSpan((row + bottom) * width + left));
        texture.Replace(width, height, buffer);
    }

    /// <summary>Centres the picture in a transparent square, and scales the square to the given size.</summary>
    public static void FitIntoSquare(PixelBuffer texture, int size)
    {
        var side = Math.Max(texture.Width, texture.Height);
        AddPadding(texture, side, side);
        if (side != size) TextureScale.BilinearNonAlloc(texture, size, size);
    }

    /// <summary>Creates a small picture for lists and buttons. The buffer itself is scaled down.</summary>
    public static Picture MakeDisplayImage(PixelBuffer texture)
    {
        ResizeToPotTexture(texture, DisplaySize, DisplaySize);
        return texture.ToPicture();
    }

    /// <summary>Restores a picture of the given size from its small version, with less detail.</summary>
    public static Picture Enlarge(PixelBuffer small, int width, int height)
    {
        var factor = MathF.Min(1, (float)DisplaySize / Math.Max(width, height));
        var drawnWidth = Math.Clamp((int)(factor * width), 1, small.Width);
        var drawnHeight = Math.Clamp((int)(factor * height), 1, small.Height);
        small.Crop((small.Width - drawnWidth) / 2, (small.Height - drawnHeight) / 2, drawnWidth, drawnHeight);
        TextureScale.BilinearNonAlloc(small, width, height);
        return small.ToPicture();
    }

    /// <summary>Pads both sides to powers of two.</summary>
    public static void ResizeToPotTexture(PixelBuffer texture) =>
        AddPadding(texture, NextPowerOfTwo(texture.Width), NextPowerOfTwo(texture.Height));

    /// <summary>
    /// Pads both sides to powers of two.
    /// Pictures beyond the given size are scaled down, and padded to a square of <see cref="DisplaySize"/>.
    /// </summary>
    public static void ResizeToPotTexture(PixelBuffer texture, int width, int height)
    {
        if (texture.Width <= width && texture.Height <= height)
        {
            ResizeToPotTexture(texture);
            return;
        }
        var factor = texture.Height <= texture.Width ? (float)width / texture.Width : (float)height / texture.Height;
        if (factor == 1) return;
        // Keeps at least one line of a long, thin picture.
        TextureScale.BilinearNonAlloc(texture, Math.Max(1, (int)(factor * texture.Width)), Math.Max(1, (int)(factor * texture.Height)));
        AddPadding(texture, DisplaySize, DisplaySize);
    }

    public static bool IsPowerOfTwo(int value) => BitOperations.IsPow2(value);

    public static int NextPowerOfTwo(int value) => (int)BitOperations.RoundUpToPowerOf2((uint)value);

    /// <summary>Returns the new value of a channel, by the pixel's brightest channel and the old value. Hues are kept.</summary>
    private static byte[] BuildBrightnessTable(float value)
    {
        var brightened = new byte[256 * 256];
        for (var brightest = 0; brightest < 256; brightest++)
        {
            var factor = brightest == 0 ? 0 : 1 + value * 255 / brightest;
            for (var channel = 0; channel <= brightest; channel++)
            {
                brightened[brightest << 8 | channel] =
                    (byte)MathF.Round(Math.Clamp(brightest == 0 ? value * 255 : channel * factor, 0, 255));
            }
        }
        return brightened;
    }
}

using SkiaSharp;

namespace Backend;

/// <summary>Checks pictures from other players before they are decoded: a file of a few kilobytes can fill the memory.</summary>
public static class PictureFile
{
    /// <summary>The limit for all pictures of one object together. A character with all possible faces has a tenth of it.</summary>
    public const long MaxPixelsPerObject = 32_000_000;

    public const int MaxPicturesPerObject = 40;

    private const long MaxPixelsPerPicture = 16_000_000;

    /// <summary>Returns the number of pixels in a PNG or JPEG file, or null for other files and for pictures that are too large.</summary>
    public static long? CountPixels(byte[] file)
    {
        using var codec = Open(file);
        return codec is null ? null : CountPixels(codec);
    }

    internal static SKCodec? Open(byte[] file)
    {
        var codec = SKCodec.Create(new MemoryStream(file));
        if (codec is { EncodedFormat: SKEncodedImageFormat.Png or SKEncodedImageFormat.Jpeg } && CountPixels(codec) <= MaxPixelsPerPicture)
            return codec;
        codec?.Dispose();
        return null;
    }

    private static long CountPixels(SKCodec codec) => (long)codec.Info.Width * codec.Info.Height;
}

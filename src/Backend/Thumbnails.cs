using SkiaSharp;

namespace Backend;

/// <summary>Looks at the pictures that come in, and makes small copies for the pages.</summary>
internal static class Thumbnails
{
    private const long MostPixels = 16_000_000;
    private const int Quality = 80;

    /// <summary>Whether a file begins as a PNG or JPEG that can be unpacked without filling the memory.</summary>
    public static bool IsPicture(byte[] file)
    {
        using var codec = Open(file);
        return codec is not null;
    }

    /// <summary>A copy that is no larger than this in either direction.</summary>
    /// <exception cref="Refusal">It is no picture, or one that is too large.</exception>
    public static byte[] Make(byte[] file, int largest, SKEncodedImageFormat format)
    {
        using var codec = Open(file) ?? throw new Refusal("This is no PNG or JPEG picture of a usual size");
        using var whole = SKBitmap.Decode(codec) ?? throw new Refusal("This picture is damaged");
        var scale = Math.Min(1, (float)largest / Math.Max(whole.Width, whole.Height));
        var size = new SKImageInfo(Math.Max(1, (int)(whole.Width * scale)), Math.Max(1, (int)(whole.Height * scale)));
        using var small = whole.Resize(size, new SKSamplingOptions(SKFilterMode.Linear, SKMipmapMode.Linear));
        using var encoded = small.Encode(format, Quality);
        return encoded.ToArray();
    }

    private static SKCodec? Open(byte[] file)
    {
        var codec = SKCodec.Create(new MemoryStream(file));
        if (codec is { EncodedFormat: SKEncodedImageFormat.Png or SKEncodedImageFormat.Jpeg } && (long)codec.Info.Width * codec.Info.Height <= MostPixels) return codec;
        codec?.Dispose();
        return null;
    }
}

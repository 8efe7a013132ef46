using SkiaSharp;

namespace Backend;

/// <summary>Looks at pictures that strangers send, before anybody unpacks them: a file of a few kilobytes can fill the memory.</summary>
public static class PictureFile
{
    /// <summary>All pictures of one thing together. A friend with every face that a child can give her has a tenth of it.</summary>
    public const long MostPixelsOfThing = 32_000_000;

    private const long MostPixels = 16_000_000;

    /// <summary>How large a PNG or JPEG says it is; nothing if it is neither, or larger than any picture that children give.</summary>
    public static long? CountPixels(byte[] file)
    {
        using var codec = Open(file);
        return codec is null ? null : CountPixels(codec);
    }

    internal static SKCodec? Open(byte[] file)
    {
        var codec = SKCodec.Create(new MemoryStream(file));
        if (codec is { EncodedFormat: SKEncodedImageFormat.Png or SKEncodedImageFormat.Jpeg } && CountPixels(codec) <= MostPixels) return codec;
        codec?.Dispose();
        return null;
    }

    private static long CountPixels(SKCodec codec) => (long)codec.Info.Width * codec.Info.Height;
}

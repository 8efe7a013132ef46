using SkiaSharp;

namespace Backend;

/// <summary>Makes small copies of pictures for the pages.</summary>
internal static class Thumbnails
{
    private const int Quality = 80;

    /// <summary>A copy that is no larger than this in either direction.</summary>
    /// <exception cref="Refusal">It is no picture, or one that is too large.</exception>
    public static byte[] Make(byte[] file, int largest, SKEncodedImageFormat format)
    {
        using var codec = PictureFile.Open(file) ?? throw new Refusal("This is no PNG or JPEG picture of a usual size");
        using var whole = SKBitmap.Decode(codec) ?? throw new Refusal("This picture is damaged");
        var scale = Math.Min(1, (float)largest / Math.Max(whole.Width, whole.Height));
        var size = new SKImageInfo(Math.Max(1, (int)(whole.Width * scale)), Math.Max(1, (int)(whole.Height * scale)));
        using var small = whole.Resize(size, new SKSamplingOptions(SKFilterMode.Linear, SKMipmapMode.Linear));
        using var encoded = small.Encode(format, Quality);
        return encoded.ToArray();
    }
}

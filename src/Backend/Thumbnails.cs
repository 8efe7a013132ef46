using SkiaSharp;

namespace Backend;

/// <summary>Makes small copies of pictures for gallery pages.</summary>
internal static class Thumbnails
{
    private const int Quality = 80;
    private const int AlphaOffset = 3;
    private const byte MinVisibleAlpha = 12; // of 255; anything fainter is hardly visible
    private const float MaxCroppedShare = 0.7f;

    /// <summary>Returns a copy that is at most <paramref name="maxSize"/> pixels wide and high.</summary>
    /// <exception cref="UploadRejectedException">The file is no PNG or JPEG, damaged, or too large.</exception>
    public static byte[] Make(byte[] file, int maxSize, SKEncodedImageFormat format)
    {
        using var codec = PictureFile.Open(file) ?? throw new UploadRejectedException("The picture is no PNG or JPEG file, or too large");
        using var bitmap = SKBitmap.Decode(codec) ?? throw new UploadRejectedException("The picture is damaged");
        using var cropped = new SKBitmap();
        if (!bitmap.ExtractSubset(cropped, FindVisibleArea(bitmap))) throw new UploadRejectedException("The picture is empty");
        var scale = Math.Min(1, (float)maxSize / Math.Max(cropped.Width, cropped.Height));
        var size = new SKImageInfo(Math.Max(1, (int)(cropped.Width * scale)), Math.Max(1, (int)(cropped.Height * scale)));
        using var small = cropped.Resize(size, new SKSamplingOptions(SKFilterMode.Linear, SKMipmapMode.Linear));
        using var encoded = small.Encode(format, Quality);
        return encoded.ToArray();
    }

    /// <summary>
    /// Returns the visible part of a picture, so that a small object fills its thumbnail, or all of it if that part is large.
    /// </summary>
    private static SKRectI FindVisibleArea(SKBitmap bitmap)
    {
        var all = bitmap.Info.Rect;
        if (bitmap.AlphaType == SKAlphaType.Opaque || bitmap.BytesPerPixel != AlphaOffset + 1) return all;
        var visibleArea = SKRectI.Empty;
        for (var y = 0; y < bitmap.Height; y++)
        {
            var row = bitmap.GetPixelSpan().Slice(y * bitmap.RowBytes, bitmap.Width * bitmap.BytesPerPixel);
            var first = 0;
            var last = bitmap.Width - 1;
            while (first <= last && row[first * bitmap.BytesPerPixel + AlphaOffset] < MinVisibleAlpha) first++;
            while (last > first && row[last * bitmap.BytesPerPixel + AlphaOffset] < MinVisibleAlpha) last--;
            if (first > last) continue;
            var visiblePart = new SKRectI(first, y, last + 1, y + 1);
            visibleArea = visibleArea.IsEmpty ? visiblePart : SKRectI.Union(visibleArea, visiblePart);
        }
        var isLarge = Math.Max(visibleArea.Width, visibleArea.Height) > Math.Max(all.Width, all.Height) * MaxCroppedShare;
        return visibleArea.IsEmpty || isLarge ? all : visibleArea;
    }
}

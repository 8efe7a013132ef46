/*
 * Encodes bitmaps as PNG files, replacing existing ones.
 */
using SkiaSharp;

namespace Engine.Platform;

/// <summary>Writes screenshots.</summary>
internal static class PictureFile
{
    public static void Save(SKBitmap picture, string path)
    {
        // Without the full path, a bare file name would yield no folder.
        Directory.CreateDirectory(Path.GetDirectoryName(Path.GetFullPath(path))!);
        using var file = File.Create(path);
        picture.Encode(file, SKEncodedImageFormat.Png, 100);
    }
}

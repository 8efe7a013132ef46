using Game.Diy.Imaging;

namespace Game.Diy.People;

/// <summary>Moves and scales the person in a photo to fit an outline. Otherwise the masks might cut off the head.</summary>
internal static class OutlineMatcher
{
    private const float MaxOutsideShare = 0.15f; // of the person
    private const float MaxEmptyShare = 0.15f; // of the outline
    private const float MaxEmptyShareInside = 0.25f; // of the outline; if more is empty, the person is too small or stands differently
    private const float MaxScale = 4;
    private const int MinPixels = 4; // visible pixels in a row or column; fewer are remains of the background

    /// <param name="photo">The photo without its background.</param>
    /// <param name="outline">As large as the photo, and transparent where the person should be.</param>
    /// <param name="maxWidth">The largest width in pixels. Wider people are scaled down.</param>
    public static void MoveInto(PixelBuffer photo, PixelBuffer outline, int maxWidth = int.MaxValue)
    {
        if (IsInsideOutline(photo, outline) || FindPerson(photo) is not var (left, bottom, right, top)
            || outline.FindEdges(isClear: true) is not { } opening)
            return;
        var scale = Math.Min(Math.Min((opening.Top - opening.Bottom + 1f) / (top - bottom + 1), (float)maxWidth / (right - left + 1)),
            MaxScale);
        photo.Crop(left, bottom, right - left + 1, top - bottom + 1);
        TextureScale.BilinearNonAlloc(photo, (int)(photo.Width * scale), (int)(photo.Height * scale));
        var centre = (opening.Left + opening.Right) / 2;
        var height = photo.Height;
        ImageProcessor.AddPadding(photo, outline.Width * 2, outline.Height * 2);
        photo.Crop(outline.Width - centre, outline.Height - opening.Bottom - height / 2, outline.Width, outline.Height);
    }

    /// <summary>Whether the person is separated from the background.</summary>
    public static bool IsCutOut(PixelBuffer photo) => FindPerson(photo) is not null;

    /// <summary>Returns how well the person has the shape of the outline, from 0 to 1.</summary>
    public static float Compare(PixelBuffer photo, PixelBuffer outline)
    {
        var (inside, outside, empty) = Count(photo, outline);
        return inside / (float)(inside + outside + empty);
    }

    /// <summary>Whether the person fills the outline, or has almost its size and hardly reaches beyond it.</summary>
    private static bool IsInsideOutline(PixelBuffer photo, PixelBuffer outline)
    {
        var (inside, outside, empty) = Count(photo, outline);
        return empty < (inside + empty) * MaxEmptyShare
            || (outside < (inside + outside) * MaxOutsideShare && empty < (inside + empty) * MaxEmptyShareInside);
    }

    private static (int Inside, int Outside, int Empty) Count(PixelBuffer photo, PixelBuffer outline)
    {
        var inside = 0;
        var outside = 0;
        var empty = 0;
        for (var i = 0; i < photo.Pixels.Length; i++)
        {
            var isInside = outline.Pixels[i].A == 0;
            var isVisible = photo.Pixels[i].A != 0;
            if (isInside && isVisible) inside++;
            else if (isInside) empty++;
            else if (isVisible) outside++;
        }
        return (inside, outside, empty);
    }

    /// <summary>Returns the borders of the person, or null if the background still reaches from side to side.</summary>
    private static (int Left, int Bottom, int Right, int Top)? FindPerson(PixelBuffer photo)
    {
        var columns = new int[photo.Width];
        var rows = new int[photo.Height];
        for (var i = 0; i < photo.Pixels.Length; i++)
        {
            if (photo.Pixels[i].A == 0) continue;
            columns[i % photo.Width]++;
            rows[i / photo.Width]++;
        }
        var (left, right) = FindEnds(columns);
        var (bottom, top) = FindEnds(rows);
        return left < 0 || bottom < 0 || (left == 0 && right == photo.Width - 1) ? null : (left, bottom, right, top);
    }

    private static (int First, int Last) FindEnds(int[] counts) =>
        (Array.FindIndex(counts, static count => count >= MinPixels), Array.FindLastIndex(counts, static count => count >= MinPixels));
}

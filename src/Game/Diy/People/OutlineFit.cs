using Game.Diy.Imaging;

namespace Game.Diy.People;

/// <summary>Moves somebody into the outline who stood in one of another size, or beside it: else the masks would take her head.</summary>
internal static class OutlineFit
{
    private const float MostOutside = 0.15f; // of her
    private const float MostEmpty = 0.15f; // of the outline
    private const float MostSpare = 0.25f; // of it; whoever leaves more is too small, or stands differently
    private const float LargestGrowth = 4;
    private const int LeastDots = 4; // of her in a row or a column; fewer are left of the backdrop

    /// <param name="photo">Without its backdrop.</param>
    /// <param name="outline">As large as the photo, and clear where she belongs.</param>
    /// <param name="mostWidth">Whoever would be wider is made smaller.</param>
    public static void MoveInto(PixelSheet photo, PixelSheet outline, int mostWidth = int.MaxValue)
    {
        if (StandsInIt(photo, outline) || FindBody(photo) is not var (left, bottom, right, top) || outline.FindEdges(isClear: true) is not { } window) return;
        var size = Math.Min(Math.Min((window.Top - window.Bottom + 1f) / (top - bottom + 1), (float)mostWidth / (right - left + 1)), LargestGrowth);
        photo.Crop(left, bottom, right - left + 1, top - bottom + 1);
        TextureScale.BilinearNonAlloc(photo, (int)(photo.Width * size), (int)(photo.Height * size));
        var (middle, height) = ((window.Left + window.Right) / 2, photo.Height);
        ImageProcessor.AddPadding(photo, outline.Width * 2, outline.Height * 2);
        photo.Crop(outline.Width - middle, outline.Height - window.Bottom - height / 2, outline.Width, outline.Height);
    }

    /// <summary>Nothing is left of the room behind her.</summary>
    public static bool IsCutOut(PixelSheet photo) => FindBody(photo) is not null;

    /// <summary>How well somebody in an outline has its shape: 1 if she fills it and nothing else.</summary>
    public static float Compare(PixelSheet photo, PixelSheet outline)
    {
        var (inside, outside, empty) = Count(photo, outline);
        return inside / (float)(inside + outside + empty);
    }

    /// <summary>She fills it, whatever else is left around her; or she is about as large, and hardly anything of her is outside.</summary>
    private static bool StandsInIt(PixelSheet photo, PixelSheet outline)
    {
        var (inside, outside, empty) = Count(photo, outline);
        return empty < (inside + empty) * MostEmpty || (outside < (inside + outside) * MostOutside && empty < (inside + empty) * MostSpare);
    }

    private static (int Inside, int Outside, int Empty) Count(PixelSheet photo, PixelSheet outline)
    {
        var (inside, outside, empty) = (0, 0, 0);
        for (var i = 0; i < photo.Pixels.Length; i++)
        {
            if (outline.Pixels[i].A != 0) outside += photo.Pixels[i].A == 0 ? 0 : 1;
            else if (photo.Pixels[i].A != 0) inside++;
            else empty++;
        }
        return (inside, outside, empty);
    }

    /// <summary>What reaches from side to side is the room behind her, and nobody knows where she is in it.</summary>
    private static (int Left, int Bottom, int Right, int Top)? FindBody(PixelSheet photo)
    {
        var (columns, rows) = (new int[photo.Width], new int[photo.Height]);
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

    private static (int First, int Last) FindEnds(int[] dots) =>
        (Array.FindIndex(dots, static count => count >= LeastDots), Array.FindLastIndex(dots, static count => count >= LeastDots));
}

namespace Game.Diy.Imaging;

// Finds connected pieces in a photo whose background was removed.
public static partial class ImageProcessor
{
    private const float MinLargestPieceShare = 0.9f; // of all visible pixels; the others may be noise
    private const float MinItemShare = 0.02f; // of the photo
    private const float MinPieceShare = 0.03f; // of the largest piece; smaller ones are dots of a patterned background

    /// <summary>Whether a single piece of some size is left: a small toy, not the eyes of a white one that was cut away.</summary>
    public static bool IsInOnePiece(PixelBuffer cutOut)
    {
        var sizes = FindPieces(cutOut, out _);
        var largest = sizes.Max();
        return largest >= sizes.Sum() * MinLargestPieceShare && largest >= cutOut.Pixels.Length * MinItemShare;
    }

    public static void ClearSpecks(PixelBuffer cutOut)
    {
        var sizes = FindPieces(cutOut, out var pieces);
        var smallest = sizes.Max() * MinPieceShare;
        for (var i = 0; i < pieces.Length; i++)
            if (sizes[pieces[i]] < smallest) cutOut.Pixels[i] = default;
    }

    /// <summary>Returns the number of pixels of each piece.</summary>
    /// <param name="pieces">The index of each pixel's piece; 0 for transparent pixels.</param>
    private static List<int> FindPieces(PixelBuffer sheet, out int[] pieces)
    {
        var (found, next, sizes) = (new int[sheet.Pixels.Length], new Stack<int>(), new List<int> { 0 });
        for (var start = 0; start < found.Length; start++)
        {
            if (found[start] != 0 || sheet.Pixels[start].A == 0) continue;
            sizes.Add(0);
            Visit(start);
            while (next.TryPop(out var place))
            {
                sizes[^1]++;
                var column = place % sheet.Width;
                if (column > 0) Visit(place - 1);
                if (column < sheet.Width - 1) Visit(place + 1);
                Visit(place - sheet.Width);
                Visit(place + sheet.Width);
            }
        }
        pieces = found;
        return sizes;

        void Visit(int place)
        {
            if (place < 0 || place >= found.Length || found[place] != 0 || sheet.Pixels[place].A == 0) return;
            found[place] = sizes.Count - 1;
            next.Push(place);
        }
    }
}

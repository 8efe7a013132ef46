namespace Game.Diy.Imaging;

// Finds connected pieces in a photo whose background was removed.
public static partial class ImageProcessor
{
    private const float MinLargestPieceShare = 0.9f; // of all visible pixels; the others may be noise
    private const float MinItemShare = 0.02f; // of the photo
    private const float MinPieceShare = 0.03f; // of the largest piece; smaller ones are dots of a patterned background

    /// <summary>
    /// Whether a single piece of some size is left, such as a small toy.
    /// If a white toy was removed with the background, only small pieces such as its eyes are left.
    /// </summary>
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
    private static List<int> FindPieces(PixelBuffer buffer, out int[] pieces)
    {
        var pieceIndices = new int[buffer.Pixels.Length];
        var pending = new Stack<int>();
        var sizes = new List<int> { 0 };
        for (var start = 0; start < pieceIndices.Length; start++)
        {
            if (pieceIndices[start] != 0 || buffer.Pixels[start].A == 0) continue;
            sizes.Add(0);
            Visit(start);
            while (pending.TryPop(out var index))
            {
                sizes[^1]++;
                var column = index % buffer.Width;
                if (column > 0) Visit(index - 1);
                if (column < buffer.Width - 1) Visit(index + 1);
                Visit(index - buffer.Width);
                Visit(index + buffer.Width);
            }
        }
        pieces = pieceIndices;
        return sizes;

        void Visit(int index)
        {
            if (index < 0 || index >= pieceIndices.Length || pieceIndices[index] != 0 || buffer.Pixels[index].A == 0) return;
            pieceIndices[index] = sizes.Count - 1;
            pending.Push(index);
        }
    }
}

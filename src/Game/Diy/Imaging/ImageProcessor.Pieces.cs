namespace Game.Diy.Imaging;

// Once the backdrop is gone, a toy is what hangs together.
public static partial class ImageProcessor
{
    private const float PartOfWhole = 0.9f; // the rest is noise
    private const float SmallestToy = 0.02f; // of the photo
    private const float SmallestPart = 0.03f; // of the largest piece; smaller ones are dots of a patterned backdrop

    /// <summary>What is left hangs together and isn't tiny: a small toy on a large sheet, not the eyes of a white one.</summary>
    public static bool IsInOnePiece(PixelSheet cutOut)
    {
        var sizes = FindPieces(cutOut, out _);
        var largest = sizes.Max();
        return largest >= sizes.Sum() * PartOfWhole && largest >= cutOut.Pixels.Length * SmallestToy;
    }

    public static void ClearSpecks(PixelSheet cutOut)
    {
        var sizes = FindPieces(cutOut, out var pieces);
        var smallest = sizes.Max() * SmallestPart;
        for (var i = 0; i < pieces.Length; i++)
            if (sizes[pieces[i]] < smallest) cutOut.Pixels[i] = default;
    }

    /// <summary>Answers how many pixels each piece has.</summary>
    /// <param name="pieces">The number of the piece to which a pixel belongs; 0 is what is clear.</param>
    private static List<int> FindPieces(PixelSheet sheet, out int[] pieces)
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

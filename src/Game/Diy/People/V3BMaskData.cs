using Engine.Drawing;
using Engine.Objects;
using Game.Diy.Imaging;

namespace Game.Diy.People;

/// <summary>One size of body: the outline in which somebody stands before the camera, and how her photo is cut into parts. All pictures are drawn in the frame of the photo.</summary>
public sealed class V3BMaskData : Asset
{
    [Setup] private Picture fullMask = null!;
    [Setup] private Picture fullMaskDotted = null!;
    [Setup] private Picture processingMask = null!;
    [Setup] private BodyPartToMask[] bodyPartToMaskList = [];
    [Setup] private CreateCharacterFromImages characterCreator = null!;

    private const float MostOutside = 0.15f; // of her
    private const float LargestGrowth = 2;
    private const int LeastDots = 4; // in a row or a column

    private readonly Dictionary<Picture, PixelSheet> sheets = [];

    /// <summary>All but the person is opaque.</summary>
    public Picture FullMask => fullMask;

    /// <summary>Lies on the live picture.</summary>
    public Picture FullMaskDotted => fullMaskDotted;

    public Picture ProcessingMask => processingMask;

    public IReadOnlyList<BodyPartToMask> BodyPartsToMasksData => bodyPartToMaskList;

    /// <summary>The body that gets the parts.</summary>
    public CreateCharacterFromImages CharacterCreator => characterCreator;

    /// <summary>All that are needed for one person.</summary>
    public IEnumerable<Picture> Masks => bodyPartToMaskList.Select(static entry => entry.mask).Append(fullMask);

    /// <summary>What was read of them is large.</summary>
    public void ForgetMasks() => sheets.Clear();

    /// <summary>
    /// Moves somebody into the outline who stood in one of another size, or beside it: else the masks would take her head.
    /// She may hide a little behind it, as everybody does.
    /// </summary>
    public void MoveIntoOutline(PixelSheet photo)
    {
        var outline = ReadMask(fullMask);
        if (FindBody(photo, outline) is not var (left, bottom, right, top) || outline.FindEdges(isClear: true) is not { } window) return;
        var size = Math.Min((window.Top - window.Bottom + 1f) / (top - bottom + 1), LargestGrowth);
        photo.Crop(left, bottom, right - left + 1, top - bottom + 1);
        TextureScale.BilinearNonAlloc(photo, (int)(photo.Width * size), (int)(photo.Height * size));
        var (middle, height) = ((window.Left + window.Right) / 2, photo.Height);
        ImageProcessor.AddPadding(photo, outline.Width * 2, outline.Height * 2);
        photo.Crop(outline.Width - middle, outline.Height - window.Bottom - height / 2, outline.Width, outline.Height);
    }

    /// <summary>What a mask leaves of a photo, cut to its window.</summary>
    public PixelSheet Cut(PixelSheet photo, Picture mask)
    {
        var part = photo.Copy();
        ImageProcessor.Mask(part, ReadMask(mask), cropToMask: true);
        return part;
    }

    /// <summary>Draws a mask, unless that was done before.</summary>
    public PixelSheet ReadMask(Picture mask)
    {
        if (!sheets.TryGetValue(mask, out var sheet)) sheets[mask] = sheet = new PixelSheet(mask);
        return sheet;
    }

    /// <summary>Where she is, if much of her is outside the outline. What reaches from side to side is a room that was left behind her. Single dots don't count.</summary>
    private static (int Left, int Bottom, int Right, int Top)? FindBody(PixelSheet photo, PixelSheet outline)
    {
        var (columns, rows) = (new int[photo.Width], new int[photo.Height]);
        var (seen, outside) = (0, 0);
        for (var i = 0; i < photo.Pixels.Length; i++)
        {
            if (photo.Pixels[i].A == 0) continue;
            seen++;
            if (outline.Pixels[i].A != 0) outside++;
            columns[i % photo.Width]++;
            rows[i / photo.Width]++;
        }
        var (left, right) = (Array.FindIndex(columns, IsHers), Array.FindLastIndex(columns, IsHers));
        if (left < 0 || outside < seen * MostOutside || (left == 0 && right == photo.Width - 1)) return null;
        var (bottom, top) = (Array.FindIndex(rows, IsHers), Array.FindLastIndex(rows, IsHers));
        return bottom < 0 ? null : (left, bottom, right, top);

        static bool IsHers(int dots) => dots >= LeastDots;
    }

    /// <summary>A part of the body, and the mask with its window.</summary>
    public sealed class BodyPartToMask
    {
        [Setup] public string part { get; private set; } = "";
        [Setup] public Picture mask { get; private set; } = null!;
    }
}

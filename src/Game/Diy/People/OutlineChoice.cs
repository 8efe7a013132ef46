using Game.Diy.Imaging;
using static Game.Diy.People.V3B;

namespace Game.Diy.People;

/// <summary>Finds the outline that suits somebody on a photo, and lays her into it as she will be.</summary>
/// <param name="outlines">All that there are.</param>
internal sealed class OutlineChoice(IReadOnlyDictionary<Preset, V3BMaskData> outlines)
{
    private const int FrameSize = 480; // of the photo and all masks
    private const float ClearlyBetter = 0.08f; // than the one that was chosen
    private const float MostLost = 0.05f; // of somebody, by the windows; who would lose more isn't taken apart

    /// <summary>Leaves of a photo only what she will have. Answers which outline that is.</summary>
    /// <param name="photo">Without its backdrop.</param>
    /// <param name="chosen">By the player.</param>
    public Preset Lay(PixelSheet photo, Preset chosen)
    {
        ImageProcessor.FitIntoSquare(photo, FrameSize);
        ImageProcessor.ClearSpecks(photo);
        var isCutOut = OutlineFit.IsCutOut(photo);
        var (suited, laid) = isCutOut ? FindSuited(photo, chosen) : (chosen, photo);
        if (!isCutOut) ImageProcessor.Mask(laid, outlines[chosen].ReadMask(outlines[chosen].FullMask), cropToMask: false); // who can't be told from the room behind her fills her outline
        var kept = laid.Copy();
        if (outlines[suited].Trim(kept) > MostLost && FindUpright(suited) is { } upright)
        {
            (suited, kept) = (upright, laid);
            outlines[upright].Trim(kept);
        }
        photo.Replace(kept.Width, kept.Height, kept.Pixels);
        return suited;
    }

    private static Preset? FindUpright(Preset preset) => preset switch
    {
        Preset.Medium => Preset.MediumUpright,
        Preset.Big => Preset.BigUpright,
        _ => null,
    };

    /// <summary>A teddy in a child's outline would lose its ears, and a child in a teddy's isn't stout enough. Between people the player's choice holds.</summary>
    private (Preset Outline, PixelSheet Photo) FindSuited(PixelSheet photo, Preset chosen)
    {
        var other = chosen == Preset.Toy ? Preset.Medium : Preset.Toy;
        Preset[] both = [chosen, other];
        var masks = Array.ConvertAll(both, preset => outlines[preset].ReadMask(outlines[preset].FullMask));
        var laid = new (PixelSheet Photo, float Match)[both.Length];
        Parallel.For(0, both.Length, i => laid[i] = MoveInto(masks[i], photo, outlines[both[i]].MostWidth));
        var (inChosen, inOther) = (laid[0], laid[1]);
        return inOther.Match > inChosen.Match + ClearlyBetter ? (other, inOther.Photo) : (chosen, inChosen.Photo);
    }

    private static (PixelSheet Photo, float Match) MoveInto(PixelSheet outline, PixelSheet photo, int mostWidth)
    {
        var moved = photo.Copy();
        OutlineFit.MoveInto(moved, outline, mostWidth);
        return (moved, OutlineFit.Compare(moved, outline));
    }
}

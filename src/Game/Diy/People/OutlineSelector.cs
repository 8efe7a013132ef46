using Game.Diy.Imaging;
using static Game.Diy.People.V3B;

namespace Game.Diy.People;

/// <summary>Selects the outline that fits the person in a photo, and moves the person into it.</summary>
/// <param name="outlines">All available outlines.</param>
internal sealed class OutlineSelector(IReadOnlyDictionary<Preset, V3BMaskData> outlines)
{
    private const int FrameSize = 480; // pixels; size of the photo and all masks
    private const float MinImprovement = 0.08f; // by which another outline has to fit better than the selected one
    private const float MaxLostShare = 0.05f; // share of the person that the masks may remove; otherwise the upright outline is used

    /// <summary>Removes everything from a photo that the character won't show. Returns the outline that was used.</summary>
    /// <param name="photo">The photo without its background.</param>
    /// <param name="chosen">The outline that the player has selected.</param>
    public Preset FitIntoOutline(PixelBuffer photo, Preset chosen)
    {
        ImageProcessor.FitIntoSquare(photo, FrameSize);
        ImageProcessor.ClearSpecks(photo);
        var isCutOut = OutlineMatcher.IsCutOut(photo);
        var (outline, fitted) = isCutOut ? SelectOutline(photo, chosen) : (chosen, photo);
        // A person who can't be separated from the background fills the whole outline.
        if (!isCutOut) ImageProcessor.Mask(fitted, outlines[chosen].ReadMask(outlines[chosen].FullMask), cropToMask: false);
        var trimmed = fitted.Copy();
        if (outlines[outline].Trim(trimmed) > MaxLostShare && FindUpright(outline) is { } upright)
        {
            outline = upright;
            trimmed = fitted;
            outlines[upright].Trim(trimmed);
        }
        photo.Replace(trimmed.Width, trimmed.Height, trimmed.Pixels);
        return outline;
    }

    private static Preset? FindUpright(Preset preset) => preset switch
    {
        Preset.Medium => Preset.MediumUpright,
        Preset.Big => Preset.BigUpright,
        _ => null,
    };

    /// <summary>
    /// Returns the better of the selected outline and one of the other kind, person or toy, since a teddy
    /// in a child's outline would lose its ears. Among the outlines for people, the player's choice counts.
    /// </summary>
    private (Preset Outline, PixelBuffer Photo) SelectOutline(PixelBuffer photo, Preset chosen)
    {
        var other = chosen == Preset.Toy ? Preset.Medium : Preset.Toy;
        Preset[] candidates = [chosen, other];
        var masks = Array.ConvertAll(candidates, preset => outlines[preset].ReadMask(outlines[preset].FullMask));
        var results = new (PixelBuffer Photo, float Match)[candidates.Length];
        Parallel.For(0, candidates.Length, i => results[i] = MoveInto(masks[i], photo, outlines[candidates[i]].MaxWidth));
        var inChosen = results[0];
        var inOther = results[1];
        return inOther.Match > inChosen.Match + MinImprovement ? (other, inOther.Photo) : (chosen, inChosen.Photo);
    }

    private static (PixelBuffer Photo, float Match) MoveInto(PixelBuffer outline, PixelBuffer photo, int maxWidth)
    {
        var moved = photo.Copy();
        OutlineMatcher.MoveInto(moved, outline, maxWidth);
        return (moved, OutlineMatcher.Compare(moved, outline));
    }
}

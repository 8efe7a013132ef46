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

    [Setup] private int mostWidth = int.MaxValue; // dots of the photo; whoever is wider is made smaller, so that nothing of her is cut off

    private readonly Dictionary<Picture, Task<PixelSheet>> sheets = [];

    /// <summary>All but the person is opaque.</summary>
    public Picture FullMask => fullMask;

    /// <summary>Lies on the live picture.</summary>
    public Picture FullMaskDotted => fullMaskDotted;

    public Picture ProcessingMask => processingMask;

    public IReadOnlyList<BodyPartToMask> BodyPartsToMasksData => bodyPartToMaskList;

    /// <summary>The body that gets the parts.</summary>
    public CreateCharacterFromImages CharacterCreator => characterCreator;

    public int MostWidth => mostWidth;

    /// <summary>Has all masks drawn beside the game: that takes a moment, which nobody notices while a child still looks for her place.</summary>
    public void PrepareMasks()
    {
        foreach (var mask in bodyPartToMaskList.Select(static entry => entry.mask).Append(fullMask)) Prepare(mask);
    }

    /// <summary>What was read of them is large.</summary>
    public void ForgetMasks() => sheets.Clear();

    /// <summary>What a mask leaves of a photo, cut to its window.</summary>
    public PixelSheet Cut(PixelSheet photo, Picture mask)
    {
        var part = photo.Copy();
        ImageProcessor.Mask(part, ReadMask(mask), cropToMask: true);
        return part;
    }

    /// <summary>Clears what lies in none of the parts' windows. Answers how much of her that was, from 0 to 1.</summary>
    public float Trim(PixelSheet photo)
    {
        var isKept = new bool[photo.Pixels.Length];
        foreach (var part in bodyPartToMaskList)
        {
            var mask = ReadMask(part.mask).Pixels;
            for (var i = 0; i < mask.Length; i++) isKept[i] |= mask[i].A == 0;
        }
        var (kept, lost) = (0, 0);
        for (var i = 0; i < isKept.Length; i++)
        {
            if (photo.Pixels[i].A == 0) continue;
            if (isKept[i]) kept++;
            else (photo.Pixels[i], lost) = (default, lost + 1);
        }
        return lost / MathF.Max(1, kept + lost);
    }

    public PixelSheet ReadMask(Picture mask) => Prepare(mask).Result;

    private Task<PixelSheet> Prepare(Picture mask)
    {
        if (sheets.TryGetValue(mask, out var sheet)) return sheet;
        sheets[mask] = sheet = Task.Run(() => new PixelSheet(mask));
        Loads.Follow(sheet); // scripted play waits for it
        return sheet;
    }

    /// <summary>A part of the body, and the mask with its window.</summary>
    public sealed class BodyPartToMask
    {
        [Setup] public string part { get; private set; } = "";
        [Setup] public Picture mask { get; private set; } = null!;
    }
}

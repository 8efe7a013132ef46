using Engine.Drawing;
using Engine.Objects;
using Game.Diy.Imaging;

namespace Game.Diy.People;

/// <summary>The outline for one size of body, and the masks that cut a photo into parts. All are as large as the photo.</summary>
public sealed class V3BMaskData : Asset
{
    [Setup] private Picture fullMask = null!;
    [Setup] private Picture fullMaskDotted = null!;
    [Setup] private Picture processingMask = null!;
    [Setup] private BodyPartToMask[] bodyPartToMaskList = [];
    [Setup] private CreateCharacterFromImages characterCreator = null!;
    [Setup] private int maxWidth = int.MaxValue; // pixels of the photo; wider people are scaled down, so that nothing is cut off

    private readonly Dictionary<Picture, Task<PixelBuffer>> maskBuffers = [];

    /// <summary>Opaque everywhere but where the person should be.</summary>
    public Picture FullMask => fullMask;

    /// <summary>Shown over the camera's picture.</summary>
    public Picture FullMaskDotted => fullMaskDotted;

    public Picture ProcessingMask => processingMask;

    public IReadOnlyList<BodyPartToMask> BodyPartsToMasksData => bodyPartToMaskList;

    /// <summary>The template for characters of this size.</summary>
    public CreateCharacterFromImages CharacterCreator => characterCreator;

    public int MaxWidth => maxWidth;

    /// <summary>Starts reading all masks in the background. Call it when the camera opens, since this takes a moment.</summary>
    public void PrepareMasks()
    {
        foreach (var mask in bodyPartToMaskList.Select(static entry => entry.mask).Append(fullMask)) ReadMaskAsync(mask);
    }

    /// <summary>Releases the masks that were read, which take much memory.</summary>
    public void ReleaseMasks() => maskBuffers.Clear();

    /// <summary>Returns the part of a photo that a mask leaves visible, cropped to it.</summary>
    public PixelBuffer Cut(PixelBuffer photo, Picture mask)
    {
        var part = photo.Copy();
        ImageProcessor.Mask(part, ReadMask(mask), cropToMask: true);
        return part;
    }

    /// <summary>Removes what none of the masks leaves visible. Returns the share of the person that was removed, from 0 to 1.</summary>
    public float Trim(PixelBuffer photo)
    {
        var isKept = new bool[photo.Pixels.Length];
        foreach (var part in bodyPartToMaskList)
        {
            var mask = ReadMask(part.mask).Pixels;
            for (var i = 0; i < mask.Length; i++) isKept[i] |= mask[i].A == 0;
        }
        var kept = 0;
        var lost = 0;
        for (var i = 0; i < isKept.Length; i++)
        {
            if (photo.Pixels[i].A == 0) continue;
            if (isKept[i]) kept++;
            else
            {
                lost++;
                photo.Pixels[i] = default;
            }
        }
        return lost / MathF.Max(1, kept + lost);
    }

    public PixelBuffer ReadMask(Picture mask) => ReadMaskAsync(mask).Result;

    private Task<PixelBuffer> ReadMaskAsync(Picture mask)
    {
        if (maskBuffers.TryGetValue(mask, out var task)) return task;
        maskBuffers[mask] = task = Task.Run(() => new PixelBuffer(mask));
        Loads.Follow(task); // makes scripted play wait for it
        return task;
    }

    /// <summary>A part of the body and its mask.</summary>
    public sealed class BodyPartToMask
    {
        [Setup] public string part { get; private set; } = "";
        [Setup] public Picture mask { get; private set; } = null!;
    }
}

using Engine.Interface;
using Engine.Objects;

namespace Game.Diy.People;

/// <summary>Makes somebody out of a photo for each part, which is cut out of its backdrop and by its window.</summary>
public sealed class MaskWithBGRemover : MaskedPartsCreator
{
    [Setup] private List<MaskData> maskData = []; // in the order in which they are photographed

    [Operation]
    public void StartCapture() => Walk(maskData.Select(static data => (data.part, data.maskImage)), isFromAlbum: false);

    [Operation]
    public void SkipCurrent() => Skip();

    /// <summary>A part of the body, and its window.</summary>
    public sealed class MaskData
    {
        [Setup] public string part { get; private set; } = "";
        [Setup] public Image maskImage { get; private set; } = null!;
    }
}

using Engine.Interface;
using Engine.Objects;

namespace Game.Diy.People;

/// <summary>Makes a character from a photo of each part of the body. The background is removed, and a mask cuts the rest.</summary>
public sealed class MaskWithBGRemover : MaskedPartsCreator
{
    [Setup] private List<MaskData> maskData = []; // in the order in which they are photographed

    [Operation]
    public void StartCapture() => PhotographParts(maskData.Select(static data => (data.part, data.maskImage)), isFromAlbum: false);

    [Operation]
    public void SkipCurrent() => Skip();

    /// <summary>A part of the body and its mask.</summary>
    public sealed class MaskData
    {
        [Setup] public string part { get; private set; } = "";
        [Setup] public Image maskImage { get; private set; } = null!;
    }
}

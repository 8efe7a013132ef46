using Engine.Drawing;
using Engine.Interface;
using Engine.Objects;

namespace Game.Diy.People;

/// <summary>Makes a character from photos or pictures that are cut by masks alone, so that the background doesn't matter.</summary>
public sealed class MultipleImageMaskCreator : MaskedPartsCreator
{
    [Setup] private List<MultipleMaskData> multipleMaskList = []; // in the order in which they are photographed
    [Setup] private Color hexHightLightColor = Color.White;

    private bool isImageSelected;

    /// <summary>Raised when the mask of a part is shown.</summary>
    public static event Action<string>? OnMultiplePhotosTriggeredEvent;

    /// <summary>Raised when all parts were photographed or skipped.</summary>
    public static event Action<bool>? OnMasksFinishedEvent;

    [Operation]
    public void SetupMultipleCamera() => Begin(isFromAlbum: false);

    [Operation]
    public void SetupMultipleImagePickerMode() => Begin(isFromAlbum: true);

    /// <summary>Skips the current part.</summary>
    [Operation]
    public void SkipTest() => Skip();

    /// <summary>Highlights the mask, or removes the highlight.</summary>
    [Operation]
    public void ToggleMaskAsSelected()
    {
        isImageSelected = !isImageSelected;
        currentMask?.Tint = isImageSelected ? hexHightLightColor : Color.White;
    }

    protected override void OnPartStarted(string part)
    {
        isImageSelected = false;
        OnMultiplePhotosTriggeredEvent.Raise(part);
    }

    protected override void OnFinished() => OnMasksFinishedEvent.Raise(true);

    private void Begin(bool isFromAlbum) =>
        PhotographParts(multipleMaskList.Select(static data => (data.id, data.maskerImage)), isFromAlbum);

    /// <summary>A part of the body and its mask.</summary>
    public sealed class MultipleMaskData
    {
        [Setup] public string id { get; private set; } = "";
        [Setup] public Image maskerImage { get; private set; } = null!;
    }
}

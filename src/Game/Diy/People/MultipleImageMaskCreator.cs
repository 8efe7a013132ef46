using Engine.Drawing;
using Engine.Interface;
using Engine.Objects;

namespace Game.Diy.People;

/// <summary>Makes somebody out of photos, or of the player's own pictures, that are cut by their windows alone: the backdrop may be as wild as it likes.</summary>
public sealed class MultipleImageMaskCreator : MaskedPartsCreator
{
    [Setup] private List<MultipleMaskData> multipleMaskList = []; // in the order in which they come up
    [Setup] private Color hexHightLightColor = Color.White;

    private bool isImageSelected;

    /// <summary>The window of a part comes up.</summary>
    public static event Action<string>? OnMultiplePhotosTriggeredEvent;

    /// <summary>All windows have had their turn.</summary>
    public static event Action<bool>? OnMasksFinishedEvent;

    [Operation]
    public void SetupMultipleCamera() => Begin(isFromAlbum: false);

    [Operation]
    public void SetupMultipleImagePickerMode() => Begin(isFromAlbum: true);

    /// <summary>On to the next window.</summary>
    [Operation]
    public void SkipTest() => Skip();

    /// <summary>Colours the window, or takes the colour away.</summary>
    [Operation]
    public void ToggleMaskAsSelected()
    {
        isImageSelected = !isImageSelected;
        currentWindow?.Tint = isImageSelected ? hexHightLightColor : Color.White;
    }

    protected override void OnPart(string part)
    {
        isImageSelected = false;
        OnMultiplePhotosTriggeredEvent.Raise(part);
    }

    protected override void OnFinished() => OnMasksFinishedEvent.Raise(true);

    private void Begin(bool isFromAlbum) => Walk(multipleMaskList.Select(static data => (data.id, data.maskerImage)), isFromAlbum);

    /// <summary>A part of the body, and its window.</summary>
    public sealed class MultipleMaskData
    {
        [Setup] public string id { get; private set; } = "";
        [Setup] public Image maskerImage { get; private set; } = null!;
    }
}

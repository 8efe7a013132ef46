using Engine.Drawing;
using Engine.Interface;
using Engine.Objects;
using Game.App;
using Game.Diy.Imaging;

namespace Game.Diy.People;

/// <summary>
/// The screen on which a person is cut out of a photo, and shown as the character will look.
/// The photo isn't cropped, since all masks have its format.
/// </summary>
public sealed class V3BMasker : ObjectSpriteMasker
{
    [Setup] private Image? maskImage; // the outline for the person
    [Setup] private ToggleGroup? presetToggles;

    /// <summary>Moves the person into the outline, and removes what the character won't show.</summary>
    internal Action<PixelBuffer>? FitIntoOutline { get; set; }

    public override void OnCameraEnabled(bool showCameraWarning)
    {
        base.OnCameraEnabled(showCameraWarning);
        presetToggles?.Object.Show(true);
    }

    public override void OnCameraDisabled()
    {
        base.OnCameraDisabled();
        presetToggles?.Object.Show(false);
    }

    public override void OnPictureTaken(Picture texture2D, bool isPickedImage, Action? OnRePickImage)
    {
        base.OnPictureTaken(texture2D, isPickedImage, OnRePickImage);
        maskImage?.Object.Show(false);
        presetToggles?.Object.Show(false);
    }

    public override void OnRetakePhoto()
    {
        var hadPhoto = HasPhoto;
        base.OnRetakePhoto();
        if (hadPhoto) maskImage?.Object.Show(true);
    }

    protected override void OnConfirm()
    {
        base.OnConfirm();
        SetSlidersActive(false);
        if (showAcceptOverlay) return;
        OnAccept();
        bgImage?.Object.Show(true);
    }

    protected override void ContinueProcessing()
    {
        Brighten();
        FitIntoOutline?.Invoke(WorkingCopy!);
        ShowWorkingCopy();
    }
}

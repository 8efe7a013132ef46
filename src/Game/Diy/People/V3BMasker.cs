using Engine.Drawing;
using Engine.Interface;
using Engine.Objects;
using Game.App;
using Game.Diy.Imaging;

namespace Game.Diy.People;

/// <summary>The screen on which somebody is cut out of a photo of her whole body. It keeps its frame, in which the outline and all masks are drawn, and shows her as she will be; the finder has the sizes to choose from.</summary>
public sealed class V3BMasker : ObjectSpriteMasker
{
    [Setup] private Image? maskImage; // the outline in which she stands
    [Setup] private ToggleGroup? presetToggles;

    /// <summary>Lays her into her outline, and takes away what she won't have.</summary>
    internal Action<PixelSheet>? Fit { get; set; }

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
        var isItsPhoto = HasPhoto;
        base.OnRetakePhoto();
        if (isItsPhoto) maskImage?.Object.Show(true);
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
        Fit?.Invoke(WorkingCopy!);
        ShowWorkingCopy();
    }
}

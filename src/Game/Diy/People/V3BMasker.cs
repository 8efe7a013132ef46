using Engine.Drawing;
using Engine.Interface;
using Engine.Objects;
using Game.Diy.Imaging;

namespace Game.Diy.People;

/// <summary>The same for a photo of a whole person. It keeps its frame, in which the outline and all masks are drawn; the finder shows the sizes to choose from.</summary>
public sealed class V3BMasker : ObjectSpriteMasker
{
    [Setup] private Image? maskImage; // the outline in which she stands
    [Setup] private ToggleGroup? presetToggles;

    public override void OnCameraEnabled(bool showCameraWarning)
    {
        base.OnCameraEnabled(showCameraWarning);
        Show(presetToggles, true);
    }

    public override void OnCameraDisabled()
    {
        base.OnCameraDisabled();
        Show(presetToggles, false);
    }

    public override void OnPictureTaken(Picture texture2D, bool isPickedImage, Action? OnRePickImage)
    {
        base.OnPictureTaken(texture2D, isPickedImage, OnRePickImage);
        Show(maskImage, false);
        Show(presetToggles, false);
    }

    public override void OnRetakePhoto()
    {
        var isItsPhoto = HasPhoto;
        base.OnRetakePhoto();
        if (isItsPhoto) Show(maskImage, true);
    }

    protected override void OnConfirm()
    {
        base.OnConfirm();
        SetSlidersActive(false);
        if (showAcceptOverlay) return;
        OnAccept();
        Show(bgImage, true);
    }

    protected override void ContinueProcessing()
    {
        Brighten();
        ShowWorkingCopy();
    }

    private static void Show(Component? part, bool isShown) => part.Alive()?.Object.Active = isShown;
}

using Engine.Objects;
using Game.Diy.People;

namespace Game.Diy.Imaging;

/// <summary>Shows the mask for one kind of item over a picture from the album.</summary>
public sealed class ImagePicker : Component
{
    [Setup] private MaskHandler imagePickerOverlay = null!;
    [Setup] private MaskHandler.Masks mask;

    public void PickImage()
    {
        imagePickerOverlay.Initialize();
        imagePickerOverlay.SetMask(mask);
    }

    public void HideMask() => imagePickerOverlay.Alive()?.Initialize();
}

using Engine.Drawing;
using Engine.Objects;

namespace Game.Diy.Imaging;

/// <summary>Opens the camera for one kind of item, and shows its outline in the viewfinder.</summary>
public sealed class CameraOverlayForObjectOutline : Component
{
    [Setup] private Picture? objectOutlineSprite;
    [Setup] private ObjectCreator? objectCreator;

    [Operation]
    public void OnCameraEnabled()
    {
        if (objectCreator.Alive() is not { } creator) return;
        creator.SetOutlineSprite(objectOutlineSprite);
        creator.OnCameraEnabled();
    }
}

using Engine.Drawing;
using Engine.Objects;

namespace Game.Diy.Imaging;

/// <summary>A button that opens the camera for one kind of thing, whose outline then lies on the finder.</summary>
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

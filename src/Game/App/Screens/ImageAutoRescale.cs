using Engine.Drawing;
using Engine.Interface;
using Engine.Objects;

namespace Game.App.Screens;

/// <summary>Fits whatever picture comes into the frame that an image was given.</summary>
public sealed class ImageAutoRescale : Component
{
    /// <summary>As large as the frame allows, and undistorted.</summary>
    [Operation]
    public void Rescale()
    {
        if (Enabled && Get<Image>() is { } image) image.KeepsShape = true;
    }

    public void UpdateSprite(Picture? sprite)
    {
        Get<Image>()?.Picture = sprite;
        Rescale();
    }
}

using Engine.Drawing;
using Engine.Interface;
using Engine.Objects;

namespace Game.App.Screens;

/// <summary>Fits pictures of any shape into an image's frame.</summary>
public sealed class ImageAutoRescale : Component
{
    /// <summary>Makes the picture as large as the frame allows without distorting it.</summary>
    [Operation]
    public void Rescale()
    {
        if (Enabled && Get<Image>() is { } image) image.KeepsAspectRatio = true;
    }

    public void UpdateSprite(Picture? sprite)
    {
        Get<Image>()?.Picture = sprite;
        Rescale();
    }
}

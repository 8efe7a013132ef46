using Engine.Drawing;
using Engine.Interface;
using Engine.Objects;

namespace Game.Diy.ToyCamera;

/// <summary>Shows the photo of a print full screen.</summary>
public sealed class PolaroidFullScreenController : Component
{
    [Setup] private Image targetSpriteRenderer = null!;
    [Setup] private Image? keptPhoto; // can be saved to the player's album

    public void Setup(Picture photo)
    {
        targetSpriteRenderer.Picture = photo;
        keptPhoto?.Picture = photo;
    }
}

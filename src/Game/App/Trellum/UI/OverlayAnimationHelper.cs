/*
 * Dismisses the overlay that FindAbove returns at the time of the call, and switches the button
 * image between two arrow pictures. Without an overlay or a living image, the call does nothing.
 */
using Engine.Drawing;
using Engine.Interface;
using Engine.Objects;

namespace Trellum.UI;

/// <summary>Operations for an overlay's animation clips.</summary>
public sealed class OverlayAnimationHelper : Component
{
    [Setup] private Picture? slideInSprite;
    [Setup] private Picture? slideOutSprite;
    [Setup] private Image? slideButtonImage;

    [Operation]
    public void DismissOverlay() => FindAbove<Overlay>()?.Dismiss();

    [Operation]
    public void FlipArrowRight() => Show(slideInSprite);

    [Operation]
    public void FlipArrowLeft() => Show(slideOutSprite);

    private void Show(Picture? arrow) => slideButtonImage.Alive()?.Picture = arrow;
}

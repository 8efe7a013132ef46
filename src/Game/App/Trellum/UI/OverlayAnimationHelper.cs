using Engine.Objects;

namespace Trellum.UI;

/// <summary>What the clips of an overlay can call.</summary>
public sealed class OverlayAnimationHelper : Component
{
    [Operation]
    public void DismissOverlay() => FindAbove<Overlay>()?.Dismiss();
}

/*
 * Each time the component is enabled, picks one of two animator controllers by the class of the
 * screen's aspect ratio and makes it the animator's only one.
 */
using Engine.Animation;
using Engine.Objects;

namespace Game.App.Screens;

/// <summary>Uses a different animator controller on tablets.</summary>
public sealed class AspectRatioAnimatorFix : Component
{
    [Setup] private Controller? ipadController;
    [Setup] private Controller? baseController;

    protected override void OnEnabled() => UpdateAnimatorController();

    private void UpdateAnimatorController()
    {
        // If either controller or the animator is missing, the animator keeps what it has.
        if (ipadController is null || baseController is null || Get<Animator>() is not { } animator) return;
        animator.Controllers =
            [AspectRatioHandler.GetCurrentAspectRatio() == AspectRatioHandler.aspectRatios.ipad ? ipadController : baseController];
    }
}

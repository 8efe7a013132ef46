using Engine.Objects;

namespace Game.Kitchen.FullScreen;

/// <summary>A view that fills the screen for a while, such as a recipe, a photo, or the view through a telescope.</summary>
public sealed class FullScreenInteraction : Component
{
    [Setup] private InteractionList onShow = new();
    [Setup] private InteractionList onDismiss = new();
    [Setup] private bool shouldHideGameCanvas = true;
    [Setup] private bool shouldSkipDismissButton;

    /// <summary>Whether the place's buttons are hidden.</summary>
    public bool ShouldHideGameCanvas => shouldHideGameCanvas;

    /// <summary>Whether the view has its own button to close it.</summary>
    public bool ShouldSkipDismissButton => shouldSkipDismissButton;

    /// <summary>Closes the view, if it is shown.</summary>
    [Operation]
    public void Dismiss() => FullScreenInteractionCoordinator.Dismiss(this);

    // Otherwise, the place wouldn't respond to drags any more if the view is disabled while it is shown.
    protected override void OnDisabled() => Dismiss();

    internal void RunInteractions(bool isShown) => (isShown ? onShow : onDismiss).InvokeAll();
}

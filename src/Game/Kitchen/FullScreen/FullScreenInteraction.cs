using Engine.Objects;

namespace Game.Kitchen.FullScreen;

/// <summary>A view that takes the whole screen for a while: through the telescope, a recipe, a photo.</summary>
public sealed class FullScreenInteraction : Component
{
    [Setup] private InteractionList onShow = new();
    [Setup] private InteractionList onDismiss = new();
    [Setup] private bool shouldHideGameCanvas = true;
    [Setup] private bool shouldSkipDismissButton;

    /// <summary>The place's own buttons make room for it.</summary>
    public bool ShouldHideGameCanvas => shouldHideGameCanvas;

    /// <summary>It has a way out of its own.</summary>
    public bool ShouldSkipDismissButton => shouldSkipDismissButton;

    /// <summary>Ends it, if it is what is shown.</summary>
    [Operation]
    public void Dismiss() => FullScreenInteractionCoordinator.Dismiss(this);

    // Whoever waits for its end would wait for ever.
    protected override void OnDisabled() => Dismiss();

    internal void React(bool isShown) => (isShown ? onShow : onDismiss).InvokeAll();
}

using Engine.Input;
using Engine.Objects;
using Game.App.Navigation;

namespace Game.App.Screens;

/// <summary>Handles the back key: closes an open overlay or dialog, or else runs the scene's own interactions.</summary>
public sealed class BackButtonDelegate : Component
{
    [Setup] private Action action;
    [Setup] private InteractionList customEvent = new();

    /// <summary>The reaction if nothing is open. <see cref="Quit"/> has no effect.</summary>
    public enum Action { Quit, CustomEvent }

    protected override void OnFrame()
    {
        // While scenes change, there is nothing to go back to.
        if (!Keys.WentDown(Key.Escape) || LoadingScreen.IsAnyShown) return;
        if (Overlay.IsAnyOverlayEnabled) Overlay.DismissEnabledOverlay();
        else if (IDialog.FindTopmost() is { } dialog) dialog.Close();
        else if (action == Action.CustomEvent) customEvent.InvokeAll();
    }
}

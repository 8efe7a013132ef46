using Engine.Input;
using Engine.Objects;
using Game.App.Navigation;

namespace Game.App.Screens;

/// <summary>What the back key does: it closes what lies open, and otherwise whatever the screen wants.</summary>
public sealed class BackButtonDelegate : Component
{
    [Setup] private Action action;
    [Setup] private InteractionList customEvent = new();

    public enum Action { Quit, CustomEvent }

    protected override void OnFrame()
    {
        // Behind the curtain there is nothing to go back from.
        if (!Keys.WentDown(Key.Escape) || LoadingScreen.IsAnyShown) return;
        if (Overlay.IsAnyOverlayEnabled) Overlay.DismissEnabledOverlay();
        else if (IDialog.FindTopmost() is { } dialog) dialog.Close();
        else if (action == Action.CustomEvent) customEvent.InvokeAll();
    }
}

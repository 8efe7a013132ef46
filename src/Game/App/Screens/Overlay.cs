using Engine.Objects;

namespace Game.App.Screens;

/// <summary>A simple panel that is hidden at first. The back key closes the one that was opened last.</summary>
public sealed class Overlay : Component
{
    private static Overlay? openOverlay;

    [Setup] private InteractionList onShowInteractions = new();
    [Setup] private InteractionList onDismissInteractions = new();

    private bool isShowing;

    public static bool IsAnyOverlayEnabled => openOverlay.Alive() is not null;

    public static void DismissEnabledOverlay() => openOverlay.Alive()?.Dismiss();

    protected override void OnCreated()
    {
        // If Show activates the object for the first time, this runs within Show and must not hide it again.
        if (!isShowing) Dismiss();
    }

    [Operation]
    public void Show()
    {
        isShowing = true;
        Object.Active = true;
        isShowing = false;
        onShowInteractions.InvokeAll();
        openOverlay = this;
    }

    [Operation]
    public void Dismiss()
    {
        onDismissInteractions.InvokeAll();
        Object.Active = false;
        openOverlay = null;
    }
}

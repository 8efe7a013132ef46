using Engine.Objects;

namespace Game.App.Screens;

/// <summary>A light panel that hides itself at first. One of them counts as open, and the back key closes it.</summary>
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
        // One that was never awake wakes because it is shown: it must not hide again at once.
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

using Engine.Animation;
using Engine.Drawing;
using Engine.Objects;
using Game.App.Screens;

namespace Trellum.UI;

/// <summary>A panel over the world or a menu that can be shown and dismissed.</summary>
public class Overlay : Component, IDialog
{
    private static int timesShown;

    [Setup] private SceneObject? root;
    [Setup] private InteractionList onShow = new();
    [Setup] private InteractionList onDismiss = new();
    [Setup] private Animator? animator;
    [Setup] private string showTrigger = "Show";

    public event Action? OnDismissedEvent;

    /// <summary>Whether the overlay was shown and not dismissed since.</summary>
    public bool IsOverlayActive { get; private set; }

    /// <summary>The number of overlays shown up to this one. The overlay with the highest number is in front.</summary>
    internal int ShowOrder { get; private set; }

    Overlay? IDialog.Panel => this;

    /// <summary>The object that is shown and hidden.</summary>
    protected SceneObject? Root => root.Alive();

    protected override void OnCreated() => animator ??= Get<Animator>();

    [Operation]
    public virtual void Show() => Appear(onShow);

    /// <summary>Shows the overlay without running its interactions.</summary>
    [Operation]
    public virtual void ShowwithoutInvoke() => Appear(null);

    [Operation]
    public virtual void Dismiss()
    {
        Root?.Active = false;
        OnDismissedEvent.Raise();
        onDismiss.InvokeAll();
        IsOverlayActive = false;
    }

    /// <summary>Replaces the object that this overlay shows, and hides the previous one.</summary>
    public void SetRoot(SceneObject panel)
    {
        Root?.Active = false;
        root = panel;
    }

    private void Appear(InteractionList? interactions)
    {
        Root?.Active = true;
        Renderer.WaitForScreen();
        animator.Alive()?.SetTrigger(showTrigger);
        ShowOrder = ++timesShown;
        interactions?.InvokeAll();
        IsOverlayActive = true;
    }
}

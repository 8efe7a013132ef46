using Engine.Animation;
using Engine.Objects;
using Game.App.Screens;

namespace Trellum.UI;

/// <summary>A panel over the world or a menu, shown and dismissed on its own.</summary>
public class Overlay : Component, IDialog
{
    private static int timesShown;

    [Setup] private SceneObject? root;
    [Setup] private InteractionList onShow = new();
    [Setup] private InteractionList onDismiss = new();
    [Setup] private Animator? animator;
    [Setup] private string showTrigger = "Show";

    public event Action? OnDismissedEvent;

    /// <summary>Shown, and not dismissed since.</summary>
    public bool IsOverlayActive { get; private set; }

    /// <summary>How often any overlay was shown before this one was: the last lies on top.</summary>
    internal int TimesShownBefore { get; private set; }

    Overlay? IDialog.Panel => this;

    /// <summary>What is switched on and off.</summary>
    protected SceneObject? Root => root.Alive();

    protected override void OnCreated() => animator ??= Get<Animator>();

    [Operation]
    public virtual void Show() => Appear(onShow);

    /// <summary>Shows it without the calls that content has wired to that.</summary>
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

    /// <summary>Hides the present panel; from now on another one is shown.</summary>
    public void SetRoot(SceneObject panel)
    {
        Root?.Active = false;
        root = panel;
    }

    private void Appear(InteractionList? calls)
    {
        Root?.Active = true;
        animator.Alive()?.SetTrigger(showTrigger);
        TimesShownBefore = ++timesShown;
        calls?.InvokeAll();
        IsOverlayActive = true;
    }
}

using System.Numerics;
using Engine.Content;
using Engine.Interface;
using Engine.Objects;
using Game.App.Screens;

namespace Game.Map.GrownUps;

/// <summary>An area of the menu where a child may choose, and only a grown-up can open what was chosen.</summary>
[NotForPacks]
public abstract class GrownUpArea : Component
{
    [Setup] private ScrollView? scrollRect;

    private Trellum.UI.Overlay? overlay;

    /// <summary>The menu's button that leads here.</summary>
    protected abstract Button? Entrance { get; }

    protected abstract AgeVerifier? Gate { get; }

    /// <summary>What a grown-up is to open.</summary>
    protected Hyperlink? currentHyperlink { get; set; }

    protected Trellum.UI.Overlay? Overlay => (overlay ??= Get<Trellum.UI.Overlay>()).Alive();

    protected override void OnStarted()
    {
        Entrance?.OnClick += Show;
        Gate?.OnAgeVerificationSuccessfulEvent += OnAgeVerificationSuccessful;
    }

    protected override void OnDestroyed()
    {
        Entrance?.OnClick -= Show;
        Gate?.OnAgeVerificationSuccessfulEvent -= OnAgeVerificationSuccessful;
    }

    public void OnAgeVerificationSuccessful()
    {
        if (currentHyperlink is null) return;
        currentHyperlink.Open();
        ReportChoice();
    }

    /// <summary>Back to the first row.</summary>
    [Operation]
    public void ResetScroll()
    {
        scrollRect ??= Object.FindBelow<ScrollView>(inactiveToo: true);
        scrollRect?.NormalizedPosition = Vector2.UnitY;
    }

    /// <summary>The menu comes back.</summary>
    [Operation]
    public void EnableLogoCanvas() => SwitchMenu(true);

    /// <summary>Nothing of the menu distracts from the area.</summary>
    [Operation]
    public void DisableLogoCanvas() => SwitchMenu(false);

    protected abstract void Show();

    /// <summary>Tells the makers what was opened.</summary>
    protected abstract void ReportChoice();

    /// <summary>Shows or hides what stands around the area.</summary>
    protected abstract void SwitchMenu(bool on);
}

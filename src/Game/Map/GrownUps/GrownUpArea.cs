using System.Numerics;
using Engine.Content;
using Engine.Interface;
using Engine.Objects;
using Game.App.Screens;

namespace Game.Map.GrownUps;

/// <summary>An area of the menu in which a child can choose a link, but only a grown-up can open it.</summary>
[NotForPacks]
public abstract class GrownUpArea : Component
{
    [Setup] private ScrollView? scrollRect;

    private Trellum.UI.Overlay? overlay;

    /// <summary>The menu's button for this area.</summary>
    protected abstract Button? EntranceButton { get; }

    protected abstract AgeVerifier? AgeVerifier { get; }

    /// <summary>The link to open after the age check.</summary>
    protected Hyperlink? currentHyperlink { get; set; }

    protected Trellum.UI.Overlay? Overlay => (overlay ??= Get<Trellum.UI.Overlay>()).Alive();

    protected override void OnStarted()
    {
        EntranceButton?.OnClick += Show;
        AgeVerifier?.OnAgeVerificationSuccessfulEvent += OnAgeVerificationSuccessful;
    }

    protected override void OnDestroyed()
    {
        EntranceButton?.OnClick -= Show;
        AgeVerifier?.OnAgeVerificationSuccessfulEvent -= OnAgeVerificationSuccessful;
    }

    public void OnAgeVerificationSuccessful()
    {
        if (currentHyperlink is null) return;
        currentHyperlink.Open();
        LogChoice();
    }

    /// <summary>Scrolls back to the first row.</summary>
    [Operation]
    public void ResetScroll()
    {
        scrollRect ??= Object.FindBelow<ScrollView>(inactiveToo: true);
        scrollRect?.NormalizedPosition = Vector2.UnitY;
    }

    /// <summary>Shows the menu again.</summary>
    [Operation]
    public void EnableLogoCanvas() => SetMenuVisible(true);

    /// <summary>Hides the menu while the area is open.</summary>
    [Operation]
    public void DisableLogoCanvas() => SetMenuVisible(false);

    protected abstract void Show();

    /// <summary>Logs which link was opened.</summary>
    protected abstract void LogChoice();

    /// <summary>Shows or hides the parts of the menu around the area.</summary>
    protected abstract void SetMenuVisible(bool isVisible);
}

using System.Numerics;
using Engine.Interface;
using Engine.Objects;
using Game.App.Screens;

namespace Game.App.GrownUps;

/// <summary>An area of the menu where a child may choose, and only a grown-up can open what was chosen.</summary>
public abstract class GrownUpArea : Component, IDialog
{
    [Setup] private ScrollView? scrollRect;

    private Trellum.UI.Overlay? overlay;

    bool IDialog.IsOpen => Overlay is { IsOverlayActive: true };

    protected Trellum.UI.Overlay? Overlay => (overlay ??= Get<Trellum.UI.Overlay>()).Alive();

    /// <summary>Back to the first row.</summary>
    [Operation]
    public void ResetScroll()
    {
        scrollRect ??= Object.FindBelow<ScrollView>(inactiveToo: true);
        if (scrollRect is not null) scrollRect.NormalizedPosition = Vector2.UnitY;
    }

    /// <summary>The menu comes back.</summary>
    [Operation]
    public void EnableLogoCanvas() => SwitchMenu(true);

    /// <summary>Nothing of the menu distracts from the area.</summary>
    [Operation]
    public void DisableLogoCanvas() => SwitchMenu(false);

    void IDialog.Close() => Overlay?.Dismiss();

    /// <summary>Shows or hides what stands around the area.</summary>
    protected abstract void SwitchMenu(bool on);
}

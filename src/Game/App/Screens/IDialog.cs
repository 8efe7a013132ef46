using Engine.Objects;

namespace Game.App.Screens;

/// <summary>
/// Something that wants an answer; the back key closes it before it leads anywhere else. Every overlay is one by itself.
/// A component takes its overlay's place if there is more to do than to dismiss it.
/// </summary>
public interface IDialog
{
    /// <summary>The overlay that it is shown on; usually the one beside it.</summary>
    Trellum.UI.Overlay? Panel => (this as Component)?.Get<Trellum.UI.Overlay>();

    bool IsOpen => Panel is { IsOverlayActive: true, IsActiveAndEnabled: true };

    /// <summary>Nothing else can be touched while it is open, whatever was shown after it.</summary>
    bool LiesOverAll => false;

    /// <summary>As if the player had pressed its cross; one without a cross stays.</summary>
    void Close() => Panel?.Dismiss();

    /// <summary>The open one that lies over all others: the last that was shown, in a scene that was laid over the place if there is one.</summary>
    static IDialog? FindTopmost() =>
        Scenes.All<IDialog>().FindAll(static dialog => dialog.IsOpen)
            .OrderBy(static dialog => (dialog as Component)?.Object.Scene is { } scene && scene != Scenes.Active && scene != Scenes.Kept)
            .ThenBy(static dialog => dialog.LiesOverAll)
            .ThenBy(static dialog => dialog.Panel?.TimesShownBefore ?? 0)
            .ThenBy(static dialog => dialog is not Trellum.UI.Overlay)
            .LastOrDefault();
}

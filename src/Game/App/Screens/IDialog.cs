using Engine.Objects;

namespace Game.App.Screens;

/// <summary>
/// A dialog that the back key closes. Every overlay is a dialog.
/// A component beside it may implement this as well, if closing takes more than dismissing the overlay.
/// </summary>
public interface IDialog
{
    /// <summary>The overlay that shows the dialog; by default the one on the same object.</summary>
    Trellum.UI.Overlay? Panel => (this as Component)?.Get<Trellum.UI.Overlay>();

    bool IsOpen => Panel is { IsOverlayActive: true, IsActiveAndEnabled: true };

    /// <summary>Whether the dialog stays in front of others that are shown later.</summary>
    bool IsAlwaysOnTop => false;

    /// <summary>Closes the dialog as its close button would do. Dialogs without such a button may stay open.</summary>
    void Close() => Panel?.Dismiss();

    /// <summary>
    /// Returns the open dialog in front of all others, or null. Dialogs of scenes that were added to the current one come first.
    /// </summary>
    static IDialog? FindTopmost() =>
        Scenes.All<IDialog>().FindAll(static dialog => dialog.IsOpen)
            .OrderBy(static dialog => (dialog as Component)?.Object.Scene is { } scene && scene != Scenes.Active && scene != Scenes.Kept)
            .ThenBy(static dialog => dialog.IsAlwaysOnTop)
            .ThenBy(static dialog => dialog.Panel?.ShowOrder ?? 0)
            .ThenBy(static dialog => dialog is not Trellum.UI.Overlay)
            .LastOrDefault();
}

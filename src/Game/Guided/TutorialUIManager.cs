/*
 * Switches the interface between its tutorial state and its normal one. InitializeTutorial hides
 * or disables the listed parts and hooks up the close buttons; HideTutorial reverses what
 * ShowInterface covers, and UnlockTappables has to be called as well for the tappables. A close
 * button or IDialog.Close leads to ForceCloseTutorials, which cancels through the TutorialManager,
 * informs listeners and then does both. The isShown flag carries the state from these calls to the
 * dialog's properties.
 */
using Engine.Interface;
using Engine.Objects;
using Game.App;
using Game.App.Screens;
using Game.App.Touch;

namespace Game.Guided;

/// <summary>Hides other parts of the interface during tutorials. The close button and the back key cancel the tutorial.</summary>
public sealed class TutorialUIManager : Component, IDialog
{
    [Setup] private List<SceneObject> gameObjectsToHide = [];
    [Setup] private Canvas? tutorialCanvas;
    [Setup] private List<Button> buttonsToDisable = [];
    [Setup] private List<Trellum.UI.Overlay> overlaysToHide = [];
    [Setup] private List<Tappable> tappableGameObjects = [];
    [Setup] private List<Toggle> togglesToDisable = [];
    [Setup] private SceneObject? buttonToDisable;
    [Setup] private TutorialManager? tutorialManager;
    [Setup] private List<Button> closeButtons = [];
    [Setup] private SceneObject? tutorialGuideline;
    [Setup] private SceneObject? V3BGuideLine;
    [Setup] private SceneObject? presetButtons;
    [Setup] private List<SceneObject> createMenuHighlightGameObjects = [];
    [Setup] private List<SceneObject> createMenuButtonsToReset = [];

    private bool isShown;

    /// <summary>Raised when the player cancels the tutorial.</summary>
    public event Action? OnForceClosedEvent;

    /// <summary>
    /// A tutorial that runs without InitializeTutorial counts as open too, so that Close can cancel
    /// it.
    /// </summary>
    bool IDialog.IsOpen => IsActiveAndEnabled && (isShown || tutorialManager is { IsTutorialRunning: true });

    bool IDialog.IsAlwaysOnTop => isShown;

    protected override void OnCreated() => tutorialCanvas?.Enabled = false;

    void IDialog.Close() => ForceCloseTutorials();

    /// <summary>Prepares the interface for a tutorial. May be called repeatedly during the same one.</summary>
    [Operation]
    public void InitializeTutorial()
    {
        isShown = true;
        foreach (var button in WithoutDestroyed(closeButtons))
        {
            // Removing the handler first keeps a single subscription per button when this runs
            // again; otherwise one click would cancel and raise the event several times.
            button.OnClick -= ForceCloseTutorials;
            button.OnClick += ForceCloseTutorials;
        }
        buttonToDisable.Show(false);
        foreach (var overlay in WithoutDestroyed(overlaysToHide)) overlay.Dismiss();
        ShowInterface(false);
        foreach (var tappable in WithoutDestroyed(tappableGameObjects)) tappable.Disable();
        Foreground.Clear();
    }

    /// <summary>Shows the game's interface again. <see cref="UnlockTappables"/> has to be called separately.</summary>
    [Operation]
    public void HideTutorial()
    {
        isShown = false;
        ShowInterface(true);
    }

    [Operation]
    public void UnlockTappables()
    {
        foreach (var tappable in WithoutDestroyed(tappableGameObjects)) tappable.Enable();
    }

    /// <summary>Cancels the tutorial and restores the interface.</summary>
    [Operation]
    public void ForceCloseTutorials()
    {
        // CancelTutorial clears the running tutorial and HideTutorial clears isShown, which ends
        // both conditions of IsOpen. Listeners of the event run in between, before the interface
        // is restored.
        tutorialManager.Alive()?.CancelTutorial();
        OnForceClosedEvent.Raise();
        ResetCreateMenuButtons();
        UnlockTappables();
        HideTutorial();
        foreach (var highlight in createMenuHighlightGameObjects) highlight.Show(false);
        foreach (var button in WithoutDestroyed(closeButtons)) button.OnClick -= ForceCloseTutorials;
        tutorialGuideline.Show(false);
        V3BGuideLine.Show(false);
        presetButtons.Show(false);
    }

    [Operation]
    public void ResetCreateMenuButtons()
    {
        foreach (var button in WithoutDestroyed(createMenuButtonsToReset)) button.EndHint();
    }

    private void ShowInterface(bool isVisible)
    {
        // The canvas is the inverse of the rest: if isVisible is false, it is enabled while the
        // listed parts disappear. Buttons only stop reacting, whereas toggles are hidden with
        // their objects.
        tutorialCanvas.Alive()?.Enabled = !isVisible;
        foreach (var part in gameObjectsToHide) part.Show(isVisible);
        foreach (var button in WithoutDestroyed(buttonsToDisable)) button.Interactable = isVisible;
        foreach (var toggle in WithoutDestroyed(togglesToDisable)) toggle.Object.Active = isVisible;
    }

    /// <summary>
    /// The filter is evaluated during the caller's loop, so a part that an earlier step of the loop
    /// destroyed is skipped too.
    /// </summary>
    private static IEnumerable<T> WithoutDestroyed<T>(List<T> parts) where T : class, IDestroyable =>
        parts.Where(static part => !part.IsDestroyed);
}

/*
 * Guides the player by hints on buttons, where each click ends one hint and may start the next.
 * There are two ways in: StartBirthdayFlow records the first part and highlights the home button,
 * while OnStarted resumes at the create button if that part is done and a later one is not. A
 * click on the create button leads to the birthday and picnic buttons, whose clicks record the
 * second and third parts. Progress is kept by TutorialSerializer, which is how the sequence
 * carries on after a change of scene.
 */
using Engine.Interface;
using Engine.Objects;
using Game.App;
using Game.App.Storing;
using Game.Guided;
using Game.Map;
using Game.PlaceTutorials.Progress;
using Trellum.UI;

namespace Game.PlaceTutorials;

/// <summary>Highlights the buttons that lead from the birthday card to the map, and there to the player's own party and picnic.</summary>
public sealed class BirthdayCardIntroduction : Component
{
    private const string CreateSection = "Create";

    [Setup] private List<SceneObject> buttonsToHide = [];
    [Setup] private List<Button> buttonsToDisable = [];
    [Setup] private SceneObject? homeButton;
    [Setup] private bool shouldCheckForBirthdayFlow;
    [Setup] private SceneObject? CreateButton;
    [Setup] private TabOverlay? tabOverlay;
    [Setup] private bool shouldDisableButtons = true;

    /// <summary>
    /// Both are found only when the menu opens, and are kept because the click handlers take no
    /// arguments.
    /// </summary>
    private SceneObject? birthdayButton;
    private SceneObject? picnicButton;

    /// <summary>
    /// Needs part one finished and the picnic scene unfinished. With part two done and part three
    /// open, for example, the create button is still highlighted; with both done, nothing happens.
    /// </summary>
    protected override void OnStarted()
    {
        if (!shouldCheckForBirthdayFlow || HasFinished(TutorialManager.Tutorials.PicnicScene)
            || !HasFinished(TutorialManager.Tutorials.BirthdayPartOne))
            return;
        if (!HasFinished(TutorialManager.Tutorials.BirthdayPartTwo) || !HasFinished(TutorialManager.Tutorials.BirthdayPartThree))
            HighlightCreateButton();
    }

    /// <summary>Starts the sequence after the birthday card was read.</summary>
    public void StartBirthdayFlow()
    {
        // Must be recorded, as OnStarted highlights nothing without part one.
        TutorialSerializer.SaveTutorialCompleted(TutorialManager.Tutorials.BirthdayPartOne);
        InitializeHomeButtonHighlight();
    }

    [Operation]
    public void InitializeHomeButtonHighlight() => StartRoutine(HighlightHomeButton());

    [Operation]
    public void OnBirthdayCardOpened() => TutorialSerializer.SaveTutorialCompleted(TutorialManager.Tutorials.BirthdayCardOpened);

    private static bool HasFinished(TutorialManager.Tutorials tutorial) => TutorialSerializer.HasFinishedTutorial(tutorial);

    private IEnumerator<Wait> HighlightHomeButton()
    {
        yield return Wait.Frame;
        // The button may have been destroyed during the frame of waiting.
        if (homeButton.Alive() is not { } home) yield break;
        home.StartHint();
        home.Get<PreviousSceneContextSetter>()?.SetTemporaryContext(PreviousSceneType.PreviousSceneTypes.None);
        SubscribeToClicks(home, DisableHighlights);
    }

    private void DisableHighlights()
    {
        StopHint(homeButton, DisableHighlights);
        foreach (var button in buttonsToHide) button.Show(true);
    }

    private void HighlightCreateButton()
    {
        // The order matters: if the create button is in the list too, it has to be enabled after
        // the others are disabled, or the player couldn't go on.
        if (shouldDisableButtons) SetButtonsEnabled(false);
        CreateButton!.FindBelow<Button>()!.Interactable = true;
        CreateButton.StartHint();
        SubscribeToClicks(CreateButton, AddHighlightToButtons);
    }

    /// <summary>Called when the menu has been opened, since its pages don't exist before.</summary>
    private void AddHighlightToButtons()
    {
        StopHint(CreateButton, AddHighlightToButtons);
        if (tabOverlay?.GetSection(CreateSection)?.Get<DIYScenesMenuTutorialManager>() is not { } menu) return;
        birthdayButton = menu.BirthdayButton;
        picnicButton = menu.PicnicButton;
        if (!HasFinished(TutorialManager.Tutorials.BirthdayPartTwo)) Highlight(birthdayButton, DisableTutorial);
        Highlight(picnicButton, DisablePicnic);
    }

    /// <summary>
    /// Passes itself as the listener, so that StopHint can remove it. Delegates of the same method
    /// and object are equal, so the one created here matches the one that was subscribed.
    /// </summary>
    private void DisableTutorial() => Finish(TutorialManager.Tutorials.BirthdayPartTwo, birthdayButton, DisableTutorial);

    private void DisablePicnic() => Finish(TutorialManager.Tutorials.BirthdayPartThree, picnicButton, DisablePicnic);

    /// <summary>
    /// Either part unlocks all the disabled buttons, while the hint on the other button stays until
    /// that one is clicked.
    /// </summary>
    private void Finish(TutorialManager.Tutorials part, SceneObject? button, Action listener)
    {
        TutorialSerializer.SaveTutorialCompleted(part);
        StopHint(button, listener);
        SetButtonsEnabled(true);
    }

    private static void Highlight(SceneObject button, Action listener)
    {
        button.StartHint();
        // Enabled one by one, since the buttons in the list stay disabled until a part is
        // finished.
        button.FindBelow<Button>()!.Interactable = true;
        SubscribeToClicks(button, listener);
    }

    private static void SubscribeToClicks(SceneObject button, Action listener)
    {
        if (button.FindBelow<Button>() is not { } clickable) return;
        // Removed before it is added, so that highlighting a button twice doesn't run the listener
        // twice per click.
        clickable.OnClick -= listener;
        clickable.OnClick += listener;
    }

    private static void StopHint(SceneObject? button, Action listener)
    {
        // A button that is null or already destroyed has no hint left to end.
        if (button.Alive() is not { } target) return;
        target.EndHint();
        target.FindBelow<Button>()?.OnClick -= listener;
    }

    private void SetButtonsEnabled(bool on)
    {
        foreach (var button in buttonsToDisable) button.Interactable = on;
    }
}

using Analytics;
using Engine.Interface;
using Engine.Objects;
using Game.App;
using Game.App.Storing;
using Game.Guided;
using Game.Guided.Talking;
using Game.Kitchen.Collections;
using Game.Picker;

namespace Game.PlaceTutorials;

/// <summary>
/// Introduces a button, which is highlighted while the guides speak about it, and then lets the player try it step by step.
/// With <see cref="useOptionalContinueButton"/>, the guides speak until the player presses the highlighted button.
/// </summary>
public sealed partial class TutorialIntroduction : StepByStepTutorial
{
    [Setup] private Dialogue? introductionDialogues; // if null, a picture explains everything
    [Setup] private Button? buttonToHighlight;
    [Setup] private bool useOptionalContinueButton;
    [Setup] private bool skipIntroductionDialogues;
    [Setup] private CollectionItemAsset? itemToUnlock;
    [Setup] private CustomAnalyticsEvent? customAnalyticsEvent;
    [Setup] private SceneObject? outlineButton;
    [Setup] private SceneObject? canvasToDisable;
    [Setup] private Button? continueButton;
    [Setup] private SceneObject? background; // behind the continue button
    [Setup] private SceneObject? dragAnimationGameObject; // a hand that shows what to do
    [Setup] private List<Button> extraButtonsToDisable = []; // hidden while the button is highlighted

    [Setup] private ObjectPickerDelegate? objectPickerDelegate;
    [Setup] private string sectionName = ""; // the page of the catalogue
    [Setup] private string name = ""; // the category on that page

    protected override bool ClearsScreen => !hasTakenBuntingAlone;

    protected override bool IsInCatalogue => sectionName.Length > 0;

    protected override void OnCreated()
    {
        if (TutorialSerializer.HasFinishedTutorial(Tutorial))
        {
            outlineButton.Alive()?.Destroy();
            Destroy();
            return;
        }
        LoadBunting();
    }

    protected override void OnDestroyed() => ObjectPicker.onBuntingSpawnedEvent -= ShowPlacementTutorial;

    [Operation]
    public void FinishAndSaveTutorial()
    {
        itemToUnlock?.Unlock();
        TutorialSerializer.SaveTutorialCompleted(Tutorial);
        customAnalyticsEvent?.LogEvent();
        base.OnFinished();
    }

    protected override IEnumerable<Step> Plan()
    {
        if (hasTakenBuntingAlone) return base.Plan().Where(static step => step.nestedTutorial is not null);
        return useOptionalContinueButton
            ? base.Plan().Prepend(new Step { says = introductionDialogues, target = buttonToHighlight?.Object, until = Until.Pressed })
            : base.Plan();
    }

    protected override IEnumerator<Wait> Introduce()
    {
        canvasToDisable.Show(false);
        if (skipIntroductionDialogues || hasTakenBuntingAlone) yield break;
        LookAt(buntingSpots.Find(static spot => !spot.IsDestroyed), null);
        ShowExtraButtons(false);
        dragAnimationGameObject.Show(true);
        Highlight(true);
        if (useOptionalContinueButton) yield break;
        if (introductionDialogues is not null) yield return StartRoutine(Say(introductionDialogues));
        else if (continueButton is not null) yield return StartRoutine(WaitForContinueButton(continueButton));
        DisableHighlight();
    }

    protected override void OnFinished() => FinishAndSaveTutorial();

    protected override void CleanUp()
    {
        DisableHighlight();
        canvasToDisable.Show(true);
        wallpaperButton.Show(true);
        hasTakenBuntingAlone = false;
        base.CleanUp();
        RemoveFilledSpots();
        CheckForCompletion(); // the player may have cancelled it after hanging up both
    }

    /// <summary>Ends the highlight. If the catalogue is open, shows the page of the item and disables everything else.</summary>
    private void DisableButtonHighlight()
    {
        DisableHighlight();
        if (sectionName.Length == 0 || ObjectPicker.ObjectInstance is not { IsOpen: true }
            || ObjectPickerTutorialContextSetter.Instance is not { } catalogue)
            return;
        objectPickerDelegate.Alive()?.ForceOpenObjectPickerSection(sectionName);
        catalogue.SetContext(sectionName);
        catalogue.GetSortingButton(sectionName, name);
    }

    private IEnumerator<Wait> WaitForContinueButton(Button button)
    {
        var isPressed = false;
        background.Show(true);
        button.Object.Active = true;
        button.OnClick += OnPressed;
        try { yield return Wait.Until(() => isPressed); }
        finally { button.OnClick -= OnPressed; }

        void OnPressed() => isPressed = true;
    }

    private void DisableHighlight()
    {
        Highlight(false);
        ShowExtraButtons(true);
        dragAnimationGameObject.Show(false);
        background.Show(false);
        continueButton?.Object.Show(false);
    }

    private void Highlight(bool on)
    {
        if (buttonToHighlight.Alive() is not { } button) return;
        Spotlight.PointAt(on ? button.Object : null, hasDarkPanels: on);
        if (on) button.Object.StartHint();
        else button.Object.EndHint();
    }

    private void ShowExtraButtons(bool on)
    {
        foreach (var button in extraButtonsToDisable) button.Object.Show(on);
    }
}

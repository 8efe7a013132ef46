using Engine.Objects;
using Engine.Storage;
using Game.App;
using Game.App.Navigation;
using Game.App.Screens;
using Game.App.Storing;
using Game.Guided;
using Game.Picker;

namespace Game.PlaceTutorials;

// Bunting is hung up in two places, maybe on different days. Players who take some out by themselves are shown the places, too.
public sealed partial class TutorialIntroduction
{
    [Setup] private PlacementTutorial? placementTutorial;
    [Setup] private SceneObject? wallpaperButton; // hidden while bunting is hung up
    [Setup] private List<SceneObject> buntingSpots = []; // for the first and the second bunting
    [Setup] private bool shouldAddAdditionalHighlights;

    private bool snappedFirstBunting;
    private bool snappedSecondBunting;
    private bool hasTakenBuntingAlone;

    [Operation]
    public void SnappedOnFirstBunting()
    {
        snappedFirstBunting = true;
        Settings.SetFlag(StorageKeys.PLACED_FIRST_BUNTING, true);
        CheckForCompletion();
    }

    [Operation]
    public void SnappedOnSecondBunting()
    {
        snappedSecondBunting = true;
        Settings.SetFlag(StorageKeys.PLACED_SECOND_BUNTING, true);
        CheckForCompletion();
    }

    /// <summary>Completes the tutorial if both places are filled. If it is still running, it completes itself.</summary>
    [Operation]
    public void CheckForCompletion()
    {
        if (!snappedFirstBunting || !snappedSecondBunting || IsRunning) return;
        FinishAndSaveTutorial();
        StartRoutine(GiveReward());
    }

    /// <summary>Activates the catalogue, so that the tutorial can point at it.</summary>
    public void SetHighlightSetup()
    {
        if (shouldAddAdditionalHighlights && ObjectPicker.ObjectInstance is { } catalogue) catalogue.Object.Active = true;
    }

    protected override void Prepare(Step step)
    {
        base.Prepare(step);
        if (step.target is null || step.target != buttonToHighlight?.Object) DisableButtonHighlight();
        if (step.nestedTutorial is null || placementTutorial is null) return;
        wallpaperButton.Show(false);
        placementTutorial.ShowPlacemenetTutorial(Tutorial.ToString());
    }

    private void LoadBunting()
    {
        if (Tutorial != TutorialManager.Tutorials.Bunting) return;
        ObjectPicker.onBuntingSpawnedEvent += ShowPlacementTutorial;
        snappedFirstBunting = Settings.GetFlag(StorageKeys.PLACED_FIRST_BUNTING);
        snappedSecondBunting = Settings.GetFlag(StorageKeys.PLACED_SECOND_BUNTING);
        RemoveFilledSpots();
        CheckForCompletion();
    }

    private void RemoveFilledSpots()
    {
        if (snappedFirstBunting) buntingSpots.ElementAtOrDefault(0)?.Destroy();
        if (snappedSecondBunting) buntingSpots.ElementAtOrDefault(1)?.Destroy();
    }

    /// <summary>Gives the reward when the player can see it. The manager only does that for running tutorials.</summary>
    private IEnumerator<Wait> GiveReward()
    {
        yield return Wait.Frame; // the loading screen may not be shown yet
        yield return Wait.While(static () => LoadingScreen.IsAnyShown || Foreground.IsTaken);
        Manager?.TutorialEnded(Tutorial, CustomEventType.None);
    }

    /// <summary>Explains the placement to a player who has taken out bunting. If the tutorial is running, it does so itself.</summary>
    private void ShowPlacementTutorial()
    {
        if (!IsRunning) StartRoutine(ExplainPlacement());
    }

    private IEnumerator<Wait> ExplainPlacement()
    {
        yield return Wait.Frame; // the bunting isn't being placed yet
        if (Manager is not { IsBusy: false } manager) yield break;
        hasTakenBuntingAlone = true;
        manager.TriggerTutorial(Tutorial.ToString());
    }
}

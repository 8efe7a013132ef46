using Engine.Objects;
using Engine.Storage;
using Game.App;
using Game.App.Storing;
using Game.Guided;
using Game.Picker;

namespace Game.Lessons;

// Bunting is hung up in two places, on the same day or not. Whoever takes some out alone is shown where it belongs, too.
public sealed partial class TutorialIntroduction
{
    [Setup] private PlacementTutorial? placementTutorial;
    [Setup] private SceneObject? wallpaperButton; // rests while something is hung up
    [Setup] private List<SceneObject> buntingSpots = []; // the first, and the second
    [Setup] private bool shouldAddAdditionalHighlights;

    private bool snappedFirstBunting;
    private bool snappedSecondBunting;
    private bool hasTakenOneAlone;

    [Operation]
    public void SnappedOnFirstBunting()
    {
        Settings.SetFlag(StorageKeys.PLACED_FIRST_BUNTING, snappedFirstBunting = true);
        CheckForCompletion();
    }

    [Operation]
    public void SnappedOnSecondBunting()
    {
        Settings.SetFlag(StorageKeys.PLACED_SECOND_BUNTING, snappedSecondBunting = true);
        CheckForCompletion();
    }

    /// <summary>Both hang. A lesson that still runs comes to its own end.</summary>
    [Operation]
    public void CheckForCompletion()
    {
        if (snappedFirstBunting && snappedSecondBunting && !IsRunning) FinishAndSaveTutorial();
    }

    /// <summary>Gets ready what the lesson points at.</summary>
    public void SetHighlightSetup()
    {
        if (shouldAddAdditionalHighlights && ObjectPicker.ObjectInstance is { } catalogue) catalogue.Object.Active = true;
    }

    protected override void Prepare(Step step)
    {
        base.Prepare(step);
        if (step.target is null || step.target != buttonToHighlight?.Object) DisableButtonHighlight();
        if (step.lesson is null || placementTutorial is null) return;
        wallpaperButton.Show(false);
        placementTutorial.ShowPlacemenetTutorial(Tutorial.ToString());
    }

    private void LoadBunting()
    {
        if (Tutorial != TutorialManager.Tutorials.Bunting) return;
        ObjectPicker.onBuntingSpawnedEvent += ShowPlacementTutorial;
        (snappedFirstBunting, snappedSecondBunting) = (Settings.GetFlag(StorageKeys.PLACED_FIRST_BUNTING), Settings.GetFlag(StorageKeys.PLACED_SECOND_BUNTING));
        if (snappedFirstBunting) buntingSpots.ElementAtOrDefault(0)?.Destroy();
        if (snappedSecondBunting) buntingSpots.ElementAtOrDefault(1)?.Destroy();
        CheckForCompletion();
    }

    /// <summary>In the middle of the lesson it comes to that by itself.</summary>
    private void ShowPlacementTutorial()
    {
        if (IsRunning || Manager is not { IsBusy: false } manager) return;
        hasTakenOneAlone = true;
        manager.TriggerTutorial(Tutorial.ToString());
    }
}

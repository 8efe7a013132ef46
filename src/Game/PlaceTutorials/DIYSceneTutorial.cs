using Engine.Objects;
using Game.App.Storing;
using Game.Guided;
using Game.UserScenes;

namespace Game.PlaceTutorials;

/// <summary>Teaches how to decorate a scene with a single item. It is completed when the player has placed the item in any way.</summary>
public sealed class DIYSceneTutorial : DIYTutorial
{
    [Setup] private StaticObjectPlacer sceneEditor = null!;
    [Setup] private string placementMessage = "";
    [Setup] private PlacementTutorial placementTutorial = null!;
    [Setup] private SceneEditTutorial sceneEditTutorial = null!;

    private Trellum.UI.Overlay? panel;

    protected override bool IsInCatalogue => Tutorial is TutorialManager.Tutorials.Table or TutorialManager.Tutorials.Chair;

    public override void Initialize()
    {
        // The viewfinder shows what to photograph.
        if (Tutorial == TutorialManager.Tutorials.Sun) TutorialManager.currentTutorial = Tutorial;
        base.Initialize();
    }

    protected override bool IsWanted(SceneObject newItem) => !IsInCatalogue || base.IsWanted(newItem);

    protected override void SetObjectPickerContext() => DisablePrimaryButtonHighlight();

    protected override void DisableTutorial()
    {
        LeaveCamera();
        if (Tutorial == TutorialManager.Tutorials.Sun) ShowPlaceSunInRoom();
        else DisablePrimaryButtonHighlight();
    }

    protected override void Prepare(Step step)
    {
        base.Prepare(step);
        if (step.nestedTutorial == placementTutorial) placementTutorial.ShowPlacementMessage(placementMessage);
        if (step.nestedTutorial == sceneEditTutorial) placementTutorial.ShowPlacemenetTutorial(Tutorial.ToString());
    }

    protected override void Listen(bool on)
    {
        base.Listen(on);
        panel ??= sceneEditor.Get<Trellum.UI.Overlay>();
        if (panel.Alive() is null) return;
        panel!.OnDismissedEvent -= OnEditorClosed;
        if (on) panel.OnDismissedEvent += OnEditorClosed;
    }

    /// <summary>Continues with placing the item; for the balloon also with the editing functions, unless they are known.</summary>
    private void DisablePrimaryButtonHighlight()
    {
        if (Tutorial == TutorialManager.Tutorials.Balloon && !TutorialSerializer.HasFinishedTutorial(TutorialManager.Tutorials.Placement))
            ShowEditSceneTutorial();
        else ShowPlaceInRoomTutorial();
    }

    private void ShowEditSceneTutorial() => Continue(new Step { nestedTutorial = sceneEditTutorial, then = EndDialogueTutorial });

    private void ShowPlaceInRoomTutorial() => Continue(new Step { nestedTutorial = placementTutorial, then = EndDialogueTutorial });

    /// <summary>Lets the player place the sun, which snaps to a marked spot.</summary>
    private void ShowPlaceSunInRoom()
    {
        MoveAwayFromSpot(LastItem);
        ShowSpotFor(LastItem);
        ShowPlaceInRoomTutorial();
    }

    private void EndDialogueTutorial()
    {
        if (panel is { IsOverlayActive: true }) Continue(new Step { targets = ["Arrange", "Place"], until = Until.Closed, isHint = true });
    }

    private void OnEditorClosed() => TryCompleteStep(Until.Closed);
}

using Engine.Objects;
using Game.App.Storing;
using Game.Guided;
using Game.UserScenes;

namespace Game.Lessons;

/// <summary>Teaches to decorate a scene. What was taken out or painted is placed, and it is learned once the player is done with that, in whatever way.</summary>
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
        if (Tutorial == TutorialManager.Tutorials.Sun) TutorialManager.currentTutorial = Tutorial; // the finder shows what belongs into the picture
        base.Initialize();
    }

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
        if (step.lesson == placementTutorial) placementTutorial.ShowPlacementMessage(placementMessage);
        if (step.lesson == sceneEditTutorial) placementTutorial.ShowPlacemenetTutorial(Tutorial.ToString());
    }

    protected override void Listen(bool on)
    {
        base.Listen(on);
        panel ??= sceneEditor.Get<Trellum.UI.Overlay>();
        if (panel.Alive() is null) return;
        panel!.OnDismissedEvent -= OnEditorClosed;
        if (on) panel.OnDismissedEvent += OnEditorClosed;
    }

    /// <summary>The way to the piece is behind the player, who places it now. Whoever doesn't know yet what else can be done with it is shown that too.</summary>
    private void DisablePrimaryButtonHighlight()
    {
        if (Tutorial == TutorialManager.Tutorials.Balloon && !TutorialSerializer.HasFinishedTutorial(TutorialManager.Tutorials.Placement)) ShowEditSceneTutorial();
        else ShowPlaceInRoomTutorial();
    }

    private void ShowEditSceneTutorial() => Continue(new Step { lesson = sceneEditTutorial, then = EndDialogueTutorial });

    private void ShowPlaceInRoomTutorial() => Continue(new Step { lesson = placementTutorial, then = EndDialogueTutorial });

    /// <summary>A spot shows where the sun would look well, and draws it there.</summary>
    private void ShowPlaceSunInRoom()
    {
        MoveOffSpot(Made);
        MarkSpotFor(Made);
        ShowPlaceInRoomTutorial();
    }

    private void EndDialogueTutorial()
    {
        if (panel is { IsOverlayActive: true }) Continue(new Step { way = ["Arrange", "Place"], until = Until.Closed, isHint = true });
    }

    private void OnEditorClosed() => Hear(Until.Closed);
}

using Engine.Interface;
using Engine.Objects;
using Game.App;
using Game.App.Storing;
using Game.Guided.Spots;
using Game.Guided.Talking;
using Game.Picker;
using Game.UserScenes;

namespace Game.Guided.Lessons;

/// <summary>
/// Shows what can be done with a piece while it is placed, with the real buttons: how it is turned and sized, that there can be one more of it, and how it is put down.
/// Whoever puts it down before has heard enough.
/// </summary>
public sealed partial class SceneEditTutorial : Lesson
{
    private const float Moment = 0.3f; // the last press of the lesson puts it down as well

    [Setup] private StaticObjectPlacer? sceneEditor;
    [Setup] private List<Dialogue> introDialogues = [];
    [Setup] private List<SceneObject> listOfGameObjects = []; // what each of them speaks of
    [Setup] private Dialogue? duplicateDialogue;
    [Setup] private Dialogue? confirmDialogue;
    [Setup] private Button? duplicateButton;
    [Setup] private Button? confirmButton;
    [Setup] private ObjectPickerDelegate? objectPickerDelegate;
    [Setup] private bool isIsolatedFlow; // nobody notes that it was shown

    private Routine? watching;
    private bool openObjectPickerLater;

    /// <summary>What the piece is called, wherever a line has {name}.</summary>
    [Setup] private string name = "";

    protected override bool ClearsScreen => false;

    /// <param name="name">What the piece is called.</param>
    public void Initialize(string name)
    {
        if (name.Length > 0) this.name = name;
        Initialize();
    }

    /// <summary>Afterwards the catalogue opens, as the player wanted.</summary>
    [Operation]
    public void InitializeFromObjectPickerButton()
    {
        openObjectPickerLater = true;
        Initialize();
    }

    /// <summary>The piece is where it belongs: there could be one more.</summary>
    [Operation]
    public void ShowDuplicateTutorial() => Hear(Until.Placed);

    protected override IEnumerable<Step> Plan()
    {
        var isMarked = TutorialSnapPoint.SnapPoints.Count > 0;
        for (var count = 0; count < CountLines(); count++) yield return new Step { says = Named(introDialogues[count]), target = ShowsFingers(count) ? null : listOfGameObjects.ElementAtOrDefault(count) ?? listOfGameObjects.LastOrDefault() };
        foreach (var (button, words) in ((Button?, Dialogue?)[])[(duplicateButton, duplicateDialogue), (confirmButton, confirmDialogue)])
        {
            if (button is null) continue;
            if (isMarked) yield return new Step { until = Until.Placed };
            yield return new Step { says = Named(words), target = button.Object, until = Until.Pressed };
        }
    }

    protected override IEnumerator<Wait> Introduce()
    {
        if (sceneEditor is not null) watching = StartRoutine(EndWithPiece(sceneEditor));
        yield break;
    }

    protected override void OnLearned()
    {
        if (!isIsolatedFlow && !isForDiyObjectEditor) TutorialSerializer.SaveTutorialCompleted(TutorialManager.Tutorials.Placement);
        base.OnLearned();
        Manager?.ShowEditSceneTutorial();
    }

    protected override void Leave()
    {
        StopRoutine(watching);
        TidyMat();
        base.Leave();
        if (!openObjectPickerLater) return;
        openObjectPickerLater = false;
        objectPickerDelegate.Alive()?.OpenObjectPicker();
    }

    private Dialogue? Named(Dialogue? words) => words?.About(name);

    private IEnumerator<Wait> EndWithPiece(StaticObjectPlacer placer)
    {
        yield return Wait.While(() => placer.CurrentObject.Alive() is not null);
        yield return Wait.Seconds(Moment);
        if (Get<TutorialHandler>() is null) Cancel();
        else Manager?.CancelTutorial();
    }
}

using Engine.Drawing;
using Engine.Interface;
using Engine.Objects;
using Game.App;
using Game.App.Storing;
using Game.Guided;
using Game.Guided.Talking;
using Game.Picker;
using Game.UserScenes;
using Game.WorldModel.Made;

namespace Game.Lessons;

/// <summary>
/// Shows what can be done with a piece while it is placed, with the real buttons: how it is turned and sized, that there can be one more of it, and how it is put down.
/// Whoever puts it down before, or takes up something else, has heard enough.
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
    [Setup] private List<SceneObject> spots = []; // where one piece after the other belongs, if not anywhere
    [Setup] private string name = ""; // of the piece, wherever a line has {name}
    [Setup] private ObjectPickerDelegate? objectPickerDelegate;
    [Setup] private bool isIsolatedFlow; // nobody notes that it was shown

    private Routine? watching;
    private DIYObject? piece;
    private int count; // of the lines that were said
    private bool openObjectPickerLater;

    public override SceneObject? Made => piece.Alive()?.Object;

    protected override bool ClearsScreen => false;

    protected override bool IsAboutPiece => Made is not null;

    /// <summary>She stands at the left, and the owl at the right.</summary>
    private bool IsBehindFox => Made is { } thing && Camera.Main is { } camera && thing.Position.X < camera.View.Min.X + RoomForGuide;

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

    protected override IEnumerator<Wait> Introduce()
    {
        piece = null;
        if (sceneEditor is not null) watching = StartRoutine(EndWithPiece(sceneEditor));
        spots.RemoveGone();
        spots.FirstOrDefault().Show(true); // it is spoken of
        count = 0;
        MoveAhead();
        yield break;
    }

    protected override void OnLearned() => ShowEndTutorial();

    protected override void Leave()
    {
        StopRoutine(watching);
        foreach (var spot in spots) spot.Show(false);
        TidyMat();
        base.Leave();
        if (!openObjectPickerLater) return;
        openObjectPickerLater = false;
        objectPickerDelegate.Alive()?.OpenObjectPicker();
    }

    /// <summary>The next line, and what it speaks of. If there are more lines than things, the last thing stays.</summary>
    private void MoveAhead()
    {
        if (count == CountLines())
        {
            EndTutorialFlow();
            return;
        }
        if (isForDiyObjectEditor) ShowOnMat(count);
        var thing = ShowsFingers(count) ? null : listOfGameObjects.ElementAtOrDefault(count) ?? listOfGameObjects.LastOrDefault();
        Continue(new Step { says = introDialogues[count++].About(name, IsBehindFox ? Dialogue.Speaker.GanGan : null), target = thing, then = MoveAhead });
    }

    /// <summary>All is said: now the player tries it.</summary>
    private void EndTutorialFlow()
    {
        if (spots.Count > 0) Continue(new Step { spot = spots[0], until = Until.Placed, then = ShowDuplicateTutorial });
        else ShowDuplicateTutorial();
    }

    /// <summary>There could be one more, unless just one was wanted.</summary>
    private void ShowDuplicateTutorial()
    {
        if (duplicateButton is null || spots.Count == 1) WaitAndShowConfirmTutorial();
        else Continue(new Step { says = Named(duplicateDialogue), target = duplicateButton.Object, until = Until.Pressed, then = ShowConfirmTutorial });
    }

    /// <summary>The second one may have a spot of its own, too.</summary>
    private void ShowConfirmTutorial()
    {
        if (spots.Count > 1) Continue(new Step { spot = spots[1], until = Until.Placed, then = WaitAndShowConfirmTutorial });
        else WaitAndShowConfirmTutorial();
    }

    private void WaitAndShowConfirmTutorial()
    {
        if (confirmButton is not null) Continue(new Step { says = Named(confirmDialogue), target = confirmButton.Object, until = Until.Pressed });
    }

    private void ShowEndTutorial()
    {
        if (!isIsolatedFlow && !isForDiyObjectEditor) TutorialSerializer.SaveTutorialCompleted(TutorialManager.Tutorials.Placement);
        base.OnLearned();
        Manager?.ShowEditSceneTutorial();
    }

    private Dialogue? Named(Dialogue? words) => words?.About(name);

    private IEnumerator<Wait> EndWithPiece(StaticObjectPlacer placer)
    {
        // One more of it is part of the lesson.
        while (placer.CurrentObject.Alive() is { } held && (piece is null || held.IsLike(piece)))
        {
            piece = held;
            yield return Wait.Frame;
        }
        yield return Wait.Seconds(Moment);
        if (Get<TutorialHandler>() is null) Cancel();
        else Manager?.CancelTutorial();
    }
}

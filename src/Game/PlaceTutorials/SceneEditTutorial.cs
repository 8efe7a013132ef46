using Engine.Drawing;
using Engine.Interface;
using Engine.Objects;
using Game.App;
using Game.App.Storing;
using Game.Guided;
using Game.Guided.Talking;
using Game.Picker;
using Game.UserScenes;
using Game.WorldModel.DiyObjects;

namespace Game.PlaceTutorials;

/// <summary>
/// Explains the editing functions on an item that is being placed: rotating, scaling, duplicating and placing it.
/// It ends early if the player places the item, or picks up another one.
/// </summary>
public sealed partial class SceneEditTutorial : StepByStepTutorial
{
    // The last press of the tutorial also places the item. This leaves the tutorial the time to be completed instead of cancelled.
    private const float CancelDelay = 0.3f;

    [Setup] private StaticObjectPlacer? sceneEditor;
    [Setup] private List<Dialogue> introDialogues = [];
    [Setup] private List<SceneObject> listOfGameObjects = []; // the object that each dialogue explains
    [Setup] private Dialogue? duplicateDialogue;
    [Setup] private Dialogue? confirmDialogue;
    [Setup] private Button? duplicateButton;
    [Setup] private Button? confirmButton;
    [Setup] private List<SceneObject> spots = []; // where the items belong, one after the other; empty if anywhere
    [Setup] private string name = ""; // of the item; replaces {name} in the texts
    [Setup] private ObjectPickerDelegate? objectPickerDelegate;
    [Setup] private bool isIsolatedFlow; // isn't saved as completed

    private Routine? watchRoutine;
    private DIYObject? item;
    private int count; // of the lines that were shown
    private bool openObjectPickerLater;

    public override SceneObject? LastItem => item.Alive()?.Object;

    protected override bool ClearsScreen => false;

    protected override bool IsAboutPlacedItem => LastItem is not null;

    /// <summary>Whether the fox, who stands on the left, would hide the item. The owl on the right speaks then.</summary>
    private bool IsHiddenByFox => LastItem?.Position.X < Camera.Main?.View.Min.X + GuideMargin;

    /// <param name="name">The name of the item.</param>
    public void Initialize(string name)
    {
        if (name.Length > 0) this.name = name;
        Initialize();
    }

    /// <summary>Starts the tutorial instead of opening the catalogue, which opens afterwards.</summary>
    [Operation]
    public void InitializeFromObjectPickerButton()
    {
        openObjectPickerLater = true;
        Initialize();
    }

    protected override IEnumerator<Wait> Introduce()
    {
        item = null;
        if (sceneEditor is not null) watchRoutine = StartRoutine(CancelWhenPlaced(sceneEditor));
        spots.RemoveDestroyed();
        spots.FirstOrDefault().Show(true); // the first line explains it
        count = 0;
        MoveAhead();
        yield break;
    }

    protected override void OnFinished() => ShowEndTutorial();

    protected override void CleanUp()
    {
        StopRoutine(watchRoutine);
        foreach (var spot in spots) spot.Show(false);
        CleanUpEditor();
        base.CleanUp();
        if (!openObjectPickerLater) return;
        openObjectPickerLater = false;
        objectPickerDelegate.Alive()?.OpenObjectPicker();
    }

    /// <summary>Shows the next line and highlights its object. The last object is used for all further lines.</summary>
    private void MoveAhead()
    {
        if (count == CountLines())
        {
            EndTutorialFlow();
            return;
        }
        var line = count++;
        if (isForDiyObjectEditor) ShowEditorHints(line);
        Continue(new Step
        {
            says = introDialogues[line].WithName(name, IsHiddenByFox ? Dialogue.Speaker.GanGan : null),
            target = ShowsFingers(line) ? null : listOfGameObjects.ElementAtOrDefault(line) ?? listOfGameObjects.LastOrDefault(),
            then = MoveAhead,
        });
    }

    /// <summary>Lets the player try it, after all lines were shown.</summary>
    private void EndTutorialFlow()
    {
        if (spots.Count > 0) Continue(new Step { spot = spots[0], until = Until.Placed, then = ShowDuplicateTutorial });
        else ShowDuplicateTutorial();
    }

    /// <summary>Explains how to duplicate the item, unless only one is needed.</summary>
    private void ShowDuplicateTutorial()
    {
        if (duplicateButton is null || spots.Count == 1) WaitAndShowConfirmTutorial();
        else
        {
            Continue(new Step
            {
                says = WithItemName(duplicateDialogue), target = duplicateButton.Object, until = Until.Pressed, then = ShowConfirmTutorial
            });
        }
    }

    /// <summary>Waits until the duplicate is on its spot, if it has one.</summary>
    private void ShowConfirmTutorial()
    {
        if (spots.Count > 1) Continue(new Step { spot = spots[1], until = Until.Placed, then = WaitAndShowConfirmTutorial });
        else WaitAndShowConfirmTutorial();
    }

    private void WaitAndShowConfirmTutorial()
    {
        if (confirmButton is not null)
            Continue(new Step { says = WithItemName(confirmDialogue), target = confirmButton.Object, until = Until.Pressed });
    }

    private void ShowEndTutorial()
    {
        if (!isIsolatedFlow && !isForDiyObjectEditor) TutorialSerializer.SaveTutorialCompleted(TutorialManager.Tutorials.Placement);
        base.OnFinished();
        Manager?.ShowEditSceneTutorial();
    }

    private Dialogue? WithItemName(Dialogue? dialogue) => dialogue?.WithName(name);

    private IEnumerator<Wait> CancelWhenPlaced(StaticObjectPlacer placer)
    {
        // Duplicates of the item are part of the tutorial.
        while (placer.CurrentObject.Alive() is { } held && (item is null || held.IsLike(item)))
        {
            item = held;
            yield return Wait.Frame;
        }
        yield return Wait.Seconds(CancelDelay);
        if (Get<TutorialHandler>() is null) Cancel();
        else Manager?.CancelTutorial();
    }
}

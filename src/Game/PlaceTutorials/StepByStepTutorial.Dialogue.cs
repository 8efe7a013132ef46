using Engine.Input;
using Engine.Interface;
using Engine.Objects;
using Game.Guided.Talking;

namespace Game.PlaceTutorials;

// Shows what the guides say. Players who have understood can interrupt them.
public partial class StepByStepTutorial
{
    private Routine? remarkRoutine;
    private Dialogue? lastDialogue;
    private Button? tappedButton; // the button whose tap interrupted the dialogue

    /// <summary>Whether the player lifted the finger in this frame.</summary>
    private static bool WasReleased => Pointer.WentUp && !Pointer.WasCancelled;

    private bool IsTalking => lastDialogue is not null && dialogueManager.IsSaying(lastDialogue);

    protected IEnumerator<Wait> Say(Dialogue dialogue)
    {
        tutorialUIManager.InitializeTutorial();
        lastDialogue = dialogue;
        dialogueManager.Inititialize(dialogue, coversScreen: !IsAboutPlacedItem, hasSpotlight: spotlight.IsDimming);
        yield return Wait.Frame; // the tap that led here may still be ending
        yield return Wait.While(() => IsTalking && !(WasReleased && (IsAboutPlacedItem || FindTappedButton() is not null)));
        // A tap on the highlighted button both interrupts the guides and presses the button.
        tappedButton = FindTappedButton();
        EndDialogue();
    }

    private Button? FindTappedButton() => spotlight.IsHighlighted(Pointer.Position) ? spotlight.Target?.FindAbove<Button>() : null;

    /// <summary>Shows a dialogue until the button that it explains is pressed.</summary>
    private void SayUntilPressed(Dialogue dialogue, SceneObject button)
    {
        tutorialUIManager.InitializeTutorial();
        lastDialogue = dialogue;
        dialogueManager.Inititialize(dialogue, button.Get<Button>(), coversScreen: false);
    }

    /// <summary>Starts the dialogue of a step. Returns null if the player can act meanwhile.</summary>
    private Routine? StartDialogue(Step step)
    {
        if (step.says is not { } dialogue) return null;
        if (step.isHint || (step.until != Until.Said && step.targets.Count > 0))
        {
            remarkRoutine = StartRoutine(SayWithoutBlocking(dialogue, FindNextTarget(step)));
            return step.until == Until.Said ? remarkRoutine : null;
        }
        if (step is not { target: { } button, until: Until.Pressed }) return StartRoutine(Say(dialogue));
        SayUntilPressed(dialogue, button);
        return null;
    }

    /// <summary>Shows a dialogue that blocks nothing and ends with any touch.</summary>
    private IEnumerator<Wait> SayWithoutBlocking(Dialogue dialogue, SceneObject? target)
    {
        lastDialogue = dialogue;
        dialogueManager.Inititialize(dialogue, target?.Get<Button>(), coversScreen: false);
        yield return Wait.Frame; // the tap that led here may still be ending
        yield return Wait.While(() => IsTalking && !WasReleased);
        EndDialogue();
    }

    /// <summary>Ends the dialogue, unless another one has replaced it.</summary>
    private void EndDialogue()
    {
        if (IsTalking) dialogueManager.CancelDialogue();
    }

    private void PressTappedButton()
    {
        var button = tappedButton.Alive();
        tappedButton = null;
        if (button is { Interactable: true }) button.Click();
    }
}

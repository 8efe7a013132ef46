using Engine.Input;
using Engine.Interface;
using Engine.Objects;
using Game.Guided.Talking;

namespace Game.Lessons;

// Shows what the guides say. Players who have understood can interrupt them.
public partial class Lesson
{
    private Routine? remark;
    private Dialogue? spoken; // the last dialogue
    private Button? meant; // the button whose tap interrupted the dialogue

    private bool IsTalking => spoken is not null && dialogueManager.IsSaying(spoken);

    protected IEnumerator<Wait> Say(Dialogue words)
    {
        tutorialUIManager.InitializeTutorial();
        dialogueManager.Inititialize(spoken = words, coversScreen: !IsAboutPiece, isLit: spotlight.IsDimming);
        yield return Wait.Frame; // the tap that led here may still be ending
        yield return Wait.While(() => IsTalking && !(Pointer.WentUp && (IsAboutPiece || FindMeant() is not null)));
        // A tap on the highlighted button both interrupts the guides and presses the button.
        meant = FindMeant();
        BeSilent();
    }

    private Button? FindMeant() => spotlight.Lights(Pointer.Position) ? spotlight.Target?.FindAbove<Button>() : null;

    /// <summary>Shows a dialogue until the button that it explains is pressed.</summary>
    private void SayBeside(Dialogue words, SceneObject button)
    {
        tutorialUIManager.InitializeTutorial();
        dialogueManager.Inititialize(spoken = words, button.Get<Button>(), coversScreen: false);
    }

    /// <summary>Starts the dialogue of a step. Returns null if the player can act meanwhile.</summary>
    private Routine? Speak(Step step)
    {
        if (step.says is not { } words) return null;
        if (step.isHint || (step.until != Until.Said && step.way.Count > 0))
        {
            remark = StartRoutine(Remark(words, FindNext(step)));
            return step.until == Until.Said ? remark : null;
        }
        if (step is not { target: { } thing, until: Until.Pressed }) return StartRoutine(Say(words));
        SayBeside(words, thing);
        return null;
    }

    /// <summary>Shows a dialogue that blocks nothing and ends with any touch.</summary>
    private IEnumerator<Wait> Remark(Dialogue words, SceneObject? thing)
    {
        dialogueManager.Inititialize(spoken = words, thing?.Get<Button>(), coversScreen: false);
        yield return Wait.Frame; // the tap that led here may still be ending
        yield return Wait.While(() => IsTalking && !Pointer.WentUp);
        BeSilent();
    }

    /// <summary>Ends the dialogue, unless another one has replaced it.</summary>
    private void BeSilent()
    {
        if (IsTalking) dialogueManager.CancelDialogue();
    }

    private void PressWhatWasMeant()
    {
        var button = meant.Alive();
        meant = null;
        if (button is { Interactable: true }) button.Click();
    }
}

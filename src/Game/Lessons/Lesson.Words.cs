using Engine.Input;
using Engine.Interface;
using Engine.Objects;
using Game.Guided.Talking;

namespace Game.Lessons;

// What the guides say, and how long: nobody has to hear them out who has understood.
public partial class Lesson
{
    private Routine? remark;
    private Dialogue? spoken; // last
    private Button? meant; // by a tap that ended their words

    private bool IsTalking => spoken is not null && dialogueManager.IsSaying(spoken);

    protected IEnumerator<Wait> Say(Dialogue words)
    {
        tutorialUIManager.InitializeTutorial();
        dialogueManager.Inititialize(spoken = words, coversScreen: !IsAboutPiece, isLit: spotlight.IsDimming);
        yield return Wait.Frame; // the finger that led here may only just be leaving
        yield return Wait.While(() => IsTalking && !(Pointer.WentUp && (IsAboutPiece || FindMeant() is not null)));
        // Whose tap went to the very thing that the guides speak of needn't tap it twice.
        meant = FindMeant();
        BeSilent();
    }

    private Button? FindMeant() => spotlight.Lights(Pointer.Position) ? spotlight.Target?.FindAbove<Button>() : null;

    /// <summary>The words stay until the button of which they speak is pressed.</summary>
    private void SayBeside(Dialogue words, SceneObject button)
    {
        tutorialUIManager.InitializeTutorial();
        dialogueManager.Inititialize(spoken = words, button.Get<Button>(), coversScreen: false);
    }

    /// <summary>Answers the talk if it has to be heard out first. Other words are said while the player is already busy.</summary>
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

    /// <summary>It covers nothing: whoever touches anything has heard enough.</summary>
    private IEnumerator<Wait> Remark(Dialogue words, SceneObject? thing)
    {
        dialogueManager.Inititialize(spoken = words, thing?.Get<Button>(), coversScreen: false);
        yield return Wait.Frame; // the finger that led here may only just be leaving
        yield return Wait.While(() => IsTalking && !Pointer.WentUp);
        BeSilent();
    }

    /// <summary>By now somebody else may have the word, who keeps it.</summary>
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

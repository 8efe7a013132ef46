using Engine.Animation;
using Engine.Objects;
using Engine.Physics;
using Game.App.Touch;
using Game.Behaviours.Reactions;

namespace Game.Guided.FirstLessons;

/// <summary>A step of a lesson: a person shows how something is done, and goes on whenever the finger is lifted.</summary>
public sealed class FTUEInstruction : Instruction
{
    [Setup] private string enableStateMachineTrigger = "EnableFTUE";
    [Setup] private string nextStateTrigger = "";
    [Setup] private string lastStateName = "";
    [Setup] private bool setTriggerOnBegin = true;

    /// <summary>Who shows it.</summary>
    public Animator? animator { get; set; }

    /// <summary>Somebody is there to show it, and knows how it ends.</summary>
    public bool CanEnd => animator is { IsActiveAndEnabled: true } && animator.HasState(lastStateName);

    protected override void OnStarted() => InputHandler.OnPointerUpSuperEvent += GoToNextState;

    protected override void OnDestroyed() => InputHandler.OnPointerUpSuperEvent -= GoToNextState;

    public override void Begin()
    {
        if (!hasInitialized) return;
        SetInProgress();
        if (!setTriggerOnBegin) return;
        animator?.SetTrigger(enableStateMachineTrigger);
        GoToNextState(default);
    }

    protected override void OnFrame()
    {
        if (isInProgress && (!CanEnd || animator!.IsIn(lastStateName))) Complete();
    }

    private void GoToNextState(Hit hit)
    {
        if (isInProgress) animator.Alive()?.SetTrigger(nextStateTrigger);
    }
}

using Engine.Animation;
using Engine.Objects;
using Engine.Physics;
using Game.App.Touch;
using Game.Behaviours.Reactions;

namespace Game.Guided.FirstVisits;

/// <summary>A step of a tutorial that a character demonstrates. Each time the finger is lifted, the next animation starts.</summary>
public sealed class FTUEInstruction : Instruction
{
    [Setup] private string enableStateMachineTrigger = "EnableFTUE";
    [Setup] private string nextStateTrigger = "";
    [Setup] private string lastStateName = "";
    [Setup] private bool setTriggerOnBegin = true;

    /// <summary>The animator of the character that demonstrates the step.</summary>
    public Animator? animator { get; set; }

    /// <summary>Whether the character is present and its animator has the final state.</summary>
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

/*
 * Passes the start and end events of the MoveWaitLoop on the same object to the Animator there, as
 * triggers. It subscribes when created and unsubscribes when destroyed, so that the loop doesn't
 * call a destroyed component.
 */
using Engine.Animation;
using Engine.Objects;

namespace Game.Behaviours.Movement;

/// <summary>Sets animator triggers when the <see cref="MoveWaitLoop"/> beside it starts and when it arrives.</summary>
public sealed class MoveAnimation : Component
{
    [Setup] private string StartTrigger = "";
    [Setup] private string EndTrigger = "";

    private Animator? animator;
    private MoveWaitLoop? loop;

    protected override void OnCreated()
    {
        animator = Get<Animator>();
        loop = Get<MoveWaitLoop>();
        if (loop is null) return;
        loop.OnStartEvent += ShowStart;
        loop.OnEndEvent += ShowEnd;
    }

    protected override void OnDestroyed()
    {
        if (loop is null) return;
        loop.OnStartEvent -= ShowStart;
        loop.OnEndEvent -= ShowEnd;
    }

    /// <summary>
    /// Without an animator, the event has no effect.
    /// </summary>
    private void ShowStart() => animator?.SetTrigger(StartTrigger);

    private void ShowEnd() => animator?.SetTrigger(EndTrigger);
}

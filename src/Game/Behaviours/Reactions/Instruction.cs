/*
 * Tracks the state of one step and raises OnCompletionEvent when it is done. SetInProgress must
 * have been called before Complete, which is ignored in the other states.
 */
using Engine;
using Engine.Objects;

namespace Game.Behaviours.Reactions;

/// <summary>One step of an <see cref="InstructionSet"/>. Subclasses define it, and call <see cref="Complete"/> at its end.</summary>
public class Instruction : Component
{
    private State currentState;

    public event Action? OnCompletionEvent;

    public enum State { Initialized, InProgress, Completed }

    public bool hasInitialized => currentState == State.Initialized;

    public bool isInProgress => currentState == State.InProgress;

    public bool hasCompleted => currentState == State.Completed;

    public virtual void Begin() => Log.Error("Begin() not implemented");

    [Operation]
    public void Initialize() => currentState = State.Initialized;

    [Operation]
    public void SetInProgress() => currentState = State.InProgress;

    [Operation]
    public void Complete()
    {
        if (!isInProgress) return;
        // The state changes before the event is raised, so listeners already see hasCompleted, and
        // a further call of Complete from one of them does nothing.
        currentState = State.Completed;
        OnCompletionEvent.Raise();
    }
}

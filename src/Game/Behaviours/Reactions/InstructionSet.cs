/*
 * Begins its instructions in list order. StartRunning begins the first, and each completion event
 * calls Advance, which begins the next or, after the last, ends the run through StopRunning.
 */
using Engine.Objects;

namespace Game.Behaviours.Reactions;

/// <summary>Runs its instructions once, each after the previous one is complete.</summary>
public sealed class InstructionSet : Component
{
    [Setup] private List<Instruction> instructions = [];

    private State currentState;
    private int nextIndex;

    public event Action? OnCompletedEvent;

    public enum State { Initialized, InProgress, Completed }

    protected override void OnCreated()
    {
        foreach (var instruction in instructions) instruction.OnCompletionEvent += Advance;
    }

    protected override void OnDestroyed()
    {
        foreach (var instruction in instructions) instruction.OnCompletionEvent -= Advance;
    }

    [Operation]
    public void StartRunning()
    {
        // A second run is refused, since nothing sets the state back to Initialized.
        if (currentState != State.Initialized) return;
        currentState = State.InProgress;
        Advance();
    }

    /// <summary>Ends the run, even if there are instructions left.</summary>
    [Operation]
    public void StopRunning()
    {
        if (currentState != State.InProgress) return;
        currentState = State.Completed;
        OnCompletedEvent.Raise();
    }

    private void Advance()
    {
        if (currentState != State.InProgress) return;
        // The index goes up before Begin runs, so an instruction that completes within Begin leads
        // to the next one and not to itself again.
        if (nextIndex < instructions.Count) instructions[nextIndex++].Begin();
        else StopRunning();
    }
}

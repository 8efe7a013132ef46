/*
 * Waits in a routine, then runs the interactions once; after that, it can be started again.
 */
using Engine.Objects;

namespace Game.Behaviours.Reactions;

/// <summary>Runs interactions after a waiting time.</summary>
public sealed class Timer : Component
{
    [Setup] private float timeToComplete;
    [Setup] private InteractionList onTimerCompleteInteractions = new();

    private Routine? timerRoutine;

    private bool isRunning => timerRoutine is { IsDone: false };

    public float GetTime() => timeToComplete;

    [Operation]
    public void StartTimer()
    {
        // A start during the wait is ignored: it neither begins the wait again nor adds a second
        // one.
        if (!isRunning) timerRoutine = StartRoutine(WaitAndReact());
    }

    private IEnumerator<Wait> WaitAndReact()
    {
        yield return Wait.Seconds(timeToComplete);
        onTimerCompleteInteractions.InvokeAll();
    }
}

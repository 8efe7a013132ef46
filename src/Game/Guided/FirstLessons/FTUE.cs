/*
 * Runs an instruction set unless a stored flag says it was already completed. StartRunning checks
 * the flag, and when the set raises its own completion event, Complete stores the flag and tells
 * listeners. The subscription lasts from OnCreated to OnDestroyed.
 */
using Engine;
using Engine.Objects;
using Engine.Storage;
using Game.Behaviours.Reactions;

namespace Game.Guided.FirstLessons;

/// <summary>A short lesson on the first visit to a place. Once learned, it never comes again.</summary>
public sealed class FTUE : Component
{
    [Setup] private bool resetOnStart;
    [Setup] private string storageKey = "";
    [Setup] private InstructionSet instructionSet = null!;
    [Setup] private float tapTimeout = 0.2f;

    public event Action? OnCompletedEvent;

    public float TapTimeout => tapTimeout;

    public bool HasCompleted
    {
        get => Settings.GetFlag(storageKey);
        set
        {
            Settings.SetFlag(storageKey, value);
            Settings.Flush();
        }
    }

    protected override void OnCreated()
    {
        instructionSet.OnCompletedEvent += Complete;
        // With resetOnStart the stored flag is cleared at each creation, so an earlier completion
        // doesn't count.
        if (resetOnStart) HasCompleted = false;
    }

    protected override void OnDestroyed() => instructionSet.OnCompletedEvent -= Complete;

    public void StartRunning()
    {
        if (!HasCompleted) instructionSet.StartRunning();
    }

    private void Complete()
    {
        HasCompleted = true;
        Log.Info("FTUE Completed");
        OnCompletedEvent.Raise();
    }
}

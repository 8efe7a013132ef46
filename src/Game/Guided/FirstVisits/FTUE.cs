/*
 * Runs an instruction set until its completion has been stored once under storageKey. StartRunning
 * leaves at once if the flag is set; otherwise it starts the set and, with endsOnFirstTouch,
 * listens for a tap that stops it. Complete runs on the set's own event, stores the flag and then
 * raises OnCompletedEvent.
 */
using Engine;
using Engine.Objects;
using Engine.Physics;
using Engine.Storage;
using Game.App.Touch;
using Game.Behaviours.Reactions;

namespace Game.Guided.FirstVisits;

/// <summary>A short tutorial on the first visit to a place (first-time user experience). Runs until it has been completed once.</summary>
public sealed class FTUE : Component
{
    [Setup] private bool resetOnStart;
    [Setup] private string storageKey = "";
    [Setup] private InstructionSet instructionSet = null!;
    [Setup] private float tapTimeout = 0.2f;
    [Setup] private bool endsOnFirstTouch; // the first touch completes the tutorial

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
        if (resetOnStart) HasCompleted = false;
    }

    protected override void OnDestroyed()
    {
        instructionSet.OnCompletedEvent -= Complete;
        // Complete may never have run, and the input event would go on calling a destroyed
        // component.
        InputHandler.OnTapStartSuperEvent -= StopOnTouch;
    }

    public void StartRunning()
    {
        if (HasCompleted) return;
        if (endsOnFirstTouch) InputHandler.OnTapStartSuperEvent += StopOnTouch;
        instructionSet.StartRunning();
    }

    /// <summary>
    /// Stores nothing itself; the flag is set only through the set's OnCompletedEvent.
    /// </summary>
    private void StopOnTouch(Hit touch) => instructionSet.StopRunning();

    private void Complete()
    {
        InputHandler.OnTapStartSuperEvent -= StopOnTouch;
        HasCompleted = true;
        Log.Info("FTUE Completed");
        OnCompletedEvent.Raise();
    }
}

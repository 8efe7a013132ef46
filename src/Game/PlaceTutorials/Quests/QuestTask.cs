using Engine;
using Engine.Objects;

namespace Game.PlaceTutorials.Quests;

/// <summary>A task for the player. It gives the instructions, and detects when the player has followed them.</summary>
public class QuestTask : Component
{
    [Setup] private InteractionList instructions = new();
    [Setup] private InteractionList onCompletedInteractions = new();
    [Setup] private bool canCompleteAnytime;

    private State state;

    public event Action<QuestTask>? OnCompletedEvent;
    public event Action<QuestTask>? OnResetEvent;

    public enum State { Initialized, InProgress, Completed }

    public bool HasCompleted => state == State.Completed;

    public bool IsInProgress => state == State.InProgress;

    /// <summary>Whether the task can be completed before it is asked for.</summary>
    protected bool CanCompleteAnytime => canCompleteAnytime;

    protected bool CanComplete => !HasCompleted && (IsInProgress || canCompleteAnytime);

    /// <summary>Tells the player what to do. It can be called repeatedly.</summary>
    public virtual void Instruct()
    {
        if (HasCompleted) return;
        state = State.InProgress;
        instructions.InvokeAll();
    }

    /// <param name="sender">The object of this task; calls by other objects are ignored.</param>
    public void Complete(SceneObject sender)
    {
        if (sender != Object || !CanComplete) return;
        state = State.Completed;
        RunCompletedInteractions();
        OnDidCompleteTask(() => OnCompletedEvent.Raise(this));
    }

    public virtual bool CanReset() => HasCompleted;

    /// <summary>Allows a completed task to be completed once more.</summary>
    [Operation]
    public virtual void ResetTask()
    {
        if (!CanReset())
        {
            Log.Error($"{Name} : Cannot Reset QuestTask");
            return;
        }
        state = State.Initialized;
        OnResetEvent.Raise(this);
    }

    /// <param name="callback">Raises <see cref="OnCompletedEvent"/>.</param>
    protected virtual void OnDidCompleteTask(Action callback) => callback();

    protected void RunCompletedInteractions() => onCompletedInteractions.InvokeAll();
}

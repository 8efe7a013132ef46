using Engine;
using Engine.Objects;

namespace Game.Lessons.Quests;

/// <summary>Something that the player is asked to do. It says what, and hears when it is done.</summary>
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

    /// <summary>It also counts when it is done before it is asked for.</summary>
    protected bool CanCompleteAnytime => canCompleteAnytime;

    protected bool CanComplete => !HasCompleted && (IsInProgress || canCompleteAnytime);

    /// <summary>Tells the player what to do, as often as it is called.</summary>
    public virtual void Instruct()
    {
        if (HasCompleted) return;
        state = State.InProgress;
        instructions.InvokeAll();
    }

    /// <param name="sender">Only the task's own object may say so.</param>
    public void Complete(SceneObject sender)
    {
        if (sender != Object || !CanComplete) return;
        state = State.Completed;
        RunCompletedInteractions();
        OnDidCompleteTask(() => OnCompletedEvent.Raise(this));
    }

    public virtual bool CanReset() => HasCompleted;

    /// <summary>Lets it be done once more.</summary>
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

    /// <param name="callback">Tells everybody that it is done.</param>
    protected virtual void OnDidCompleteTask(Action callback) => callback();

    protected void RunCompletedInteractions() => onCompletedInteractions.InvokeAll();
}

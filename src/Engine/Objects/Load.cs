namespace Engine.Objects;

/// <summary>An asynchronous load of content, a scene or a download. It never completes within the call that started it.</summary>
public abstract class Load
{
    /// <summary>Raised once, on the game thread, when the load has succeeded or failed.</summary>
    public event Action<Load>? Completed;

    /// <summary>Whether the load has succeeded or failed.</summary>
    public bool IsDone { get; private set; }

    public bool HasFailed => Failure is not null;

    /// <summary>The exception that made the load fail, or null.</summary>
    public Exception? Failure { get; private set; }

    /// <summary>The progress from 0 to 1.</summary>
    public virtual float Progress => IsDone ? 1 : 0;

    protected void Finish(Exception? failure)
    {
        if (IsDone) return;
        IsDone = true;
        Failure = failure;
        Completed.Raise(this);
        Completed = null;
    }
}

namespace Engine.Objects;

/// <summary>Something on its way: content, a scene, a download. It never arrives inside the call that asked for it.</summary>
public abstract class Load
{
    /// <summary>Raised once, on the main thread, when it is done or has failed.</summary>
    public event Action<Load>? Completed;

    /// <summary>Over, well or badly.</summary>
    public bool IsDone { get; private set; }

    public bool HasFailed => Failure is not null;

    /// <summary>Why it failed, if it did.</summary>
    public Exception? Failure { get; private set; }

    /// <summary>How much has arrived, from 0 to 1.</summary>
    public virtual float Progress => IsDone ? 1 : 0;

    protected void Finish(Exception? failure)
    {
        if (IsDone) return;
        (IsDone, Failure) = (true, failure);
        Completed.Raise(this);
        Completed = null;
    }
}

namespace Engine.Objects;

/// <summary>A load with a result, made of a task that may run on another thread.</summary>
public class Load<T> : Load
{
    private readonly Func<float>? progress;

    internal Load(Task<T> work, Func<float>? progress) => (Work, this.progress) = (work, progress);

    /// <summary>The loaded value. It is the type's default before the load is done and after a failure.</summary>
    public T? Result { get; private set; }

    public override float Progress => IsDone ? 1 : progress?.Invoke() ?? 0;

    internal Task<T> Work { get; }

    /// <summary>Calls <paramref name="use"/> with the result when the load is done, or with the type's default if it failed.</summary>
    public void Then(Action<T?> use) => Completed += _ => use(Result);

    internal void Deliver()
    {
        if (Work.IsCompletedSuccessfully) Result = Work.Result;
        Finish(Work.IsCompletedSuccessfully ? null : Work.Exception?.GetBaseException() ?? new OperationCanceledException());
    }
}

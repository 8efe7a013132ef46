namespace Engine.Objects;

/// <summary>
/// Tracks all loads, and completes them at the start of a frame. Only <see cref="RunNextFrame"/> may be called from any thread,
/// all other methods belong to the game thread.
/// </summary>
public static class Loads
{
    private static readonly List<(Task Task, Action Deliver, bool IsLong)> pending = [];
    private static readonly List<(Task Task, Action Deliver, bool IsLong)> finished = [];

    private static readonly Lock gate = new();
    private static readonly List<Action> queuedActions = [];

    /// <summary>Runs the work on another thread.</summary>
    public static Load<T> Start<T>(Func<T> work, Func<float>? progress = null) => Follow(Task.Run(work), progress);

    /// <summary>Makes a load of a task that is already running.</summary>
    /// <param name="cancellation">Makes the load fail at once when cancelled, even if the task goes on.</param>
    /// <param name="isLong">
    /// Whether it depends on other computers, as a download does. Scripted play stops the clock for all others.
    /// </param>
    public static Load<T> Follow<T>(
        Task<T> work, Func<float>? progress = null, CancellationToken cancellation = default, bool isLong = false)
    {
        if (cancellation.CanBeCanceled) work = work.WaitAsync(cancellation);
        var load = new Load<T>(work, progress);
        pending.Add((work, load.Deliver, isLong));
        return load;
    }

    /// <summary>Returns a load that succeeds in a later frame.</summary>
    public static Load<T> FromResult<T>(T result) => Follow(Task.FromResult(result));

    /// <summary>Returns a load that fails in a later frame.</summary>
    public static Load<T> FromException<T>(Exception failure) => Follow(Task.FromException<T>(failure));

    /// <summary>Runs an action on the game thread, at the start of the next frame. May be called from any thread.</summary>
    public static void RunNextFrame(Action action)
    {
        lock (gate) queuedActions.Add(action);
    }

    /// <summary>Runs the queued actions, then completes the loads whose tasks are done, in the order in which they were started.</summary>
    internal static void Deliver()
    {
        if (queuedActions.Count > 0) RunQueuedActions();
        if (pending.Count == 0) return;
        pending.RemoveAll(static load =>
        {
            if (load.Task.IsCompleted) finished.Add(load);
            return load.Task.IsCompleted;
        });
        foreach (var load in finished) load.Deliver();
        finished.Clear(); // releases the results
    }

    /// <summary>
    /// Waits until all loads except long ones are ready, so that a slow disk doesn't change what happens in which frame.
    /// Waits for a long load only up to <paramref name="frameTime"/>, so that game time doesn't advance faster than real time meanwhile.
    /// </summary>
    internal static void WaitForAll(TimeSpan frameTime = default)
    {
        foreach (var (task, _, isLong) in pending)
            if (!isLong) Wait(task, Timeout.InfiniteTimeSpan);
        foreach (var (task, _, isLong) in pending)
            if (isLong && !Wait(task, frameTime)) return;
    }

    private static void RunQueuedActions()
    {
        Action[] actions;
        lock (gate)
        {
            actions = [.. queuedActions];
            queuedActions.Clear();
        }
        foreach (var action in actions) action.Raise(); // an exception in one doesn't keep the others from running
    }

    /// <summary>Blocks until the task is done, without throwing if it failed. Returns false when the time is over.</summary>
    private static bool Wait(Task task, TimeSpan timeout) => task.IsCompleted || ((IAsyncResult)task).AsyncWaitHandle.WaitOne(timeout);
}

namespace Engine.Objects;

/// <summary>Keeps track of what is being loaded and hands it over at the start of a frame.</summary>
public static class Loads
{
    private static readonly List<(Task Task, Action Deliver, bool IsLong)> pending = [];
    private static readonly List<(Task Task, Action Deliver, bool IsLong)> arrived = [];

    private static readonly Lock gate = new();
    private static readonly List<Action> news = [];

    /// <summary>Does the work on another thread.</summary>
    public static Load<T> Start<T>(Func<T> work, Func<float>? progress = null) => Follow(Task.Run(work), progress);

    /// <summary>Follows work that is already on its way.</summary>
    /// <param name="cancellation">Somebody has changed their mind: it fails at once, whatever the work still does.</param>
    /// <param name="isLong">It depends on others, such as a download. The clock goes on meanwhile, also in scripted play, which waits for all else.</param>
    public static Load<T> Follow<T>(Task<T> work, Func<float>? progress = null, CancellationToken cancellation = default, bool isLong = false)
    {
        if (cancellation.CanBeCanceled) work = work.WaitAsync(cancellation);
        var load = new Load<T>(work, progress);
        pending.Add((work, load.Deliver, isLong));
        return load;
    }

    /// <summary>Something known at once; still, it arrives in a later frame.</summary>
    public static Load<T> From<T>(T result) => Follow(Task.FromResult(result));

    /// <summary>Something that is known to fail; still, it does so in a later frame.</summary>
    public static Load<T> Fail<T>(Exception failure) => Follow(Task.FromException<T>(failure));

    /// <summary>Has something done at the start of the next frame. Nothing else here may be called from other threads.</summary>
    public static void TellNextFrame(Action tell)
    {
        lock (gate) news.Add(tell);
    }

    /// <summary>Hands over what has arrived, in the order in which it was asked for.</summary>
    internal static void Deliver()
    {
        if (news.Count > 0) TellNews();
        if (pending.Count == 0) return;
        pending.RemoveAll(static load =>
        {
            if (load.Task.IsCompleted) arrived.Add(load);
            return load.Task.IsCompleted;
        });
        foreach (var load in arrived) load.Deliver();
        arrived.Clear(); // keeps nothing of it alive
    }

    /// <summary>
    /// Lets the machine finish, so that a slow disk never moves a clock that runs by frames. What takes long gets no more than the time of a frame:
    /// the clock goes on, but never faster than the world outside.
    /// </summary>
    internal static void WaitForAll(TimeSpan frameTime = default)
    {
        foreach (var (task, _, isLong) in pending)
            if (!isLong) Wait(task, Timeout.InfiniteTimeSpan);
        foreach (var (task, _, isLong) in pending)
            if (isLong && !Wait(task, frameTime)) return;
    }

    private static void TellNews()
    {
        Action[] all;
        lock (gate)
        {
            all = [.. news];
            news.Clear();
        }
        foreach (var tell in all) tell();
    }

    /// <summary>Without a throw if it fails, and without keeping a core busy that others need.</summary>
    private static bool Wait(Task task, TimeSpan longest) => task.IsCompleted || ((IAsyncResult)task).AsyncWaitHandle.WaitOne(longest);
}

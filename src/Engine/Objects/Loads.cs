namespace Engine.Objects;

/// <summary>Keeps track of what is being loaded and hands it over at the start of a frame.</summary>
public static class Loads
{
    private static List<(Task Task, Action Deliver)> pending = [];
    private static List<(Task Task, Action Deliver)> arrived = [];

    /// <summary>Does the work on another thread.</summary>
    public static Load<T> Start<T>(Func<T> work, Func<float>? progress = null) => Follow(Task.Run(work), progress);

    /// <summary>Follows work that is already on its way.</summary>
    public static Load<T> Follow<T>(Task<T> work, Func<float>? progress = null)
    {
        var load = new Load<T>(work, progress);
        pending.Add((work, load.Deliver));
        return load;
    }

    /// <summary>Something known at once; still, it arrives in a later frame.</summary>
    public static Load<T> From<T>(T result) => Follow(Task.FromResult(result));

    /// <summary>Something that is known to fail; still, it does so in a later frame.</summary>
    public static Load<T> Fail<T>(Exception failure) => Follow(Task.FromException<T>(failure));

    /// <summary>Hands over what has arrived, in the order in which it was asked for.</summary>
    internal static void Deliver()
    {
        if (pending.Count == 0) return;
        arrived.Clear();
        pending.RemoveAll(static load =>
        {
            if (load.Task.IsCompleted) arrived.Add(load);
            return load.Task.IsCompleted;
        });
        foreach (var load in arrived) load.Deliver();
    }

    /// <summary>Lets the machine finish, so that a slow disk never moves a clock that runs by frames.</summary>
    internal static void WaitForAll()
    {
        foreach (var (task, _) in pending)
            if (!task.IsCompleted) Task.WaitAny(task); // throws nothing, unlike Wait
    }
}

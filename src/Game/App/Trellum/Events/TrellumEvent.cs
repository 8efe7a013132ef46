namespace Trellum.Events;

/// <summary>
/// An event with one handler per target. Either the handler of a certain target is called, or all in the order of registration.
/// </summary>
public sealed class TrellumEvent<TTarget, THandler>(Action<THandler> execute) where TTarget : notnull
{
    private readonly List<TTarget> targetsList = [];
    private readonly Dictionary<TTarget, THandler> targetCallbacksMap = [];

    /// <summary>Registers a target's handler. If the target is registered already, its handler is replaced.</summary>
    public void AddListener(TTarget target, THandler handler)
    {
        if (!targetCallbacksMap.ContainsKey(target)) targetsList.Add(target);
        targetCallbacksMap[target] = handler;
    }

    public void RemoveListener(TTarget target)
    {
        if (targetCallbacksMap.Remove(target)) targetsList.Remove(target);
    }

    public void InvokeForTarget(TTarget target)
    {
        if (targetCallbacksMap.TryGetValue(target, out var handler)) execute(handler);
    }

    /// <summary>Calls all handlers. Targets that are removed meanwhile are skipped; those added meanwhile aren't called yet.</summary>
    public void Invoke()
    {
        foreach (var target in targetsList.ToArray()) InvokeForTarget(target);
    }
}

namespace Trellum.Events;

/// <summary>An event with one handler a target: the owner calls the one of the thing that was touched, or all in their order.</summary>
public sealed class TrellumEvent<TTarget, THandler>(Action<THandler> execute) where TTarget : notnull
{
    private readonly List<TTarget> targetsList = [];
    private readonly Dictionary<TTarget, THandler> targetCallbacksMap = [];

    /// <summary>Registers a target; one that is registered already gets the new handler and keeps its place.</summary>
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

    /// <summary>Calls all; who leaves meanwhile is not called any more, who joins is called the next time.</summary>
    public void Invoke()
    {
        foreach (var target in targetsList.ToArray()) InvokeForTarget(target);
    }
}

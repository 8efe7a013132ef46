/*
 * Raises events so that the raiser neither checks for null nor sees a listener's exception. Each
 * Raise walks the invocation list and guards every call separately; failures end up in Report,
 * which names the listener in the log. Events with more than three arguments go through the
 * overload that takes a callback.
 */
namespace Engine.Objects;

/// <summary>Raises events listener by listener, so that an exception in one doesn't keep the others from being called.</summary>
public static class Events
{
    public static void Raise(this Action? happened)
    {
        // A null event gives an empty enumeration, so nothing is called. Listeners run in the
        // order they were added.
        foreach (var listener in Delegate.EnumerateInvocationList(happened))
        {
            try { listener(); }
            catch (Exception failure) { Report(listener, failure); }
        }
    }

    public static void Raise<T>(this Action<T>? happened, T argument)
    {
        // The same argument goes to each listener, so changes that one makes to a mutable object
        // are visible to the next.
        foreach (var listener in Delegate.EnumerateInvocationList(happened))
        {
            try { listener(argument); }
            catch (Exception failure) { Report(listener, failure); }
        }
    }

    public static void Raise<T1, T2>(this Action<T1, T2>? happened, T1 first, T2 second)
    {
        foreach (var listener in Delegate.EnumerateInvocationList(happened))
        {
            try { listener(first, second); }
            catch (Exception failure) { Report(listener, failure); }
        }
    }

    public static void Raise<T1, T2, T3>(this Action<T1, T2, T3>? happened, T1 first, T2 second, T3 third)
    {
        foreach (var listener in Delegate.EnumerateInvocationList(happened))
        {
            try { listener(first, second, third); }
            catch (Exception failure) { Report(listener, failure); }
        }
    }

    /// <summary>
    /// Needs no try block of its own, since the overload it calls runs the lambda inside one for
    /// each listener.
    /// </summary>
    public static void Raise<T1, T2, T3, T4>(this Action<T1, T2, T3, T4>? happened, T1 first, T2 second, T3 third, T4 fourth) =>
        happened.Raise(listener => listener(first, second, third, fourth));

    /// <summary>
    /// Raises an event of any delegate type: calls <paramref name="tell"/> with each listener,
    /// as in <c>OnSentEvent.Raise(tell => tell(a, b, c, d, e))</c>.
    /// </summary>
    public static void Raise<TListener>(this TListener? happened, Action<TListener> tell) where TListener : Delegate
    {
        // A combined delegate is split here, so tell receives a single listener per call and runs
        // once for each.
        foreach (var listener in Delegate.EnumerateInvocationList(happened))
        {
            // An exception from tell itself, say while it works out an argument, is also caught
            // and logged under this listener.
            try { tell(listener); }
            catch (Exception failure) { Report(listener, failure); }
        }
    }

    /// <summary>
    /// Expects a single listener, as the loops pass it: Target and Method of a combined delegate
    /// describe only its last entry.
    /// </summary>
    private static void Report(Delegate listener, Exception failure) =>
        Log.Failure(
            listener.Target is Component component ? component.Path : $"{listener.Method.DeclaringType?.Name}.{listener.Method.Name}",
            failure);
}

/*
 * Calls the listeners of an event one at a time, each in its own try block, and hands an exception
 * to Report, which logs it before the next listener's turn. The overloads for up to three
 * arguments loop themselves; the one for four goes through the general overload, which takes any
 * delegate type. An event without listeners is null and raises nothing.
 */
namespace Engine.Objects;

/// <summary>Raises events listener by listener, so that an exception in one doesn't keep the others from being called.</summary>
public static class EventExtensions
{
    public static void Raise(this Action? handlers)
    {
        // Delegates are immutable, so a listener that is added or removed during the loop counts
        // only from the next raise.
        foreach (var listener in Delegate.EnumerateInvocationList(handlers))
        {
            try { listener(); }
            catch (Exception failure) { Report(listener, failure); }
        }
    }

    public static void Raise<T>(this Action<T>? handlers, T argument)
    {
        // If the second of three listeners throws, the first and third still run, and one failure
        // is logged.
        foreach (var listener in Delegate.EnumerateInvocationList(handlers))
        {
            try { listener(argument); }
            catch (Exception failure) { Report(listener, failure); }
        }
    }

    public static void Raise<T1, T2>(this Action<T1, T2>? handlers, T1 first, T2 second)
    {
        foreach (var listener in Delegate.EnumerateInvocationList(handlers))
        {
            try { listener(first, second); }
            catch (Exception failure) { Report(listener, failure); }
        }
    }

    public static void Raise<T1, T2, T3>(this Action<T1, T2, T3>? handlers, T1 first, T2 second, T3 third)
    {
        foreach (var listener in Delegate.EnumerateInvocationList(handlers))
        {
            try { listener(first, second, third); }
            catch (Exception failure) { Report(listener, failure); }
        }
    }

    /// <summary>
    /// The lambda has one parameter, the listener, which selects the overload for any delegate
    /// type; the four arguments are captured.
    /// </summary>
    public static void Raise<T1, T2, T3, T4>(this Action<T1, T2, T3, T4>? handlers, T1 first, T2 second, T3 third, T4 fourth) =>
        handlers.Raise(listener => listener(first, second, third, fourth));

    /// <summary>
    /// Raises an event of any delegate type: calls <paramref name="invoke"/> with each listener,
    /// as in <c>OnSentEvent.Raise(listener => listener(a, b, c, d, e))</c>.
    /// </summary>
    public static void Raise<TListener>(this TListener? handlers, Action<TListener> invoke) where TListener : Delegate
    {
        // Each listener comes out as a TListener, so the callback can call it with its real
        // signature.
        foreach (var listener in Delegate.EnumerateInvocationList(handlers))
        {
            try { invoke(listener); }
            catch (Exception failure) { Report(listener, failure); }
        }
    }

    /// <summary>
    /// A listener that is a component's method is logged with the component's path. A static method
    /// has no target, so it appears as class and method name.
    /// </summary>
    private static void Report(Delegate listener, Exception failure) =>
        Log.Failure(
            listener.Target is Component component ? component.Path : $"{listener.Method.DeclaringType?.Name}.{listener.Method.Name}",
            failure);
}

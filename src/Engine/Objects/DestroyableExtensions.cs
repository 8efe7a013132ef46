namespace Engine.Objects;

/// <summary>Helpers for references to objects that may have been destroyed, as in <c>cup.Alive()?.Fall()</c>.</summary>
public static class DestroyableExtensions
{
    /// <summary>Returns the object, or null if it has been destroyed.</summary>
    public static T? Alive<T>(this T? thing) where T : class, IDestroyable => thing is { IsDestroyed: false } ? thing : null;

    /// <summary>Removes all destroyed objects and keeps the order of the others.</summary>
    public static void RemoveDestroyed<T>(this List<T> things) where T : class, IDestroyable =>
        things.RemoveAll(static thing => thing.IsDestroyed);

    /// <summary>Removes all destroyed objects.</summary>
    public static void RemoveDestroyed<T>(this HashSet<T> things) where T : class, IDestroyable =>
        things.RemoveWhere(static thing => thing.IsDestroyed);
}

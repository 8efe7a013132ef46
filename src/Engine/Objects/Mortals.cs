namespace Engine.Objects;

/// <summary>Helpers for references to objects that may have been destroyed, as in <c>cup.Alive()?.Fall()</c>.</summary>
public static class Mortals
{
    /// <summary>Returns the object, or null if it has been destroyed.</summary>
    public static T? Alive<T>(this T? thing) where T : class, IMortal => thing is { IsGone: false } ? thing : null;

    /// <summary>Removes all destroyed objects and keeps the order of the others.</summary>
    public static void RemoveGone<T>(this List<T> things) where T : class, IMortal => things.RemoveAll(static thing => thing.IsGone);

    /// <summary>Removes all destroyed objects.</summary>
    public static void RemoveGone<T>(this HashSet<T> things) where T : class, IMortal => things.RemoveWhere(static thing => thing.IsGone);
}

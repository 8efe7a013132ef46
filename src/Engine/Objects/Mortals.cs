namespace Engine.Objects;

/// <summary>The one idiom for references that may have been destroyed: <c>cup.Alive()?.Fall()</c>.</summary>
public static class Mortals
{
    /// <summary>The thing itself, or null when there is none or it is gone.</summary>
    public static T? Alive<T>(this T? thing) where T : class, IMortal => thing is { IsGone: false } ? thing : null;

    /// <summary>Drops what is gone; the order of the rest stays.</summary>
    public static void RemoveGone<T>(this List<T> things) where T : class, IMortal => things.RemoveAll(static thing => thing.IsGone);

    /// <summary>Drops what is gone.</summary>
    public static void RemoveGone<T>(this HashSet<T> things) where T : class, IMortal => things.RemoveWhere(static thing => thing.IsGone);
}

namespace Engine.Drawing;

/// <summary>The named layers of the world, from back to front. The game names them once, when it starts.</summary>
public static class SortingLayers
{
    /// <summary>Behind all others: where everything lies that names no layer.</summary>
    public const string Default = "Default";

    /// <summary>Before all others: where the interface lies unless it names a layer.</summary>
    public const string Front = "Front";

    internal const int Most = 64;

    private static string[] names = [Default, Front];

    public static IReadOnlyList<string> Names => names;

    /// <summary>Names the layers in drawing order; the first and the last come by themselves.</summary>
    public static void Set(params IEnumerable<string> inDrawingOrder)
    {
        string[] all = [Default, .. inDrawingOrder.Except([Default, Front]), Front];
        if (all.Length > Most) throw new ArgumentException($"There can be no more than {Most} layers", nameof(inDrawingOrder));
        names = all;
    }

    /// <summary>Its place in the drawing order, or -1.</summary>
    public static int IndexOf(string name) => Array.IndexOf(names, name);
}

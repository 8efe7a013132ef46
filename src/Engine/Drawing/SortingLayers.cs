namespace Engine.Drawing;

/// <summary>The named layers of the world, from back to front. The game sets them once when it starts.</summary>
public static class SortingLayers
{
    /// <summary>The rearmost layer, for everything that names none.</summary>
    public const string Default = "Default";

    /// <summary>The frontmost layer, for interface that names none.</summary>
    public const string Front = "Front";

    internal const int MaxCount = 64;

    private static string[] names = [Default, Front];

    public static IReadOnlyList<string> Names => names;

    /// <summary>Sets the layers in drawing order. The first and the last one are added automatically.</summary>
    public static void Set(params IEnumerable<string> inDrawingOrder)
    {
        string[] all = [Default, .. inDrawingOrder.Except([Default, Front]), Front];
        if (all.Length > MaxCount) throw new ArgumentException($"There can be no more than {MaxCount} layers", nameof(inDrawingOrder));
        names = all;
    }

    /// <summary>Returns the layer's position in the drawing order, or -1.</summary>
    public static int IndexOf(string name) => Array.IndexOf(names, name);
}

namespace Engine.Physics;

/// <summary>
/// The names of the 32 physics layers, by which queries select colliders, such as floors. The game sets them once at the start.
/// </summary>
public static class Layers
{
    public const int Count = 32;

    private static string[] names = ["Default"];

    /// <summary>Names the layers, from layer 0 up.</summary>
    public static void SetNames(params string[] layerNames)
    {
        ArgumentOutOfRangeException.ThrowIfGreaterThan(layerNames.Length, Count);
        names = [.. layerNames];
    }

    /// <summary>Returns the name of a layer, or an empty string.</summary>
    public static string GetName(int layer) => layer >= 0 && layer < names.Length ? names[layer] : "";

    /// <summary>Returns the layer of that name, or -1.</summary>
    public static int Find(string name) => name == "" ? -1 : Array.IndexOf(names, name);
}

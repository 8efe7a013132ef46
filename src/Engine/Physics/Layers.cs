namespace Engine.Physics;

/// <summary>The 32 kinds of things that queries tell apart: floors, surfaces and the like. The game names them once, when it starts.</summary>
public static class Layers
{
    public const int Count = 32;

    private static string[] names = ["Default"];

    /// <summary>Gives the layers their names, from layer 0 up.</summary>
    public static void SetNames(params string[] layerNames)
    {
        ArgumentOutOfRangeException.ThrowIfGreaterThan(layerNames.Length, Count);
        names = [.. layerNames];
    }

    /// <summary>The layer's name, or nothing for one without.</summary>
    public static string NameOf(int layer) => layer >= 0 && layer < names.Length ? names[layer] : "";

    /// <summary>The layer of that name, or -1.</summary>
    public static int Find(string name) => name == "" ? -1 : Array.IndexOf(names, name);
}

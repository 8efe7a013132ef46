using Engine;
using Engine.Physics;

namespace Game.App;

/// <summary>Converts layer masks to names and numbers of layers.</summary>
public static class LayerMaskExtensions
{
    /// <summary>Returns the names of the layers in a mask, lowest first. Layers without a name are left out.</summary>
    public static List<string> MaskToNames(this LayerMask mask)
    {
        var names = new List<string>();
        for (var layer = 0; layer < Layers.Count; layer++)
            if (mask.Contains(layer) && Layers.GetName(layer) is { Length: > 0 } name) names.Add(name);
        return names;
    }

    /// <summary>Returns the name of the only layer in a mask. Logs an error if there isn't exactly one.</summary>
    public static string MaskToName(this LayerMask mask)
    {
        var names = MaskToNames(mask);
        if (names.Count == 1) return names[0];
        Log.Error($"LayerMask should have one layer (and no more)! [Value: {mask.Bits}]");
        Log.Error($"[{string.Join(",", names)}]");
        return names.FirstOrDefault("");
    }

    /// <summary>Returns the number of the only layer in a mask, or 0 if it has no name.</summary>
    public static int MaskToLayer(this LayerMask mask) => Math.Max(0, Layers.Find(MaskToName(mask)));
}

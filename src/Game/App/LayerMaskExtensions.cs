using Engine;
using Engine.Physics;

namespace Game.App;

/// <summary>Names and numbers of the layers in a mask.</summary>
public static class LayerMaskExtensions
{
    /// <summary>The names of its layers, from the lowest up; layers without a name are left out.</summary>
    public static List<string> MaskToNames(this LayerMask mask)
    {
        var names = new List<string>();
        for (var layer = 0; layer < Layers.Count; layer++)
            if (mask.Contains(layer) && Layers.NameOf(layer) is { Length: > 0 } name) names.Add(name);
        return names;
    }

    /// <summary>The name of a mask of one layer.</summary>
    public static string MaskToName(this LayerMask mask)
    {
        var names = MaskToNames(mask);
        if (names.Count == 1) return names[0];
        Log.Error($"LayerMask should have one layer (and no more)! [Value: {mask.Bits}]");
        Log.Error($"[{string.Join(",", names)}]");
        return names.FirstOrDefault("");
    }

    /// <summary>The number of the layer in a mask of one; the first layer where it names none.</summary>
    public static int MaskToLayer(this LayerMask mask) => Math.Max(0, Layers.Find(MaskToName(mask)));
}

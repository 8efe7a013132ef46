using Engine.Objects;

namespace Engine.Drawing;

/// <summary>Something with a place in the drawing order: first its layer counts, then its order, then its depth.</summary>
public abstract class Layered : Component
{
    [Setup] private string layer = "";
    [Setup] private int order;

    private string? knownLayer;
    private int layerIndex;

    /// <summary>One of <see cref="SortingLayers"/>.</summary>
    public string Layer { get => layer.Length > 0 ? layer : UsualLayer; set => layer = value; }

    /// <summary>Within the layer; the higher, the further in front.</summary>
    public int Order { get => order; set => order = value; }

    /// <summary>Where it lies if it names no layer.</summary>
    internal virtual string UsualLayer => SortingLayers.Default;

    /// <summary>Without one, it is drawn at its place in the tree if it is below a canvas.</summary>
    internal bool HasOwnLayer => layer.Length > 0;

    internal int LayerIndex
    {
        get
        {
            if (ReferenceEquals(knownLayer, Layer)) return layerIndex;
            knownLayer = Layer;
            layerIndex = SortingLayers.IndexOf(knownLayer);
            if (layerIndex >= 0) return layerIndex;
            Log.Warning($"{Path}: there is no layer {knownLayer}");
            return layerIndex = 0;
        }
    }

    /// <summary>The layer that it is drawn with: that of the outermost group around it.</summary>
    internal string SeenLayer { get; set; } = "";

    /// <summary>Its number among those that are drawn with it, as the tree gives them.</summary>
    internal int TreePlace { get; set; }

    /// <summary>The nearest rectangle that cuts it off.</summary>
    internal Clip? Clip { get; set; }

    /// <summary>The nearest one above that fades it.</summary>
    internal Fade? Fade { get; set; }
}

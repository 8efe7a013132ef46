using Engine.Objects;

namespace Engine.Drawing;

/// <summary>A component with a position in the drawing order, which is given by its layer, then its order, then its depth.</summary>
public abstract class Layered : Component
{
    [Setup] private string layer = "";
    [Setup] private int order;

    private string? knownLayer;
    private int layerIndex;

    /// <summary>The name of one of the <see cref="SortingLayers"/>.</summary>
    public string Layer { get => layer.Length > 0 ? layer : DefaultLayer; set => layer = value; }

    /// <summary>The order within the layer. Higher numbers are further in front.</summary>
    public int Order { get => order; set => order = value; }

    /// <summary>The layer that is used if none is set.</summary>
    internal virtual string DefaultLayer => SortingLayers.Default;

    /// <summary>Whether a layer was set. Otherwise it is drawn at its place in the tree if it is below a canvas.</summary>
    internal bool HasOwnLayer => layer.Length > 0;

    internal int LayerIndex
    {
        get
        {
            if (ReferenceEquals(knownLayer, Layer)) return layerIndex;
            knownLayer = Layer;
            layerIndex = SortingLayers.IndexOf(knownLayer);
            if (layerIndex >= 0) return layerIndex;
            Log.Warning($"{Path}: there is no layer {knownLayer}; it is drawn in the layer {SortingLayers.Default}");
            return layerIndex = 0;
        }
    }

    /// <summary>The layer in which it is drawn: that of the outermost group around it.</summary>
    internal string EffectiveLayer { get; set; } = "";

    /// <summary>Its index among everything in the same group, in the order of the tree.</summary>
    internal int TreeIndex { get; set; }

    /// <summary>The nearest clip above it, or null.</summary>
    internal Clip? Clip { get; set; }

    /// <summary>The nearest fade above it, or null.</summary>
    internal Fade? Fade { get; set; }
}

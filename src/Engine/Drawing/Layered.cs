using Engine.Objects;

namespace Engine.Drawing;

/// <summary>Something with a place in the drawing order: first its layer counts, then its order, then its depth.</summary>
public abstract class Layered : Component
{
    [Setup] private string layer = "";
    [Setup] private int order;

    /// <summary>One of <see cref="SortingLayers"/>.</summary>
    public string Layer
    {
        get => layer.Length > 0 ? layer : UsualLayer;
        set => layer = value;
    }

    /// <summary>Within the layer; the higher, the further in front.</summary>
    public int Order { get => order; set => order = value; }

    /// <summary>Where it lies if it names no layer.</summary>
    internal virtual string UsualLayer => SortingLayers.Default;

    /// <summary>Names no layer of its own: below a canvas it is drawn at its place in the tree.</summary>
    internal bool HasOwnLayer => layer.Length > 0;
}

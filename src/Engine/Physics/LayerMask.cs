namespace Engine.Physics;

/// <summary>A set of physics layers, one bit each.</summary>
public readonly record struct LayerMask(int Bits)
{
    public static LayerMask None => default;

    public static LayerMask All => new(~0);

    public static LayerMask Of(int layer) => new(1 << layer);

    /// <summary>Returns the layers with these names. Throws if a name is unknown.</summary>
    public static LayerMask Of(params ReadOnlySpan<string> names)
    {
        var mask = None;
        foreach (var name in names)
        {
            var layer = Layers.Find(name);
            if (layer < 0) throw new ArgumentException($"There is no physics layer \"{name}\"");
            mask |= Of(layer);
        }
        return mask;
    }

    public bool Contains(int layer) => (Bits & (1 << layer)) != 0;

    public static LayerMask operator |(LayerMask one, LayerMask other) => new(one.Bits | other.Bits);

    public static LayerMask operator &(LayerMask one, LayerMask other) => new(one.Bits & other.Bits);

    public static LayerMask operator ~(LayerMask mask) => new(~mask.Bits);
}

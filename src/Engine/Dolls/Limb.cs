using System.Numerics;

namespace Engine.Dolls;

/// <summary>One part of a body: where it is attached, and what it can show.</summary>
/// <param name="Parent">The index of the limb to which it is attached; -1 for the first limb, which is the object Main.</param>
/// <param name="Joint">The point of its parent's picture to which it is attached, in picture units from the top left.</param>
/// <param name="Order">The position in the doll's drawing order.</param>
/// <param name="Tint">The name of the doll's colour in which its pictures are tinted, or null.</param>
/// <param name="Garments">Everything that it can show, by name. A null value shows nothing.</param>
internal sealed record Limb(string Name, int Parent, Vector2 Joint, int Order, string? Tint, IReadOnlyDictionary<string, Garment?> Garments)
{
    private readonly Dictionary<(string Garment, string Version), Garment?> versions =
        Garments.Where(entry => entry.Key.Contains('_')).ToDictionary(
            entry => (entry.Key[..entry.Key.LastIndexOf('_')], entry.Key[(entry.Key.LastIndexOf('_') + 1)..]),
            entry => entry.Value);

    /// <summary>The point at which a held object sits on pictures that don't give one, relative to this limb's joint.</summary>
    public Vector2 Grip { get; init; }

    /// <summary>
    /// The limbs whose grip it is attached to, instead of a joint: that of the first one whose picture has a grip, or else of the last one.
    /// </summary>
    public IReadOnlyList<string> Holders { get; init; } = [];

    /// <summary>How far it moves along when its parent looks to the side, as a share of the parent's look.</summary>
    public float LookShare { get; init; }

    /// <summary>Whether it can stay on the floor while its parent, the leg, reaches for it.</summary>
    public bool IsFoot { get; init; }

    /// <summary>Whether clips may show any of its garments at any time.</summary>
    public bool CanShowAnyGarment { get; init; }

    /// <summary>Whether new clothes on it replace the whole outfit in which a doll came.</summary>
    public bool CarriesOutfit { get; init; }

    /// <summary>Returns the garment of a name, in a version if there is one.</summary>
    public Garment? Find(string? garment, string? version)
    {
        if (garment is null) return null;
        if (version is not null && versions.TryGetValue((garment, version), out var versioned)) return versioned;
        return Garments.GetValueOrDefault(garment);
    }
}

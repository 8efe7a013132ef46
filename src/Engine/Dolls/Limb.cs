using System.Numerics;

namespace Engine.Dolls;

/// <summary>One part of a body: what it hangs on, and what it can show.</summary>
/// <param name="Parent">The limb that it hangs on, by its place in the body; -1 for the first, which is the object Main.</param>
/// <param name="Joint">Where it hangs: a point of its parent's picture, in picture units from the top left.</param>
/// <param name="Order">Its place in the drawing order of the doll.</param>
/// <param name="Tint">The colour of the doll that its pictures are dyed in.</param>
/// <param name="Garments">By the words of the wardrobe; null shows nothing.</param>
internal sealed record Limb(string Name, int Parent, Vector2 Joint, int Order, string? Tint, IReadOnlyDictionary<string, Garment?> Garments)
{
    private readonly Dictionary<(string Word, string Version), Garment?> versions =
        Garments.Where(entry => entry.Key.Contains('_')).ToDictionary(entry => (entry.Key[..entry.Key.LastIndexOf('_')], entry.Key[(entry.Key.LastIndexOf('_') + 1)..]), entry => entry.Value);

    /// <summary>Where a held thing sits on pictures that don't say it, from the point that this limb hangs on.</summary>
    public Vector2 Grip { get; init; }

    /// <summary>It hangs on a grip in place of a joint: that of the first of these limbs whose picture has one, else that of the last.</summary>
    public IReadOnlyList<string> Holders { get; init; } = [];

    /// <summary>The share in which it slides along when its parent looks aside.</summary>
    public float Slide { get; init; }

    /// <summary>It can stay on the floor, and its parent reaches for it.</summary>
    public bool IsFoot { get; init; }

    /// <summary>Clips may show anything on it at any time.</summary>
    public bool IsLively { get; init; }

    /// <summary>New clothes for it take the place of all that a doll came in.</summary>
    public bool CarriesOutfit { get; init; }

    /// <summary>What it shows for a word, in a version if there is one.</summary>
    public Garment? Find(string? word, string? version)
    {
        if (word is null) return null;
        return version is not null && versions.TryGetValue((word, version), out var special) ? special : Garments.GetValueOrDefault(word);
    }
}

using System.Numerics;

namespace Engine.Animation;

/// <summary>One part of a body: what it hangs on, and what it can show.</summary>
/// <param name="Parent">The limb that it hangs on, by its place in the body; -1 for the first, which is the object Main.</param>
/// <param name="Joint">Where it hangs: a point of its parent's picture, in picture units from the top left.</param>
/// <param name="Order">Its place in the drawing order of the doll.</param>
/// <param name="Garments">By the words of the wardrobe; null shows nothing.</param>
internal sealed record Limb(string Name, int Parent, Vector2 Joint, int Order, Tint Tint, IReadOnlyDictionary<string, Garment?> Garments)
{
    private readonly Dictionary<(string Word, string Version), Garment?> versions =
        Garments.Where(entry => entry.Key.Contains('_')).ToDictionary(entry => (entry.Key[..entry.Key.LastIndexOf('_')], entry.Key[(entry.Key.LastIndexOf('_') + 1)..]), entry => entry.Value);

    /// <summary>Of an arm whose pictures show no hand, or that has none: where a held thing sits, from the point that the arm hangs on.</summary>
    public Vector2 Grip { get; init; }

    /// <summary>What it shows for a word, in a version if there is one.</summary>
    public Garment? Find(string? word, string? version)
    {
        if (word is null) return null;
        return version is not null && versions.TryGetValue((word, version), out var special) ? special : Garments.GetValueOrDefault(word);
    }
}

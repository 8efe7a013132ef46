using Engine.Objects;

namespace Engine.Content;

/// <summary>
/// A set-up field that names an asset or a template without loading it. It may be empty.
/// </summary>
/// <param name="Key">What content calls it; null when nothing was set.</param>
public readonly record struct AssetReference<T>(string? Key) where T : class
{
    /// <summary>It was set, and content has such an asset.</summary>
    public bool IsValid => Assets.Exists<T>(Key);

    /// <summary>Loads it; an empty or unknown one fails in a later frame.</summary>
    public Load<T> Load() => Assets.Load<T>(Key ?? "");

    public override string ToString() => Key ?? "";
}

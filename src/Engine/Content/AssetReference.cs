using Engine.Objects;

namespace Engine.Content;

/// <summary>The key of an asset or a template, which is only loaded when asked for.</summary>
/// <param name="Key">The key in content; null if none was set.</param>
public readonly record struct AssetReference<T>(string? Key) where T : class
{
    /// <summary>Whether a key is set and content has such an asset.</summary>
    public bool IsValid => Assets.Exists<T>(Key);

    /// <summary>Loads the asset. The load fails if the key is empty or unknown.</summary>
    public Load<T> Load() => Assets.Load<T>(Key ?? "");

    public override string ToString() => Key ?? "";
}

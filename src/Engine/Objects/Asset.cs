namespace Engine.Objects;

/// <summary>
/// Shared data from content: a channel, a list, a skin, a picture. One object a key for the whole run, so it is compared by identity.
/// Copies of scene objects share it.
/// </summary>
public abstract class Asset
{
    /// <summary>The key that content knows it by; what is made while playing gives itself one.</summary>
    public string Key { get; protected internal set; } = "";

    /// <summary>The last part of the key.</summary>
    public string Name => Key[(Key.LastIndexOf('/') + 1)..];

    public override string ToString() => $"{GetType().Name} {Key}";
}

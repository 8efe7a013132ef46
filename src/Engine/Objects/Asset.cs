namespace Engine.Objects;

/// <summary>
/// Shared data from content, such as a list, a skin or a picture.
/// Each key has a single instance, which copies of objects share, so assets are compared by reference.
/// </summary>
public abstract class Asset
{
    /// <summary>The key that identifies the asset in content. Assets that are made while playing set their own.</summary>
    public string Key { get; protected internal set; } = "";

    /// <summary>The last part of the key.</summary>
    public string Name => Key[(Key.LastIndexOf('/') + 1)..];

    public override string ToString() => $"{GetType().Name} {Key}";
}

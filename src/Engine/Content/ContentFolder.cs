namespace Engine.Content;

/// <summary>One folder of content: the built-in one, one that a player adds at the start, or a scene pack.</summary>
public sealed class ContentFolder
{
    internal ContentFolder(string path) => Path = System.IO.Path.GetFullPath(path);

    public string Path { get; }

    public string Name => System.IO.Path.GetFileName(Path);

    public override string ToString() => Path;
}

namespace Engine.Content;

/// <summary>Content folders stacked in order: whatever several of them have is taken from the first.</summary>
public sealed class Catalogue
{
    private Catalogue(IReadOnlyList<ContentFolder> folders) => Folders = folders;

    public IReadOnlyList<ContentFolder> Folders { get; }

    public static Catalogue Open(IEnumerable<string> folders) => new([.. folders.Select(folder => new ContentFolder(folder))]);

    /// <summary>A file by its path below a content folder, such as <c>sounds/pop.wav</c>, or null.</summary>
    public string? Find(string path) => Folders.Select(folder => Path.Combine(folder.Path, path)).FirstOrDefault(File.Exists);

    internal Catalogue With(ContentFolder pack) => new([.. Folders, pack]);
}

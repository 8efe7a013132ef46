using Engine.Drawing;

namespace Engine.Content;

/// <summary>A folder of content: the built-in one, one given at the start, or a downloaded pack.</summary>
public sealed class ContentFolder
{
    private readonly ContentErrors errors;
    private readonly Dictionary<string, MapNode> templates = [];
    private readonly List<AssetDefinition> assets = [];
    private readonly Lazy<PicturePack> pictures;

    private ContentFolder(string path, ContentErrors errors, bool isDownloaded)
    {
        Path = System.IO.Path.TrimEndingDirectorySeparator(System.IO.Path.GetFullPath(path));
        this.errors = errors;
        pictures = new Lazy<PicturePack>(() => PicturePack.Open(Path, isDownloaded));
        Scenes = FindFiles("scenes", ".json");
        Rooms = FindFiles("rooms", ".json");
        Sounds = FindFiles("sounds", ".wav");
    }

    public string Path { get; }

    public string Name => System.IO.Path.GetFileName(Path);

    /// <summary>The scene files by scene name.</summary>
    public IReadOnlyDictionary<string, string> Scenes { get; }

    /// <summary>The room files by scene name.</summary>
    public IReadOnlyDictionary<string, string> Rooms { get; }

    /// <summary>The sound files by sound name.</summary>
    public IReadOnlyDictionary<string, string> Sounds { get; }

    public PicturePack Pictures => pictures.Value;

    internal IReadOnlyDictionary<string, MapNode> Templates => templates;

    internal IEnumerable<string> PlaceableTemplates => templates.Keys.Where(IsPlaceable);

    internal IReadOnlyList<AssetDefinition> Assets => assets;

    public override string ToString() => Path;

    /// <summary>Whether a template can be placed. Those whose key begins with a lower-case letter can only be extended.</summary>
    internal static bool IsPlaceable(string templateKey) => templateKey.Length > 0 && !char.IsLower(templateKey[0]);

    internal static ContentFolder Open(string path, ContentErrors errors, bool isDownloaded = false)
    {
        var folder = new ContentFolder(path, errors, isDownloaded);
        if (!Directory.Exists(path)) errors.Report(new Origin(path, 0), "There is no such folder of content");
        foreach (var file in folder.FindFiles("templates", ".json").Values) folder.ReadTemplates(file);
        foreach (var file in folder.FindFiles("assets", ".json").Values) folder.ReadAssets(file);
        return folder;
    }

    /// <summary>
    /// Returns the full path of a file, given by its relative path. Returns null if it doesn't exist or is outside the folder.
    /// </summary>
    public string? Find(string path)
    {
        var full = System.IO.Path.GetFullPath(System.IO.Path.Combine(Path, path));
        return full.StartsWith(Path + System.IO.Path.DirectorySeparatorChar, StringComparison.Ordinal) && File.Exists(full) ? full : null;
    }

    /// <summary>Returns the files of a subfolder by their names without extension, in the order of their paths.</summary>
    public IReadOnlyDictionary<string, string> FindFiles(string subfolder, string extension)
    {
        var found = new OrderedDictionary<string, string>();
        var folder = System.IO.Path.Combine(Path, subfolder);
        if (!Directory.Exists(folder)) return found;
        foreach (var file in Directory.EnumerateFiles(folder, "*" + extension, SearchOption.AllDirectories).Order(StringComparer.Ordinal))
        {
            var name = System.IO.Path.GetFileNameWithoutExtension(file);
            if (!found.TryAdd(name, file))
                errors.Report(new Origin(GetShortPath(file), 0), $"There is another \"{name}\" in {GetShortPath(found[name])}");
        }
        return found;
    }

    /// <summary>Reads a file of independent entries. Those that can't be read are reported and left out.</summary>
    internal MapNode ReadEntries(string file) =>
        ReadBytes(file) is { } text
            ? NodeReader.ReadEntries(GetShortPath(file), text, errors.Report)
            : MapNode.Empty(new Origin(GetShortPath(file), 0));

    /// <summary>Reads a file that is useless if a part is missing.</summary>
    /// <exception cref="ContentException">The file is damaged or can't be read.</exception>
    internal Node ReadWhole(string file) =>
        NodeReader.Read(
            GetShortPath(file),
            ReadBytes(file) ?? throw new ContentException(new Origin(GetShortPath(file), 0), "This file can't be read"),
            errors.Report);

    private void ReadTemplates(string file)
    {
        foreach (var (key, node) in ReadEntries(file).Entries)
        {
            if (node is not MapNode template) errors.Report(node.Origin, $"Template \"{key}\" must be a map, not {node.Describe()}");
            else if (!templates.TryAdd(key, template))
                errors.Report(node.Origin, $"There is another template \"{key}\" at {templates[key].Origin}");
        }
    }

    private void ReadAssets(string file)
    {
        foreach (var (type, group) in ReadEntries(file).Entries)
        {
            if (group is not MapNode { Entries: var entries })
            {
                errors.Report(group.Origin, $"{type} must be a map of keys, not {group.Describe()}");
                continue;
            }
            foreach (var (key, node) in entries)
            {
                if (node is MapNode values) assets.Add(new AssetDefinition(this, type, key, values));
                else errors.Report(node.Origin, $"{type} \"{key}\" must be a map of its fields, not {node.Describe()}");
            }
        }
    }

    private byte[]? ReadBytes(string file)
    {
        try { return File.ReadAllBytes(file); }
        catch (Exception failure) when (failure is IOException or UnauthorizedAccessException)
        {
            errors.Report(new Origin(GetShortPath(file), 0), failure.Message);
            return null;
        }
    }

    /// <summary>
    /// Returns the path for messages: relative to the current directory if the file is below it. For a copy in the build folder, it is
    /// the path of the original.
    /// </summary>
    internal static string GetShortPath(string file)
    {
        var relative = System.IO.Path.GetRelativePath(Directory.GetCurrentDirectory(), file);
        if (relative.StartsWith($"build{System.IO.Path.DirectorySeparatorChar}", StringComparison.Ordinal)
            && relative[6..] is var source && File.Exists(source))
            return source;
        return relative.StartsWith("..", StringComparison.Ordinal) ? file : relative;
    }
}

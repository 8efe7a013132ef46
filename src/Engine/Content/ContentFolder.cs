using Engine.Drawing;

namespace Engine.Content;

/// <summary>One folder of content: the built-in one, one that a player adds at the start, or a scene pack.</summary>
public sealed class ContentFolder
{
    private readonly Faults faults;
    private readonly Dictionary<string, MapNode> templates = [];
    private readonly List<AssetText> assets = [];
    private readonly Lazy<PicturePack> pictures;

    private ContentFolder(string path, Faults faults, bool isDownloaded)
    {
        Path = System.IO.Path.TrimEndingDirectorySeparator(System.IO.Path.GetFullPath(path));
        this.faults = faults;
        pictures = new Lazy<PicturePack>(() => PicturePack.Open(Path, isDownloaded));
        Scenes = Files("scenes", ".json");
        Rooms = Files("rooms", ".json");
        Sounds = Files("sounds", ".wav");
    }

    public string Path { get; }

    public string Name => System.IO.Path.GetFileName(Path);

    /// <summary>Scene files by the names of their scenes.</summary>
    public IReadOnlyDictionary<string, string> Scenes { get; }

    /// <summary>Room files by the names of their scenes.</summary>
    public IReadOnlyDictionary<string, string> Rooms { get; }

    /// <summary>Sound files by the names of their sounds.</summary>
    public IReadOnlyDictionary<string, string> Sounds { get; }

    public PicturePack Pictures => pictures.Value;

    internal IReadOnlyDictionary<string, MapNode> Templates => templates;

    internal IEnumerable<string> PlaceableTemplates => templates.Keys.Where(IsPlaceable);

    internal IReadOnlyList<AssetText> Assets => assets;

    public override string ToString() => Path;

    /// <summary>Templates with a small letter are only there to be extended; all others can be placed.</summary>
    internal static bool IsPlaceable(string templateKey) => templateKey.Length > 0 && !char.IsLower(templateKey[0]);

    internal static ContentFolder Open(string path, Faults faults, bool isDownloaded = false)
    {
        var folder = new ContentFolder(path, faults, isDownloaded);
        if (!Directory.Exists(path)) faults.Report(new Origin(path, 0), "There is no such folder of content");
        foreach (var file in folder.Files("templates", ".json").Values) folder.ReadTemplates(file);
        foreach (var file in folder.Files("assets", ".json").Values) folder.ReadAssets(file);
        return folder;
    }

    /// <summary>A file by its path below the folder, or null. A path that leads out of the folder finds nothing.</summary>
    public string? Find(string path)
    {
        var full = System.IO.Path.GetFullPath(System.IO.Path.Combine(Path, path));
        return full.StartsWith(Path + System.IO.Path.DirectorySeparatorChar, StringComparison.Ordinal) && File.Exists(full) ? full : null;
    }

    /// <summary>Files of a kind by their names without folder and ending, in the order of their paths.</summary>
    public IReadOnlyDictionary<string, string> Files(string subfolder, string ending)
    {
        var found = new OrderedDictionary<string, string>();
        var folder = System.IO.Path.Combine(Path, subfolder);
        if (!Directory.Exists(folder)) return found;
        foreach (var file in Directory.EnumerateFiles(folder, "*" + ending, SearchOption.AllDirectories).Order(StringComparer.Ordinal))
        {
            var name = System.IO.Path.GetFileNameWithoutExtension(file);
            if (!found.TryAdd(name, file)) faults.Report(new Origin(ShortPath(file), 0), $"There is another \"{name}\" in {ShortPath(found[name])}");
        }
        return found;
    }

    /// <summary>Reads a file of which every entry stands for itself; what can't be read is reported and left out.</summary>
    internal MapNode ReadEntries(string file) =>
        ReadBytes(file) is { } text ? NodeReader.ReadEntries(ShortPath(file), text, faults.Report) : MapNode.Empty(new Origin(ShortPath(file), 0));

    /// <summary>Reads a file that only makes sense as a whole.</summary>
    /// <exception cref="ContentException">It can't be read to its end.</exception>
    internal Node ReadWhole(string file) =>
        NodeReader.Read(ShortPath(file), ReadBytes(file) ?? throw new ContentException(new Origin(ShortPath(file), 0), "This file can't be read"), faults.Report);

    private void ReadTemplates(string file)
    {
        foreach (var (key, node) in ReadEntries(file).Entries)
        {
            if (node is not MapNode template) faults.Report(node.Origin, $"Template \"{key}\" must be a map, not {node.Describe()}");
            else if (!templates.TryAdd(key, template)) faults.Report(node.Origin, $"There is another template \"{key}\" at {templates[key].Origin}");
        }
    }

    private void ReadAssets(string file)
    {
        foreach (var (type, group) in ReadEntries(file).Entries)
        {
            if (group is not MapNode { Entries: var entries })
            {
                faults.Report(group.Origin, $"{type} must be a map of keys, not {group.Describe()}");
                continue;
            }
            foreach (var (key, node) in entries)
            {
                if (node is MapNode values) assets.Add(new AssetText(this, type, key, values));
                else faults.Report(node.Origin, $"{type} \"{key}\" must be a map of its fields, not {node.Describe()}");
            }
        }
    }

    private byte[]? ReadBytes(string file)
    {
        try { return File.ReadAllBytes(file); }
        catch (Exception failure) when (failure is IOException or UnauthorizedAccessException)
        {
            faults.Report(new Origin(ShortPath(file), 0), failure.Message);
            return null;
        }
    }

    /// <summary>As somebody would type it who stands where the game was started. What the build has copied is to be mended where it came from.</summary>
    internal static string ShortPath(string file)
    {
        var relative = System.IO.Path.GetRelativePath(Directory.GetCurrentDirectory(), file);
        if (relative.StartsWith($"build{System.IO.Path.DirectorySeparatorChar}", StringComparison.Ordinal) && relative[6..] is var source && File.Exists(source)) return source;
        return relative.StartsWith("..", StringComparison.Ordinal) ? file : relative;
    }
}

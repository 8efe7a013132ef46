using Engine.Audio;
using Engine.Drawing;
using Engine.Objects;

namespace Engine.Content;

/// <summary>The content folders in order; earlier ones override later ones. Immutable: adding a pack returns a new catalogue.</summary>
internal sealed class Catalogue
{
    private readonly ContentFolder? builtIn;
    private readonly ClassNames assetClasses;
    private readonly OrderedDictionary<string, ContentFolder> placeableTemplates = [];
    private readonly Dictionary<Type, OrderedDictionary<string, AssetDefinition>> assets = [];

    private Catalogue(IReadOnlyList<ContentFolder> folders, ContentFolder? builtIn, ClassNames assetClasses, ContentErrors errors)
    {
        Folders = folders;
        this.builtIn = builtIn;
        this.assetClasses = assetClasses;
        foreach (var folder in folders)
        {
            foreach (var key in folder.PlaceableTemplates) placeableTemplates.TryAdd(key, folder);
            foreach (var asset in folder.Assets) Add(asset, errors);
        }
    }

    public IReadOnlyList<ContentFolder> Folders { get; }

    /// <summary>The templates that can be placed, each with the folder that it is taken from.</summary>
    public IReadOnlyDictionary<string, ContentFolder> PlaceableTemplates => placeableTemplates;

    /// <summary>The types that have assets.</summary>
    public IEnumerable<Type> AssetTypes => assets.Keys;

    public static Catalogue Open(IEnumerable<string> paths, ContentErrors errors)
    {
        var folders = paths.Select(path => ContentFolder.Open(path, errors)).ToList();
        return new Catalogue(folders, folders.LastOrDefault(), ClassNames.Of<Asset>(), errors);
    }

    public Catalogue With(ContentFolder pack, ContentErrors errors) =>
        new([.. Folders.Where(folder => folder.Path != pack.Path), pack], builtIn, assetClasses, errors);

    /// <summary>
    /// Returns the folder that a template is taken from. For templates that can only be extended, <paramref name="near"/> comes first,
    /// since two packs may have different ones of the same name.
    /// </summary>
    public ContentFolder? FindTemplateFolder(string key, ContentFolder? near)
    {
        if (ContentFolder.IsPlaceable(key)) return placeableTemplates.GetValueOrDefault(key);
        return near?.Templates.ContainsKey(key) is true ? near : Folders.FirstOrDefault(folder => folder.Templates.ContainsKey(key));
    }

    /// <summary>Returns the full path of a file, given by its path relative to a content folder, or null.</summary>
    public string? Find(string path) => Folders.Select(folder => folder.Find(path)).FirstOrDefault(file => file is not null);

    /// <summary>
    /// Returns the scene's index in the built-in folder, which is the last of those given at the start; -1 for all other scenes.
    /// </summary>
    public int IndexOfScene(string name) => builtIn is null ? -1 : builtIn.Scenes.Keys.Order(StringComparer.Ordinal).ToList().IndexOf(name);

    /// <summary>Returns the assets of a type and of types derived from it.</summary>
    public IEnumerable<AssetDefinition> GetAssets(Type type) =>
        assets.Where(group => group.Key.IsAssignableTo(type)).SelectMany(group => group.Value.Values);

    public (Type Type, AssetDefinition Definition)? FindAsset(Type type, string key)
    {
        foreach (var (assetType, group) in assets)
            if (assetType.IsAssignableTo(type) && group.TryGetValue(key, out var definition)) return (assetType, definition);
        return null;
    }

    /// <summary>Returns the first folder that has a file for an asset of this type and name, or null.</summary>
    public ContentFolder? FindFolder(Type type, string name)
    {
        if (FileAssets.Of(type) is not { } files) return null;
        foreach (var folder in Folders)
            if (files.Has(folder, name)) return folder;
        return null;
    }

    /// <summary>Returns the names of all files that are assets of this type.</summary>
    public IEnumerable<string> GetFileNames(Type type) =>
        FileAssets.Of(type) is { } files ? Folders.SelectMany(files.Names).Distinct() : [];

    /// <summary>Reports what players never get from a pack, because an earlier folder has something of the same name.</summary>
    public void ReportOverridden(ContentFolder pack, ContentErrors errors)
    {
        foreach (var key in pack.PlaceableTemplates) Report("template", key, pack.Templates[key].Origin, placeableTemplates[key]);
        foreach (var asset in pack.Assets)
            if (assetClasses.Find(asset.TypeName, out _) is { } type)
                Report(asset.TypeName, asset.Key, asset.Values.Origin, assets[type][asset.Key].Folder);
        foreach (var type in new[] { typeof(Picture), typeof(Sound) })
            foreach (var name in FileAssets.Of(type)!.Names(pack))
                Report(type.Name, name, new Origin(ContentFolder.GetShortPath(pack.Path), 0), FindFolder(type, name)!);

        void Report(string type, string key, Origin unused, ContentFolder used)
        {
            if (used != pack) errors.Report(unused, $"The {type} \"{key}\" in {used.Name} is used instead of this one");
        }
    }

    private void Add(AssetDefinition asset, ContentErrors errors)
    {
        if (assetClasses.Find(asset.TypeName, out var problem) is not { } type)
        {
            errors.Report(asset.Values.Origin, problem);
            return;
        }
        if (!assets.TryGetValue(type, out var group)) assets[type] = group = [];
        if (!group.TryAdd(asset.Key, asset) && group[asset.Key].Folder == asset.Folder)
            errors.Report(asset.Values.Origin, $"There is another {asset.TypeName} \"{asset.Key}\" at {group[asset.Key].Values.Origin}");
    }
}

using System.Collections.Concurrent;
using System.Numerics;
using Engine.Animation;
using Engine.Drawing;
using Engine.Objects;

namespace Engine.Content;

/// <summary>
/// What has been made from a catalogue so far: one object a key. Making runs on any thread, one at a time; what is made
/// doesn't change any more, so it can be read without waiting.
/// </summary>
internal sealed class Library
{
    private readonly Lock making = new();
    private readonly ClassNames componentClasses = ClassNames.Of<Component>();
    private readonly ConcurrentDictionary<(Type Type, string Key), object> made = new(); // wholly, so that nobody has to wait for it
    private readonly Dictionary<(Type Type, string Key), Asset> assets = [];
    private readonly Dictionary<string, SceneObject> templates = [];
    private readonly Values values;
    private readonly CallReader liveCalls;
    private volatile Catalogue catalogue;
    private Blueprints blueprints;

    /// <param name="isChecking">Asks every component that is made whether it is used as it should be.</param>
    public Library(IEnumerable<string> folders, bool isChecking = false)
    {
        IsChecking = isChecking;
        catalogue = Catalogue.Open(folders, Faults);
        blueprints = new Blueprints(catalogue, componentClasses, Faults);
        values = new Values(this, Faults);
        Calls = new CallReader(values, Faults);
        liveCalls = new CallReader(values, Faults);
        Clips.Clear();
        Clips.Report = Faults.Report;
        foreach (var folder in catalogue.Folders) AddAnimations(folder);
    }

    // Made before any other library, and never after one: each takes the place of the one before, animations included.
    static Library() => Empty = new Library([]);

    public static Library Empty { get; }

    /// <summary>Everything is made only to see what is wrong with it.</summary>
    public bool IsChecking { get; }

    public Faults Faults { get; } = new();

    public Catalogue Catalogue => catalogue;

    public CallReader Calls { get; }

    /// <summary>What a type is called in messages.</summary>
    public static string NameOf(Type type) => type == typeof(SceneObject) ? "template" : type.Name;

    public ContentFolder AddPack(string path)
    {
        var pack = ContentFolder.Open(path, Faults, isDownloaded: true);
        lock (making)
        {
            AddAnimations(pack);
            catalogue = catalogue.With(pack, Faults);
            blueprints = new Blueprints(catalogue, componentClasses, Faults);
        }
        return pack;
    }

    /// <summary>Whether anything that was made so far extends a template.</summary>
    public bool IsExtended(MapNode template) => blueprints.IsExtended(template);

    public bool Has(Type type, string key)
    {
        if (type == typeof(SceneObject)) return catalogue.Templates.ContainsKey(key);
        return catalogue.Asset(type, key) is not null || catalogue.FolderOf(type, key) is not null;
    }

    public IReadOnlyList<string> Keys(Type type)
    {
        if (type == typeof(SceneObject)) return [.. catalogue.Templates.Keys];
        return [.. catalogue.Assets(type).Select(asset => asset.Key), .. catalogue.FileNames(type)];
    }

    /// <summary>An asset, or the tree of a template; null if content has no such thing.</summary>
    public object? Find(Type type, string key)
    {
        if (made.TryGetValue((type, key), out var known)) return known;
        lock (making)
        {
            object? found = type == typeof(SceneObject) ? Template(key) : Asset(type, key);
            if (found is not null) made[(type, key)] = found;
            return found;
        }
    }

    /// <exception cref="KeyNotFoundException">Content has no such thing.</exception>
    public object Get(Type type, string key) => Find(type, key) ?? throw new KeyNotFoundException($"There is no {NameOf(type)} \"{key}\"");

    /// <summary>The tree of a template; null if there is none that could be placed.</summary>
    public SceneObject? Template(string key)
    {
        using var _ = making.EnterScope();
        if (templates.TryGetValue(key, out var known)) return known;
        if (!ContentFolder.IsPlaceable(key) || blueprints.Template(key) is not { } blueprint) return null;
        var builder = new TreeBuilder(values, componentClasses, Faults);
        var tree = builder.Outline(key, blueprint, key);
        // Known before it is filled: templates may refer to one another.
        templates[key] = tree;
        Finish(builder, tree, isScene: false);
        return tree;
    }

    /// <summary>The asset that a value names.</summary>
    /// <exception cref="ContentException">There is none.</exception>
    public Asset Asset(Type type, Node node)
    {
        var key = PlainValues.Text(node);
        using var _ = making.EnterScope();
        if (Asset(type, key) is { } asset) return asset;
        var problem = $"There is no {NameOf(type)} \"{key}\"";
        if (type != typeof(Picture)) throw new ContentException(node.Origin, problem);
        // Something is shown all the same, so that the thing can be found and mended.
        Faults.Report(node.Origin, problem);
        return assets[(type, key)] = Picture.FromPack(catalogue.Folders[0].Pictures, key);
    }

    public SceneObject Scene(string name)
    {
        var folder = catalogue.Folders.FirstOrDefault(folder => folder.Scenes.ContainsKey(name)) ?? throw new KeyNotFoundException($"There is no scene \"{name}\"");
        if (folder.ReadWhole(folder.Scenes[name]) is not MapNode written) throw new ContentException(new Origin(folder.Scenes[name], 1), "A scene must be a map: { }");
        lock (making)
        {
            var builder = new TreeBuilder(values, componentClasses, Faults);
            var tree = SceneObject.Detached(name);
            var things = blueprints.Scene(folder, name, written).Entries;
            foreach (var (key, node) in things)
            {
                if (key[0] == '#' && node is MapNode thing) builder.OutlineChild(tree, key[1..], thing, key[1..]);
                else Faults.Report(node.Origin, $"A scene holds only objects (#Name) and \"extends\", not \"{key}\"");
            }
            Finish(builder, tree, isScene: true);
            foreach (var (key, node) in things)
                if (node is MapNode thing && thing["at"] is null && thing["spot"] is null) LieInTheMiddle(tree.Child(key[1..]));
            return tree;
        }
    }

    public Room? Room(string name)
    {
        if (catalogue.Folders.FirstOrDefault(folder => folder.Rooms.ContainsKey(name)) is not { } folder) return null;
        var written = folder.ReadWhole(folder.Rooms[name]);
        lock (making) return new RoomReader(this, Faults).Read(name, written);
    }

    /// <exception cref="ContentException">It is no value of this type.</exception>
    public T Read<T>(Node node) => (T)values.Read(node, typeof(T), default)!;

    public Load<SceneObject> Instantiate(string key, Vector3? position, SceneObject? parent)
    {
        var load = Loads.Start(() => Copies.MakeDetached((SceneObject)Get(typeof(SceneObject), key)));
        // Heard first, so whoever asked finds it in its place.
        load.Completed += _ =>
        {
            if (load.Result is not { } copy) return;
            if (parent is null) copy.Settle(Scenes.Active);
            else copy.Hang(parent);
            if (position is { } place) copy.Position = place;
            copy.WakeIfDue();
        };
        return load;
    }

    /// <summary>A call seen from a living object. It doesn't wait for what is being made meanwhile, unless it names an asset.</summary>
    public Interaction? Call(SceneObject from, Node text, bool isMute)
    {
        try
        {
            var call = liveCalls.Read(text, new Viewpoint(from, from.Name));
            liveCalls.CheckTriggers();
            return call;
        }
        catch (ContentException fault)
        {
            if (!isMute) Faults.Report(fault);
            return null;
        }
    }

    private static void AddAnimations(ContentFolder folder)
    {
        foreach (var file in folder.Files("animations", ".json").Values) Clips.Add(ContentFolder.ShortPath(file), File.ReadAllText(file));
        if (folder.Find("art/people/rig.json") is { } rig) Clips.AddRig(ContentFolder.ShortPath(rig), File.ReadAllText(rig));
    }

    private Asset? Asset(Type type, string key)
    {
        if (assets.TryGetValue((type, key), out var known)) return known;
        if (catalogue.FolderOf(type, key) is { } folder) return FileAssets.Of(type)!.Make(folder, key) is { } file ? assets[(type, key)] = file : null;
        if (catalogue.Asset(type, key) is not var (concrete, text)) return null;
        if (concrete != type) return Asset(concrete, key) is { } same ? assets[(type, key)] = same : null;
        var asset = (Asset)Activator.CreateInstance(type, nonPublic: true)!;
        asset.Key = key;
        // Known before it is filled: assets may refer to one another.
        assets[(type, key)] = asset;
        values.Fill(asset, ComponentType.Of(type).SetupFields, text.Values, new Viewpoint(null, key, MayComeLater: !IsChecking && type.IsDefined(typeof(AnnouncesPackAttribute), inherit: false)));
        if (IsChecking && asset is IContentChecked own)
            foreach (var problem in own.FindFaults(isInScene: false)) Faults.Report(text.Values.Origin, problem);
        if (asset is IListsTemplates list) list.AddTemplates([.. text.Folder.PlaceableTemplates.Select(Outline)]);
        return asset;
    }

    private TemplateOutline Outline(string key) => new(key, blueprints.Template(key)!, componentClasses);

    private void Finish(TreeBuilder builder, SceneObject tree, bool isScene)
    {
        builder.Fill();
        if (IsChecking) builder.Check(isScene);
        Calls.CheckTriggers();
        JoinLayers(tree);
        // Places are worked out now, so that any thread can read them later without changing anything.
        SettlePlaces(tree);
    }

    /// <summary>The front of a crate lies on the layer of its back, unless it says otherwise.</summary>
    private static void JoinLayers(SceneObject tree)
    {
        foreach (var sprite in tree.AllBelow<Sprite>(inactiveToo: true))
            if (!sprite.HasOwnLayer && sprite.Object.Parent?.FindAbove<Sprite>() is { HasOwnLayer: true } behind) sprite.Layer = behind.Layer;
    }

    /// <summary>A picture of the scene that is given a size but no place, such as its bounds, spreads around the middle of the world.</summary>
    private static void LieInTheMiddle(SceneObject? thing)
    {
        if (thing?.Get<Sprite>() is { Size: not null } sprite) thing.LocalPosition = new Vector3(-sprite.LocalBounds.Center, 0);
    }

    private static void SettlePlaces(SceneObject thing)
    {
        _ = thing.ToWorld;
        foreach (var child in thing.Children) SettlePlaces(child);
    }
}

using System.Collections.Concurrent;
using System.Numerics;
using Engine.Animation;
using Engine.Drawing;
using Engine.Objects;

namespace Engine.Content;

/// <summary>
/// Creates assets and templates from a catalogue, one instance for each key.
/// Any thread may ask for them: one is created at a time, and finished ones never change, so they are read without a lock.
/// </summary>
internal sealed class Library
{
    private readonly Lock gate = new();
    private readonly ClassNames componentClasses = ClassNames.Of<Component>();
    private readonly ConcurrentDictionary<(Type Type, string Key), object> finished = new();
    private readonly Dictionary<(Type Type, string Key), Asset> assets = [];
    private readonly Dictionary<string, SceneObject> templates = [];
    private readonly ValueReader valueReader;
    private readonly CallReader sceneCallReader; // reads calls for objects in a scene, without the lock
    private volatile Catalogue catalogue;
    private TemplateMerger templateMerger;

    /// <param name="isChecking">Whether to let all components and assets check how content uses them.</param>
    public Library(IEnumerable<string> folders, bool isChecking = false)
    {
        IsChecking = isChecking;
        catalogue = Catalogue.Open(folders, Errors);
        templateMerger = new TemplateMerger(catalogue, componentClasses, Errors);
        valueReader = new ValueReader(this, Errors);
        CallReader = new CallReader(valueReader, Errors);
        sceneCallReader = new CallReader(valueReader, Errors);
        AnimationLibrary.Clear();
        AnimationLibrary.Report = Errors.Report;
        foreach (var folder in catalogue.Folders) AddAnimations(folder);
    }

    // A static constructor, so that this library is created before any other: each new one clears the animations of the previous one.
    static Library() => Empty = new Library([]);

    public static Library Empty { get; }

    /// <summary>Whether content is only created to find errors in it.</summary>
    public bool IsChecking { get; }

    public ContentErrors Errors { get; } = new();

    public Catalogue Catalogue => catalogue;

    public CallReader CallReader { get; }

    /// <summary>Returns the name of a type in messages.</summary>
    public static string GetTypeName(Type type) => type == typeof(SceneObject) ? "template" : type.Name;

    public ContentFolder AddPack(string path)
    {
        var pack = ContentFolder.Open(path, Errors, isDownloaded: true);
        lock (gate)
        {
            AddAnimations(pack);
            catalogue = catalogue.With(pack, Errors);
            templateMerger = new TemplateMerger(catalogue, componentClasses, Errors);
        }
        return pack;
    }

    /// <summary>Whether an object that was created so far extends this template.</summary>
    public bool IsExtended(MapNode template) => templateMerger.IsExtended(template);

    public bool Has(Type type, string key)
    {
        if (type == typeof(SceneObject)) return catalogue.PlaceableTemplates.ContainsKey(key);
        return catalogue.FindAsset(type, key) is not null || catalogue.FindFolder(type, key) is not null;
    }

    public IReadOnlyList<string> GetKeys(Type type)
    {
        if (type == typeof(SceneObject)) return [.. catalogue.PlaceableTemplates.Keys];
        return [.. catalogue.GetAssets(type).Select(asset => asset.Key), .. catalogue.GetFileNames(type)];
    }

    /// <summary>Returns an asset or the tree of a template, or null if there is none.</summary>
    public object? Find(Type type, string key)
    {
        if (finished.TryGetValue((type, key), out var known)) return known;
        lock (gate)
        {
            object? found = type == typeof(SceneObject) ? FindTemplate(key) : FindAsset(type, key);
            if (found is not null) finished[(type, key)] = found;
            return found;
        }
    }

    /// <exception cref="KeyNotFoundException">There is no such asset or template.</exception>
    public object Get(Type type, string key) =>
        Find(type, key) ?? throw new KeyNotFoundException($"There is no {GetTypeName(type)} \"{key}\"");

    /// <summary>Returns the tree of a template, or null if there is none that can be placed.</summary>
    public SceneObject? FindTemplate(string key)
    {
        using var _ = gate.EnterScope();
        if (templates.TryGetValue(key, out var known)) return known;
        if (!ContentFolder.IsPlaceable(key) || templateMerger.MergeTemplate(key) is not { } blueprint) return null;
        var builder = new TreeBuilder(valueReader, componentClasses, Errors);
        var tree = builder.CreateTree(key, blueprint, key);
        // Stored before it is filled, since templates may refer to one another.
        templates[key] = tree;
        Finish(builder, tree, isScene: false);
        return tree;
    }

    /// <summary>Returns the asset whose key is in the node.</summary>
    /// <exception cref="ContentException">There is no such asset.</exception>
    public Asset GetAsset(Type type, Node node)
    {
        var key = PlainValues.ReadText(node);
        using var _ = gate.EnterScope();
        if (FindAsset(type, key) is { } asset) return asset;
        var problem = $"There is no {GetTypeName(type)} \"{key}\"";
        if (type != typeof(Picture)) throw new ContentException(node.Origin, problem);
        // A substitute is shown, so that the object can be found and corrected.
        Errors.Report(node.Origin, problem);
        return assets[(type, key)] = Picture.FromPack(catalogue.Folders[0].Pictures, key);
    }

    public SceneObject BuildScene(string name)
    {
        var folder = catalogue.Folders.FirstOrDefault(folder => folder.Scenes.ContainsKey(name))
            ?? throw new KeyNotFoundException($"There is no scene \"{name}\"");
        if (folder.ReadWhole(folder.Scenes[name]) is not MapNode written)
            throw new ContentException(new Origin(folder.Scenes[name], 1), "A scene must be a map: { }");
        lock (gate)
        {
            var builder = new TreeBuilder(valueReader, componentClasses, Errors);
            var tree = SceneObject.Detached(name);
            var things = templateMerger.MergeScene(folder, name, written).Entries;
            foreach (var (key, node) in things)
            {
                if (key[0] == '#' && node is MapNode thing) builder.CreateChild(tree, key[1..], thing, key[1..]);
                else Errors.Report(node.Origin, $"A scene holds only objects (#Name) and \"extends\", not \"{key}\"");
            }
            Finish(builder, tree, isScene: true);
            foreach (var (key, node) in things)
                if (node is MapNode thing && thing["at"] is null && thing["spot"] is null) CenterOnOrigin(tree.Child(key[1..]));
            return tree;
        }
    }

    public Room? ReadRoom(string name)
    {
        if (catalogue.Folders.FirstOrDefault(folder => folder.Rooms.ContainsKey(name)) is not { } folder) return null;
        var written = folder.ReadWhole(folder.Rooms[name]);
        lock (gate) return new RoomReader(this, Errors).Read(name, written);
    }

    /// <exception cref="ContentException">The node can't be converted to this type.</exception>
    public T Read<T>(Node node) => (T)valueReader.Read(node, typeof(T), default)!;

    public Load<SceneObject> Instantiate(string key, Vector3? position, SceneObject? parent)
    {
        var load = Loads.Start(() => ObjectCopier.MakeDetached((SceneObject)Get(typeof(SceneObject), key)));
        // Subscribed before any caller can, so that callers find the copy in its scene and at its position.
        load.Completed += _ =>
        {
            if (load.Result is not { } copy) return;
            if (parent is null) copy.AddToScene(Scenes.Active);
            else copy.AddToParent(parent);
            if (position is { } newPosition) copy.Position = newPosition;
            copy.ActivateIfDue();
        };
        return load;
    }

    /// <summary>
    /// Reads a call for an object in a scene. It doesn't wait while other content is being created, unless the call names an asset.
    /// </summary>
    public Interaction? ReadCall(SceneObject from, Node text, bool ignoresErrors)
    {
        try
        {
            var call = sceneCallReader.Read(text, new ReadContext(from, from.Name));
            sceneCallReader.CheckTriggers();
            return call;
        }
        catch (ContentException fault)
        {
            if (!ignoresErrors) Errors.Report(fault);
            return null;
        }
    }

    private static void AddAnimations(ContentFolder folder)
    {
        foreach (var file in folder.FindFiles("animations", ".json").Values)
            AnimationLibrary.Add(ContentFolder.GetShortPath(file), File.ReadAllText(file));
        if (folder.Find("art/people/rig.json") is { } rig) AnimationLibrary.AddRig(ContentFolder.GetShortPath(rig), File.ReadAllText(rig));
    }

    private Asset? FindAsset(Type type, string key)
    {
        if (assets.TryGetValue((type, key), out var known)) return known;
        if (catalogue.FindFolder(type, key) is { } folder)
            return FileAssets.Of(type)!.Make(folder, key) is { } file ? assets[(type, key)] = file : null;
        if (catalogue.FindAsset(type, key) is not var (concrete, definition)) return null;
        if (concrete != type) return FindAsset(concrete, key) is { } same ? assets[(type, key)] = same : null;
        var asset = (Asset)Activator.CreateInstance(type, nonPublic: true)!;
        asset.Key = key;
        // Stored before it is filled, since assets may refer to one another.
        assets[(type, key)] = asset;
        var allowsMissingAssets = !IsChecking && type.IsDefined(typeof(AllowsMissingPacksAttribute), inherit: false);
        valueReader.Fill(asset, ComponentType.Of(type).SetupFields, definition.Values, new ReadContext(null, key, allowsMissingAssets));
        if (IsChecking && asset is IContentChecked checkable)
            foreach (var problem in checkable.FindFaults(isInScene: false)) Errors.Report(definition.Values.Origin, problem);
        if (asset is IListsTemplates list) list.AddTemplates([.. definition.Folder.PlaceableTemplates.Select(CreateOutline)]);
        return asset;
    }

    private TemplateOutline CreateOutline(string key) => new(key, templateMerger.MergeTemplate(key)!, componentClasses);

    private void Finish(TreeBuilder builder, SceneObject tree, bool isScene)
    {
        builder.Fill();
        if (IsChecking) builder.Check(isScene);
        CallReader.CheckTriggers();
        InheritLayers(tree);
        // Computes all transforms now, since reading them later, maybe on another thread, would change the tree.
        ComputeTransforms(tree);
    }

    /// <summary>
    /// Gives each sprite without a layer the layer of its nearest ancestor sprite, so that the front of a crate is in the crate's layer.
    /// </summary>
    private static void InheritLayers(SceneObject tree)
    {
        foreach (var sprite in tree.AllBelow<Sprite>(inactiveToo: true))
            if (!sprite.HasOwnLayer && sprite.Object.Parent?.FindAbove<Sprite>() is { HasOwnLayer: true } ancestor)
                sprite.Layer = ancestor.Layer;
    }

    /// <summary>Centres an object without a given position on the origin if its sprite has a size, as the bounds of a scene do.</summary>
    private static void CenterOnOrigin(SceneObject? thing)
    {
        if (thing?.Get<Sprite>() is { Size: not null } sprite) thing.LocalPosition = new Vector3(-sprite.LocalBounds.Center, 0);
    }

    private static void ComputeTransforms(SceneObject thing)
    {
        _ = thing.ToWorld;
        foreach (var child in thing.Children) ComputeTransforms(child);
    }
}

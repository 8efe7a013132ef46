using Engine;
using Engine.Content;
using Engine.Objects;
using Game.App.Storing;
using Game.WorldModel.Snapping;

namespace Game.WorldModel.DiyObjects;

/// <summary>The registry of all objects that players have made, and of the ready-made ones of the same kinds.</summary>
public sealed class DIYObjectLibrary : Component
{
    private static DIYObjectLibrary? instance;

    [Setup] private PreMadeDiyObjectsList? preMadeDiyObjectsList;
    [Setup] private SceneToPremadeObjectsList? catalogue;

    private readonly Dictionary<DiyObjectType, Dictionary<string, List<string>?>> typeToObjectDataMapNew = [];
    private readonly Dictionary<string, AssetReference<SceneObject>> premadeObjectsRefMap = [];
    private readonly HashSet<string> downloadedPremadeObjects = [];
    private readonly Dictionary<string, SceneObject> presetCharactersMap = [];
    private readonly Dictionary<(DiyObjectType Type, string Name), HashSet<SceneObject>> clonesMap = [];
    private bool hasInitialized;

    public static DIYObjectLibrary? Instance => instance.Alive();

    /// <summary>Whether some ready-made objects, which may stand in rooms, are still to be registered.</summary>
    public bool IsLoading => catalogue is { IsLoading: true };

    public IReadOnlySet<string> DownloadedPremadeObjects => downloadedPremadeObjects;

    /// <summary>Returns the part of an object's name that its maker typed, without "#" and the maker's id.</summary>
    public static string GetNameWithoutDeviceId(string name) => name.Split('#', 2)[0];

    protected override void OnCreated()
    {
        if (Instance is not null)
        {
            Destroy();
            return;
        }
        instance = this;
        Object.KeepAcrossScenes();
        Initialize();
    }

    public void Initialize()
    {
        if (hasInitialized) return;
        hasInitialized = true;
        if (preMadeDiyObjectsList is not null) AddPremadeObjects(preMadeDiyObjectsList, isDownloaded: false);
        catalogue?.RegisterAllWith(this);
    }

    public void AddPremadeObjects(PreMadeDiyObjectsList list, bool isDownloaded)
    {
        if (!hasInitialized)
        {
            Log.Error("Diy Object Lib - Adding objects without initializing");
            return;
        }
        list.Initialize();
        foreach (var data in list.InGameObjectsTypeData)
        {
            // Packs also list objects that came with the game.
            if (!isDownloaded) downloadedPremadeObjects.Remove(data.objectName);
            else if (!premadeObjectsRefMap.ContainsKey(data.objectName)) downloadedPremadeObjects.Add(data.objectName);
            AddGameObjectData(data.diyObjectType, null, data.objectName, isPreMade: true, data.assetRef);
        }
    }

    /// <summary>Registers an object: a player's with its files, a ready-made one with its template.</summary>
    public void AddGameObjectData(
        DiyObjectType type, SceneObject? gameObject, string name, bool isPreMade, AssetReference<SceneObject> assetRef = default)
    {
        if (!typeToObjectDataMapNew.TryGetValue(type, out var objects)) typeToObjectDataMapNew[type] = objects = [];
        objects[name] = isPreMade ? null : gameObject?.Get<DIYObject>()?.FileList;
        if (isPreMade && assetRef.Key is not null) premadeObjectsRefMap[name] = assetRef;
    }

    /// <summary>Registers a player's object that isn't in the scene, with its files.</summary>
    public void AddPlayerMadeObject(DiyObjectType type, string name, List<string> files)
    {
        AddGameObjectData(type, null, name, isPreMade: false);
        typeToObjectDataMapNew[type][name] = files;
    }

    public void AddPresetCharacter(SceneObject gameObject, string name)
    {
        if (!presetCharactersMap.TryAdd(name, gameObject)) return;
        gameObject.KeepAcrossScenes();
        if (gameObject.Get<DIYObject>() is { } diyObject) AddGameObjectData(diyObject.Type, gameObject, name, isPreMade: false);
    }

    /// <summary>Registers a copy of an object in the scene.</summary>
    public void AddClone(DiyObjectType type, SceneObject gameObject, string name)
    {
        if (!clonesMap.TryGetValue((type, name), out var clones)) clonesMap[(type, name)] = clones = [];
        clones.RemoveDestroyed(); // copies that were never active don't unregister themselves
        clones.Add(gameObject);
    }

    public void RemoveClone(DiyObjectType type, SceneObject gameObject, string name) => GetClones(type, name)?.Remove(gameObject);

    public bool HasGameObject(DiyObjectType type, string name) =>
        type == DiyObjectType.PresetCharacter
            ? presetCharactersMap.ContainsKey(name)
            : typeToObjectDataMapNew.GetValueOrDefault(type)?.ContainsKey(name) == true;

    public List<string>? GetObjectFiles(DiyObjectType type, string name) =>
        typeToObjectDataMapNew.GetValueOrDefault(type)?.GetValueOrDefault(name);

    public HashSet<SceneObject>? GetClones(DiyObjectType type, string name) => clonesMap.GetValueOrDefault((type, name));

    /// <summary>Returns the display names of all player-made objects of a kind, ignoring case. All characters are one kind here.</summary>
    public IReadOnlySet<string> GetTakenNamesFor(DiyObjectType type) =>
        FindNamesOfGroup(type).Where(known => !IsPremadeObject(known.Name)).Select(known =>
        {
            if (presetCharactersMap.GetValueOrDefault(known.Name).Alive()?.Get<DIYObject>() is { } dressed) return dressed.DisplayName;
            DIYEditorList.GetSavedDisplayName(known.Type, known.Name, out var displayName);
            return displayName;
        }).ToHashSet(StringComparer.OrdinalIgnoreCase);

    /// <summary>
    /// Returns a name for a new object that no object of any kind has or had.
    /// Objects with the same name would share their files, and the gallery would take one for the other.
    /// </summary>
    public string MakeName(string enteredName) =>
        UniqueNames.MakeFor(enteredName, typeToObjectDataMapNew.Values.SelectMany(static known => known.Keys));

    public bool IsPremadeObject(string name) => premadeObjectsRefMap.ContainsKey(name) || downloadedPremadeObjects.Contains(name);

    /// <summary>Returns the template of a ready-made object, null if it is unknown.</summary>
    public SceneObject? GetPremadeObject(string name) =>
        premadeObjectsRefMap.TryGetValue(name, out var reference) && reference.IsValid ? Assets.Get<SceneObject>(reference.Key!) : null;

    public SceneObject? GetPresetCharacter(string name)
    {
        if (presetCharactersMap.GetValueOrDefault(name).Alive() is { } character) return character;
        Log.Error($"Preset Character - '{name}' not found");
        return null;
    }

    /// <summary>Deletes an object for good, with its copies and files. Players can use its display name again.</summary>
    public void Delete(DiyObjectType type, string name)
    {
        RemoveClones(type, name);
        if (type == DiyObjectType.PresetCharacter && presetCharactersMap.Remove(name, out var character)) character.Alive()?.Destroy();
        List<string> files = [.. GetObjectFiles(type, name) ?? []];
        if (DiyObjectTypeHelper.IsCharacter(type) && type != DiyObjectType.SingleCharacter) files.Add($"{name}.JSON");
        SerDes.DeleteTogether(files);
        typeToObjectDataMapNew.GetValueOrDefault(type)?.Remove(name);
        DiyCreatorList.OnDeleted(type, name);
    }

    private IEnumerable<(DiyObjectType Type, string Name)> FindNamesOfGroup(DiyObjectType type) =>
        typeToObjectDataMapNew.Where(kind => kind.Key == type
                || (DiyObjectTypeHelper.IsCharacter(type) && DiyObjectTypeHelper.IsCharacter(kind.Key)))
            .SelectMany(static kind => kind.Value.Keys.Select(name => (kind.Key, name)));

    /// <summary>Removes all copies of an object from the scene. Whatever stands on them or hangs on them falls first.</summary>
    private void RemoveClones(DiyObjectType type, string name)
    {
        if (!clonesMap.Remove((type, name), out var clones)) return;
        foreach (var clone in clones)
        {
            if (clone.IsDestroyed) continue;
            clone.Get<Snappable>()?.Unsnap(wasDisplaced: false);
            clone.Get<Draggable>()?.RemoveFromContainer();
            HeldItems.DropAll(clone);
            clone.Active = false;
        }
    }
}

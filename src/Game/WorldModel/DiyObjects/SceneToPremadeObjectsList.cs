using Engine.Content;
using Engine.Objects;

namespace Game.WorldModel.DiyObjects;

/// <summary>The ready-made objects that each place offers. Downloaded places add theirs.</summary>
public sealed class SceneToPremadeObjectsList : Asset
{
    /// <summary>The entry for all places that have none of their own.</summary>
    private const string AnyScene = "*";

    [Setup] private PreMadeDiyObjectsList? basePremadeObjectsList;
    [Setup] private List<SceneToPremadeObjectsData> localScenesList = [];

    private readonly Dictionary<string, bool> localSceneToAllowDownloadedObjectsMap = [];
    private readonly Dictionary<string, List<PreMadeDiyObjectsList>> sceneToPremadeObjectsMap = [];
    private readonly List<PreMadeDiyObjectsList> allPremadeObjectsList = [];
    private readonly HashSet<PreMadeDiyObjectsList> downloadedLists = [];
    private bool isInitialized;
    private int pendingLists;

    public bool IsLoading => pendingLists > 0;

    public void Initialize()
    {
        if (isInitialized) return;
        isInitialized = true;
        if (basePremadeObjectsList is not null) allPremadeObjectsList.Add(basePremadeObjectsList);
        foreach (var scene in localScenesList) localSceneToAllowDownloadedObjectsMap[scene.sceneName] = scene.allowAllDownloadedObjects;
        foreach (var scene in localScenesList)
        {
            GetOrAddLists(scene.sceneName); // HasScene finds the place even if it has no objects
            foreach (var reference in scene.premadeObjectsRefs) AddObjects(scene.sceneName, reference, scene.isDownloaded);
        }
    }

    /// <summary>Loads a list and adds it to a place.</summary>
    public void AddObjects(string sceneName, AssetReference<PreMadeDiyObjectsList> premadeObjectsRef, bool isDownloaded)
    {
        Initialize();
        if (!premadeObjectsRef.IsValid) return;
        pendingLists++;
        premadeObjectsRef.Load().Then(list =>
        {
            pendingLists--;
            if (list is not null) AddLoadedList(sceneName, list, isDownloaded);
        });
    }

    /// <summary>Adds a place that was downloaded while the game is running. A place that is already known doesn't change.</summary>
    public void AddNewScene(string sceneName, AssetReference<PreMadeDiyObjectsList> premadeObjectsRef, bool isDownloaded)
    {
        Initialize();
        if (localSceneToAllowDownloadedObjectsMap.TryAdd(sceneName, false)) AddObjects(sceneName, premadeObjectsRef, isDownloaded);
    }

    public List<PreMadeDiyObjectsList> GetPremadeObjects(string? sceneName)
    {
        Initialize();
        if (string.IsNullOrWhiteSpace(sceneName)) sceneName = AnyScene;
        if (localSceneToAllowDownloadedObjectsMap.GetValueOrDefault(sceneName)) return allPremadeObjectsList;
        return sceneToPremadeObjectsMap.GetValueOrDefault(sceneName) is { Count: > 0 } lists
            ? lists
            : sceneToPremadeObjectsMap.GetValueOrDefault(AnyScene) ?? [];
    }

    /// <summary>Registers everything that was loaded before the library existed.</summary>
    public void RegisterAllWith(DIYObjectLibrary library)
    {
        Initialize();
        foreach (var list in allPremadeObjectsList) library.AddPremadeObjects(list, downloadedLists.Contains(list));
    }

    public List<PreMadeDiyObjectsList> GetBasePremadeObjects() => basePremadeObjectsList is null ? [] : [basePremadeObjectsList];

    public bool HasScene(string sceneName)
    {
        Initialize();
        return sceneToPremadeObjectsMap.ContainsKey(sceneName);
    }

    private void AddLoadedList(string sceneName, PreMadeDiyObjectsList list, bool isDownloaded)
    {
        list.Initialize();
        GetOrAddLists(sceneName).Add(list);
        if (isDownloaded) downloadedLists.Add(list);
        DIYObjectLibrary.Instance?.AddPremadeObjects(list, isDownloaded);
        if (!allPremadeObjectsList.Contains(list)) allPremadeObjectsList.Add(list);
    }

    private List<PreMadeDiyObjectsList> GetOrAddLists(string sceneName)
    {
        if (!sceneToPremadeObjectsMap.TryGetValue(sceneName, out var lists)) sceneToPremadeObjectsMap[sceneName] = lists = [];
        return lists;
    }

    /// <summary>The lists of ready-made objects for one place.</summary>
    public sealed class SceneToPremadeObjectsData
    {
        [Setup] public string sceneName { get; set; } = "";
        [Setup] public List<AssetReference<PreMadeDiyObjectsList>> premadeObjectsRefs { get; set; } = [];
        [Setup] public bool isDownloaded { get; set; }

        /// <summary>Whether the place offers everything that has been loaded.</summary>
        [Setup] public bool allowAllDownloadedObjects { get; set; }
    }
}

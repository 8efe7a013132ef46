using Engine.Content;
using Engine.Objects;
using Engine.Storage;
using Game.App.Storing;
using NewSceneStates = Game.UserScenes.RemoteScenesList.NewSceneStates;

namespace Game.UserScenes;

/// <summary>The labels that mark places as new or changed, and the places to which the player's attention was drawn.</summary>
internal sealed class NewSceneLabels
{
    private const string LOCAL_NEW_SCENES_DATA = "local_new_scenes_data";

    private readonly List<NewScenesHighlightData> newScenes = [];
    private readonly HashSet<string> localHighlightedScenesList = [];
    // By scene name; null until the labels of this run are loaded.
    private Dictionary<string, NewScenesHighlightData>? localNewScenesHighlightDataMap;
    private bool areSavedLabelsRemoved; // whether the saved labels of the last run were removed

    public bool HasLabel(string sceneName) => localNewScenesHighlightDataMap?.ContainsKey(sceneName) == true;

    public NewSceneStates GetState(string sceneName) =>
        localNewScenesHighlightDataMap?.GetValueOrDefault(sceneName)?.State ?? NewSceneStates.None;

    public bool IsNoticed(string sceneName) => localHighlightedScenesList.Contains(sceneName);

    /// <summary>Remembers that the player's attention was drawn to a new or changed place.</summary>
    public void MarkAsNoticed(string sceneName)
    {
        localHighlightedScenesList.Add(sceneName);
        SerializeLocalNewScenesList();
    }

    /// <summary>Removes the label of a place. If the labels of this run aren't loaded yet, all saved labels are removed too.</summary>
    public void Remove(string sceneName)
    {
        var hasChanged = localNewScenesHighlightDataMap?.Remove(sceneName) ?? !areSavedLabelsRemoved;
        if (!hasChanged) return;
        areSavedLabelsRemoved = true;
        SerializeLocalNewScenesList();
    }

    /// <summary>Loads the places that are announced as new or changed.</summary>
    public IEnumerator<Wait> InitializeNewScenesList(List<NewScenesData> announced)
    {
        foreach (var (state, load) in announced.ConvertAll(static scene => (scene.state, Assets.Load<RemoteSceneData>(scene.sceneAddress))))
        {
            yield return load;
            if (load.Result is { } scene) newScenes.Add(new NewScenesHighlightData(scene, state));
        }
    }

    /// <summary>Restores the saved labels, or replaces them if the list of places has changed. The very first start shows none.</summary>
    public void CreateLocalNewScenesList(IEnumerable<RemoteSceneData> scenes)
    {
        var canShowLabels = Settings.GetFlag(StorageKeys.HAS_SHOWN_LABELS_ON_MAP_BEFORE_STORAGE_KEY);
        var saved = RemoteScenesInitializer.WasUpdated
            ? null
            : SerDes.Deserialize<LocalScenesData>(LOCAL_NEW_SCENES_DATA, SerDes.EncodingType.JSON);
        Settings.SetFlag(StorageKeys.HAS_SHOWN_LABELS_ON_MAP_BEFORE_STORAGE_KEY, true);
        localNewScenesHighlightDataMap = [];
        var savedScenes = saved?.localScenesList?.Join(
            scenes, static label => label.sceneAddress, static scene => scene.Key,
            static (label, scene) => new NewScenesHighlightData(scene, label.state));
        foreach (var scene in savedScenes ?? (canShowLabels ? newScenes : []))
            if (scene.RemoteSceneData.sceneName is { Length: > 0 } name) localNewScenesHighlightDataMap.TryAdd(name, scene);
        localHighlightedScenesList.UnionWith(saved?.scenesHighlightIsShownForList ?? []);
        SerializeLocalNewScenesList();
    }

    private void SerializeLocalNewScenesList()
    {
        var labels = localNewScenesHighlightDataMap?.Values.Select(
            static scene => new NewScenesData { sceneAddress = scene.RemoteSceneData.Key, state = scene.State });
        var data = new LocalScenesData
        {
            localScenesList = [.. labels ?? []],
            scenesHighlightIsShownForList = labels is null ? [] : [.. localHighlightedScenesList]
        };
        SerDes.Serialize(LOCAL_NEW_SCENES_DATA, data, SerDes.EncodingType.JSON);
    }

    /// <summary>A place with a label.</summary>
    private sealed record NewScenesHighlightData(RemoteSceneData RemoteSceneData, NewSceneStates State);

    /// <summary>The saved labels.</summary>
    private sealed class LocalScenesData
    {
        public List<NewScenesData>? localScenesList { get; set; }

        public List<string>? scenesHighlightIsShownForList { get; set; }
    }
}

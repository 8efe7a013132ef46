using Engine.Content;
using Engine.Objects;
using Engine.Storage;
using Game.App.Storing;

namespace Game.UserScenes;

// The labels that mark places as new or changed, and the places to which the player's attention was drawn.
public sealed partial class RemoteScenesList
{
    private const string LOCAL_NEW_SCENES_DATA = "local_new_scenes_data";

    private readonly List<NewScenesHighlightData> newScenes = [];
    private readonly HashSet<string> localHighlightedScenesList = [];
    // By scene name; null until the labels of this run are loaded.
    private Dictionary<string, NewScenesHighlightData>? localNewScenesHighlightDataMap;
    private bool areSavedLabelsRemoved; // whether the saved labels of the last run were removed

    public enum NewSceneStates { New, Updated, None }

    public bool IsNewOrUpdatedScene(RemoteSceneData scene) => localNewScenesHighlightDataMap?.ContainsKey(scene.sceneName) == true;

    public NewSceneStates GetNewSceneState(RemoteSceneData scene) =>
        localNewScenesHighlightDataMap?.GetValueOrDefault(scene.sceneName)?.State ?? NewSceneStates.None;

    public bool HasShownHighlightForNewOrUpdatedScene(RemoteSceneData scene) => localHighlightedScenesList.Contains(scene.sceneName);

    /// <summary>Remembers that the player's attention was drawn to a new or changed place.</summary>
    public void AddToHighlightShowScenesList(string sceneName)
    {
        localHighlightedScenesList.Add(sceneName);
        SerializeLocalNewScenesList();
    }

    /// <summary>Removes the label of a place. If the labels of this run aren't loaded yet, all saved labels are removed too.</summary>
    public void RemoveFromLocalNewScenesList(string sceneName)
    {
        var hasChanged = localNewScenesHighlightDataMap?.Remove(sceneName) ?? !areSavedLabelsRemoved;
        if (!hasChanged) return;
        areSavedLabelsRemoved = true;
        SerializeLocalNewScenesList();
    }

    private static IEnumerator<Wait> InitializeNewScenesList(List<NewScenesData> announced, List<NewScenesHighlightData> found)
    {
        foreach (var (state, load) in announced.ConvertAll(static scene => (scene.state, Assets.Load<RemoteSceneData>(scene.sceneAddress))))
        {
            yield return load;
            if (load.Result is { } scene) found.Add(new NewScenesHighlightData(scene, state));
        }
    }

    /// <summary>Restores the saved labels, or replaces them if the list of places has changed. The very first start shows none.</summary>
    private void CreateLocalNewScenesList()
    {
        var canShowLabels = Settings.GetFlag(StorageKeys.HAS_SHOWN_LABELS_ON_MAP_BEFORE_STORAGE_KEY);
        var saved = RemoteScenesInitializer.WasUpdated
            ? null
            : SerDes.Deserialize<LocalScenesData>(LOCAL_NEW_SCENES_DATA, SerDes.EncodingType.JSON);
        Settings.SetFlag(StorageKeys.HAS_SHOWN_LABELS_ON_MAP_BEFORE_STORAGE_KEY, true);
        localNewScenesHighlightDataMap = [];
        var scenesWithLabel = saved?.localScenesList is { } labels ? Find(labels) : canShowLabels ? newScenes : [];
        foreach (var scene in scenesWithLabel)
            if (scene.RemoteSceneData.sceneName is { Length: > 0 } name) localNewScenesHighlightDataMap.TryAdd(name, scene);
        localHighlightedScenesList.UnionWith(saved?.scenesHighlightIsShownForList ?? []);
        SerializeLocalNewScenesList();
    }

    private static IEnumerable<NewScenesHighlightData> Find(List<NewScenesData> labels) =>
        from label in labels
        join scene in sceneNameToRemoteDataMap.Values on label.sceneAddress equals scene.Key
        select new NewScenesHighlightData(scene, label.state);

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

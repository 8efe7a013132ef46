using Engine.Content;
using Engine.Objects;
using Engine.Storage;
using Game.App.Storing;

namespace Game.UserScenes;

// Which places are new or have changed, and whether the player has noticed.
public sealed partial class RemoteScenesList
{
    private const string LOCAL_NEW_SCENES_DATA = "local_new_scenes_data";

    private readonly List<NewScenesHighlightData> newScenes = [];
    private readonly HashSet<string> localHighlightedScenesList = [];
    private Dictionary<string, NewScenesHighlightData>? localNewScenesHighlightDataMap; // by scene; none before this run's labels are known
    private bool isOldNews; // the labels of the last run are gone

    public enum NewSceneStates { New, Updated, None }

    public bool IsNewOrUpdatedScene(RemoteSceneData scene) => localNewScenesHighlightDataMap?.ContainsKey(scene.sceneName) == true;

    public NewSceneStates GetNewSceneState(RemoteSceneData scene) => localNewScenesHighlightDataMap?.GetValueOrDefault(scene.sceneName)?.State ?? NewSceneStates.None;

    public bool HasShownHighlightForNewOrUpdatedScene(RemoteSceneData scene) => localHighlightedScenesList.Contains(scene.sceneName);

    /// <summary>The player has seen that there is something new.</summary>
    public void AddToHighlightShowScenesList(string sceneName)
    {
        localHighlightedScenesList.Add(sceneName);
        SerializeLocalNewScenesList();
    }

    /// <summary>It isn't new any more. If that is known before this run's labels are, the last run's go with it.</summary>
    public void RemoveFromLocalNewScenesList(string sceneName)
    {
        if (localNewScenesHighlightDataMap is { } labels ? !labels.Remove(sceneName) : isOldNews) return;
        isOldNews = true;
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

    /// <summary>Labels stay until the makers announce others. The very first start shows none: there everything is new.</summary>
    private void CreateLocalNewScenesList()
    {
        var mayShowLabels = Settings.GetFlag(StorageKeys.HAS_SHOWN_LABELS_ON_MAP_BEFORE_STORAGE_KEY);
        var kept = RemoteScenesInitializer.WasUpdated ? null : SerDes.Deserialize<LocalScenesData>(LOCAL_NEW_SCENES_DATA, SerDes.EncodingType.JSON);
        Settings.SetFlag(StorageKeys.HAS_SHOWN_LABELS_ON_MAP_BEFORE_STORAGE_KEY, true);
        localNewScenesHighlightDataMap = [];
        foreach (var scene in kept?.localScenesList is { } labels ? Find(labels) : mayShowLabels ? newScenes : [])
            if (scene.RemoteSceneData.sceneName is { Length: > 0 } name) localNewScenesHighlightDataMap.TryAdd(name, scene);
        localHighlightedScenesList.UnionWith(kept?.scenesHighlightIsShownForList ?? []);
        SerializeLocalNewScenesList();
    }

    private static IEnumerable<NewScenesHighlightData> Find(List<NewScenesData> labels) =>
        from label in labels
        join scene in sceneNameToRemoteDataMap.Values on label.sceneAddress equals scene.Key
        select new NewScenesHighlightData(scene, label.state);

    private void SerializeLocalNewScenesList()
    {
        var labels = localNewScenesHighlightDataMap?.Values.Select(static scene => new NewScenesData { sceneAddress = scene.RemoteSceneData.Key, state = scene.State });
        var data = new LocalScenesData { localScenesList = [.. labels ?? []], scenesHighlightIsShownForList = labels is null ? [] : [.. localHighlightedScenesList] };
        SerDes.Serialize(LOCAL_NEW_SCENES_DATA, data, SerDes.EncodingType.JSON);
    }

    /// <summary>A place with a label.</summary>
    private sealed record NewScenesHighlightData(RemoteSceneData RemoteSceneData, NewSceneStates State);

    /// <summary>The labels as they are kept from one start to the next.</summary>
    private sealed class LocalScenesData
    {
        public List<NewScenesData>? localScenesList { get; set; }

        public List<string>? scenesHighlightIsShownForList { get; set; }
    }
}

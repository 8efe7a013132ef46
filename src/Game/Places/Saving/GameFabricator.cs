using Engine;
using Engine.Content;
using Engine.Objects;
using Engine.Storage;
using Game.App.Navigation;
using Game.App.Storing;
using Game.Characters;
using Game.WorldModel;
using Game.WorldModel.DiyObjects;
using Game.WorldModel.Formats;
using Game.WorldModel.Saving;
using Game.WorldModel.Snapping;

namespace Game.Places.Saving;

/// <summary>Builds a place from its saved records, spread over several frames, and gives up if that takes too long.</summary>
public sealed partial class GameFabricator : Component
{
    /// <summary>The setting that is true while a place is loaded again after a reset.</summary>
    public const string HAS_RESET = "has_reset";

    private const string MainMenu = "MainMenu";

    [Setup] private float workTimeThreshold = 0.01f;
    [Setup] private GameConfig? gameConfig;
    [Setup] private CharacterSpawner? characterSpawner;
    [Setup] private SceneObject? characterSpawnPosition;
    [Setup] private float loadTimethreshold = 30;
    [Setup] private StorageReset? storageReset;
    [Setup] private SceneNavigator? sceneNavigator;

    private HashSet<string> inGamePrefabs = [];
    private RefDictionary refDictionary = new();
    private OrderedDictionary<SnapPoint, SnapPointData> snapPointDataCache = [];
    private List<BaseData> recordsWithoutSnapPoint = [];
    private List<Draggable> draggables = [];
    private HashSet<Container> containers = [];
    private HashSet<BaseData> unbuilt = [];
    private List<BaseData> recordsInDrawingOrder = [];
    private float timePassed;
    private bool hasGivenUp;

    public enum State { Idle, Initializing, FabricatingScene, FabricatingCharacter, Done }

    public State state { get; private set; }

    public CharacterData? CharacterData { get; private set; }

    /// <summary>The records that can't be built at the moment.</summary>
    public UnresolvedRecords UnresolvedRecords { get; private set; } = new();

    protected override void OnFrame()
    {
        // Scenes without saved items stay in State.Idle. When all items are built, they still have to be attached and come to rest.
        if (state is State.Idle || (state is State.Done && !World.IsBeingBuilt) || hasGivenUp) return;
        timePassed += Time.RealDelta; // not affected by the higher time scale during loading
        if (timePassed >= loadTimethreshold) GiveUp();
    }

    public IEnumerator<Wait> Fabricate(GameData gameData, HashSet<string> inGamePrefabs, CharacterData? characterData)
    {
        state = State.Initializing;
        CharacterData = characterData;
        timePassed = 0;
        yield return Wait.Frame;

        Reset(inGamePrefabs);
        state = State.FabricatingScene;
        var records = gameData.objects ?? [];
        yield return StartRoutine(LoadTemplates(records.Concat(characterData?.Held ?? [])));
        yield return StartRoutine(FabricateAll(records));
        Log.Info($"Registered {refDictionary.Count} Refs in dictionary");
        yield return StartRoutine(RestoreSnapPoints());

        state = State.FabricatingCharacter;
        yield return Wait.Frame;
        yield return StartRoutine(FabricateCharacters(characterData));

        LetItemsSettle();
        yield return Wait.Step;
        yield return StartRoutine(SpawnCharacterContainers());
        yield return StartRoutine(SpawnAll(containers));
        PlaceCharacters();
        recordsInDrawingOrder = [.. records, .. characterData?.Held ?? []];

        state = State.Done;
        Settings.SetFlag(HAS_RESET, false);
    }

    private void Reset(HashSet<string> prefabs)
    {
        inGamePrefabs = prefabs;
        refDictionary = new RefDictionary();
        snapPointDataCache = [];
        recordsWithoutSnapPoint = [];
        draggables = [];
        containers = [];
        unbuilt = [];
        UnresolvedRecords = new UnresolvedRecords();
        characterToPositionMap = [];
        characterToContainerMap = [];
        characterToDoorMap = [];
        replacedItems = [];
    }

    /// <summary>
    /// Loads all templates before the first item is built, so that building never has to wait and can be spread evenly over the frames.
    /// </summary>
    private static IEnumerator<Wait> LoadTemplates(IEnumerable<BaseData> records)
    {
        var names = new HashSet<string>();
        foreach (var record in records) AddNames(record);
        var loads = names.Where(Assets.Exists<SceneObject>).Select(Assets.LoadTemplate).ToList();
        foreach (var load in loads) yield return load;

        void AddNames(BaseData record)
        {
            names.Add(DIYObjectLibrary.GetNameWithoutDeviceId(record.name ?? ""));
            foreach (var held in record.Held) AddNames(held);
        }
    }

    private IEnumerator<Wait> FabricateAll(List<BaseData> records)
    {
        var builtCount = 0;
        var sliceStart = Time.Real;
        foreach (var record in records)
        {
            StartRoutine(FabricateObject(record, _ => builtCount++));
            if (Time.Real - sliceStart < workTimeThreshold) continue;
            yield return Wait.Frame;
            sliceStart = Time.Real;
        }
        yield return Wait.Until(() => builtCount >= records.Count);
        KeepUnbuilt(records, holder: null);
    }

    /// <summary>
    /// Puts items back on their snap points.
    /// These items may have snap points of their own, so this repeats until no saved contents are left.
    /// </summary>
    private IEnumerator<Wait> RestoreSnapPoints()
    {
        while (snapPointDataCache.Count + recordsWithoutSnapPoint.Count > 0)
        {
            var pending = snapPointDataCache;
            var recordsToDrop = recordsWithoutSnapPoint;
            snapPointDataCache = [];
            recordsWithoutSnapPoint = [];
            foreach (var (point, data) in pending)
            {
                if (point.IsDestroyed) continue;
                yield return StartRoutine(point.DeserializeRefs(data, GetSnappable, useName: false));
                KeepUnbuilt(data.snappablesData, point);
            }
            foreach (var record in recordsToDrop) yield return StartRoutine(DropItem(record));
        }
    }

    /// <summary>Builds an item whose snap point no longer exists. It falls from there onto whatever is below.</summary>
    private IEnumerator<Wait> DropItem(BaseData record)
    {
        if (record.refData?.id is { } id && refDictionary.Get(id) is not null) yield break;
        yield return StartRoutine(FabricateObject(record, item =>
        {
            if (state == State.Done) item?.Get<Draggable>()?.Spawned();
        }));
        KeepUnbuilt([record], holder: null);
    }

    /// <summary>Deactivates containers and characters until it is their turn, and lets all other items fall into place.</summary>
    private void LetItemsSettle()
    {
        foreach (var container in containers) container.Object.Active = false;
        foreach (var container in characterToContainerMap.Values.SelectMany(static list => list)) container.Object.Active = false;
        foreach (var character in CharacterList.AllCharacters)
            if (!character.IsDestroyed) character.Object.Active = false;
        foreach (var draggable in draggables)
            if (draggable.IsActiveAndEnabled) draggable.Spawned();
    }

    /// <summary>Puts the contents of all given containers in their places at the same time.</summary>
    private IEnumerator<Wait> SpawnAll(IEnumerable<Container> containersToSpawn)
    {
        var spawning = containersToSpawn.Select(container => StartRoutine(Spawn(container))).ToList();
        foreach (var routine in spawning) yield return routine;
    }

    /// <summary>
    /// Restores the saved drawing order once all items have come to rest. Among items at the same height, the last one to land is in front,
    /// and the order of landing differs from the saved one.
    /// </summary>
    public void RestoreDrawingOrder()
    {
        RestoreDrawingOrder(recordsInDrawingOrder);
        recordsInDrawingOrder = [];
    }

    private void RestoreDrawingOrder(IEnumerable<BaseData> records)
    {
        foreach (var record in BaseData.Flatten(records))
            if (record.refData?.id is { } id
                && refDictionary.GetComponent<Draggable>(id) is { LandedSurface: not null, Base.BaseTransform: { Parent: not null } item })
                item.SiblingIndex = int.MaxValue;
    }

    private static IEnumerator<Wait> Spawn(Container container)
    {
        if (container.IsDestroyed || container.HasSpawned) yield break;
        container.Object.Active = true;
        if (!container.Object.IsActive) yield break; // spawned together with the container around it
        container.Spawn();
        yield return Wait.Until(() => container.IsDestroyed || container.HasSpawned);
    }

    /// <summary>
    /// Handles a place that can't be built in time. The first time, resets all places and loads this one again.
    /// If that doesn't help, or no reset is set up, returns to the main menu.
    /// </summary>
    private void GiveUp()
    {
        hasGivenUp = true;
        if (sceneNavigator is null) return;
        if (storageReset is null || Settings.GetFlag(HAS_RESET))
        {
            Log.Error($"GameFabricator: {Scenes.Active} couldn't be built within {loadTimethreshold} seconds; the main menu opens instead");
            sceneNavigator.LoadScene(MainMenu);
            Settings.Delete(StorageKeys.LAST_SCENE_KEY); // or the play button would lead back to this place
            return;
        }
        Log.Error(
            $"GameFabricator: {Scenes.Active} couldn't be built within {loadTimethreshold} seconds; all places except own scenes are reset");
        storageReset.ResetStorage();
        RestartLoading(sceneNavigator);
    }

    private static void RestartLoading(SceneNavigator sceneNavigator)
    {
        Settings.SetFlag(HAS_RESET, true);
        sceneNavigator.LoadScene(Scenes.Active.Name);
    }
}

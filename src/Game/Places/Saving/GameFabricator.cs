using Engine;
using Engine.Content;
using Engine.Objects;
using Engine.Storage;
using Game.App.Navigation;
using Game.Characters;
using Game.WorldModel;
using Game.WorldModel.Formats;
using Game.WorldModel.Made;
using Game.WorldModel.Saving;
using Game.WorldModel.Snapping;

namespace Game.Places.Saving;

/// <summary>Rebuilds a room from its records, a slice of time a frame, and watches that it doesn't take for ever.</summary>
public sealed partial class GameFabricator : Component
{
    /// <summary>Stored while a room is being loaded for the second time.</summary>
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
    private List<BaseData> displaced = [];
    private List<Draggable> draggables = [];
    private HashSet<Container> containers = [];
    private HashSet<BaseData> unbuilt = [];
    private List<BaseData> fromBackToFront = [];
    private float timePassed;
    private bool isOverdue;

    public enum State { Idle, Initializing, FabricatingScene, FabricatingCharacter, Done }

    public State state { get; private set; }

    public CharacterData? CharacterData { get; private set; }

    /// <summary>What can't be built today.</summary>
    public Strangers Strangers { get; private set; } = new();

    protected override void OnFrame()
    {
        // A scene that builds nothing is never late.
        if (state is State.Idle or State.Done || isOverdue) return;
        timePassed += Time.RealDelta; // game time runs faster behind the curtain
        if (timePassed >= loadTimethreshold) GiveUp();
    }

    public IEnumerator<Wait> Fabricate(GameData gameData, HashSet<string> inGamePrefabs, CharacterData? characterData)
    {
        state = State.Initializing;
        (CharacterData, timePassed) = (characterData, 0);
        yield return Wait.Frame;

        BeginAnew(inGamePrefabs);
        state = State.FabricatingScene;
        var records = gameData.objects ?? [];
        yield return StartRoutine(LoadTemplates(records.Concat(characterData?.Held ?? [])));
        yield return StartRoutine(FabricateAll(records));
        Log.Info($"Registered {refDictionary.Count} Refs in dictionary");
        yield return StartRoutine(RestoreSnapPoints());

        state = State.FabricatingCharacter;
        yield return Wait.Frame;
        yield return StartRoutine(FabricateCharacters(characterData));

        LetThingsSettle();
        yield return Wait.Step;
        yield return StartRoutine(SpawnCharacterContainers());
        yield return StartRoutine(SpawnAll(containers));
        PlaceCharacters();
        fromBackToFront = [.. records, .. characterData?.Held ?? []];

        state = State.Done;
        Settings.SetFlag(HAS_RESET, false);
    }

    private void BeginAnew(HashSet<string> prefabs)
    {
        inGamePrefabs = prefabs;
        refDictionary = new RefDictionary();
        (snapPointDataCache, displaced, draggables, containers, unbuilt, Strangers) = ([], [], [], [], [], new Strangers());
        (characterToPositionMap, characterToContainerMap, characterToDoorMap, laidDown) = ([], [], [], []);
    }

    /// <summary>All templates arrive before the first thing is built. After that nothing has to wait, and the work is spread evenly over the frames.</summary>
    private static IEnumerator<Wait> LoadTemplates(IEnumerable<BaseData> records)
    {
        var names = new HashSet<string>();
        foreach (var record in records) AddNames(record);
        var loads = names.Where(Assets.Exists<SceneObject>).Select(Assets.Template).ToList();
        foreach (var load in loads) yield return load;

        void AddNames(BaseData record)
        {
            names.Add(DIYObjectLibrary.GetNameWithoutDeviceId(record.name ?? ""));
            foreach (var held in record.Held) AddNames(held);
        }
    }

    private IEnumerator<Wait> FabricateAll(List<BaseData> records)
    {
        var built = 0;
        var sliceStart = Time.Real;
        foreach (var record in records)
        {
            StartRoutine(FabricateObject(record, _ => built++));
            if (Time.Real - sliceStart < workTimeThreshold) continue;
            yield return Wait.Frame;
            sliceStart = Time.Real;
        }
        yield return Wait.Until(() => built >= records.Count);
        KeepUnbuilt(records, holder: null);
    }

    /// <summary>Gives snap points their things back. What is built for one may have snap points of its own, so it goes round until none is left.</summary>
    private IEnumerator<Wait> RestoreSnapPoints()
    {
        while (snapPointDataCache.Count + displaced.Count > 0)
        {
            var (pending, fallen) = (snapPointDataCache, displaced);
            (snapPointDataCache, displaced) = ([], []);
            foreach (var (point, data) in pending)
            {
                if (point.IsGone) continue;
                yield return StartRoutine(point.DeserializeRefs(data, GetSnappable, useName: false));
                KeepUnbuilt(data.snappablesData, point);
            }
            foreach (var record in fallen) yield return StartRoutine(PutDown(record));
        }
    }

    /// <summary>It hung on a point that is no longer there. It falls from there onto what is below.</summary>
    private IEnumerator<Wait> PutDown(BaseData record)
    {
        if (record.refData?.id is { } id && refDictionary.Get(id) is not null) yield break;
        yield return StartRoutine(FabricateObject(record, thing =>
        {
            if (state == State.Done) thing?.Get<Draggable>()?.Spawned();
        }));
        KeepUnbuilt([record], holder: null);
    }

    /// <summary>Containers and people wait, asleep, for their turn; everything loose may fall into place.</summary>
    private void LetThingsSettle()
    {
        foreach (var container in containers) container.Object.Active = false;
        foreach (var container in characterToContainerMap.Values.SelectMany(static list => list)) container.Object.Active = false;
        foreach (var character in CharacterList.AllCharacters)
            if (!character.IsGone) character.Object.Active = false;
        foreach (var draggable in draggables)
            if (draggable.IsActiveAndEnabled) draggable.Spawned();
    }

    /// <summary>Lays what containers hold in its place, side by side.</summary>
    private IEnumerator<Wait> SpawnAll(IEnumerable<Container> waiting)
    {
        var spawning = waiting.Select(container => StartRoutine(Spawn(container))).ToList();
        foreach (var routine in spawning) yield return routine;
    }

    /// <summary>When all have come to rest: of what is at the same height, the last one is drawn in front; but cups settle sooner than baskets, and people last.</summary>
    public void LayBeforeEachOther()
    {
        LayBeforeEachOther(fromBackToFront);
        fromBackToFront = [];
    }

    private void LayBeforeEachOther(IEnumerable<BaseData> records)
    {
        foreach (var record in BaseData.WithAllInThem(records))
            if (record.refData?.id is { } id && refDictionary.GetComponent<Draggable>(id) is { LandedSurface: not null, Its.BaseTransform: { Parent: not null } thing }) thing.SiblingIndex = int.MaxValue;
    }

    private static IEnumerator<Wait> Spawn(Container container)
    {
        if (container.IsGone || container.HasSpawned) yield break;
        container.Object.Active = true;
        if (!container.Object.IsActive) yield break; // the one around it will see to it
        container.Spawn();
        yield return Wait.Until(() => container.IsGone || container.HasSpawned);
    }

    /// <summary>
    /// The room can't be built in time, and the player goes home. Where a reset is wired up, all rooms begin anew first, once, and this one is tried again.
    /// </summary>
    private void GiveUp()
    {
        isOverdue = true;
        if (sceneNavigator is null) return;
        if (storageReset is null || Settings.GetFlag(HAS_RESET))
        {
            Log.Error($"{Scenes.Active} can't be loaded");
            sceneNavigator.LoadScene(MainMenu);
            return;
        }
        Log.Error($"{Scenes.Active} takes too long to load: the rooms begin anew");
        storageReset.ResetStorage();
        RestartLoading(sceneNavigator);
    }

    private static void RestartLoading(SceneNavigator sceneNavigator)
    {
        Settings.SetFlag(HAS_RESET, true);
        sceneNavigator.LoadScene(Scenes.Active.Name);
    }
}

using Engine;
using Engine.Content;
using Engine.Objects;
using Game.App.Navigation;
using Game.Behaviours.Furniture;
using Game.Behaviours.Supplies;
using Game.Characters;
using Game.Kitchen.Recipes;
using Game.Kitchen.Rewards;
using Game.Kitchen.Supplies;
using Game.WorldModel;
using Game.WorldModel.DiyObjects;
using Game.WorldModel.Formats;
using Game.WorldModel.Saving;
using Game.WorldModel.Snapping;
using MessagePack;

namespace Game.Places.Saving;

/// <summary>Converts the open place and its characters to records, and reads and writes their files.</summary>
public sealed class GameSerializer : Component
{
    private static readonly string Version = $"{typeof(GameSerializer).Assembly.GetName().Version}";

    private static bool serializerRegistered;

    [Setup] private FileStorage fileStorage = null!;

    private bool isSerializedScene;
    private Dictionary<int, BaseData> baseMap = [];

    /// <summary>Records that couldn't be built and are saved again as they were read.</summary>
    public UnresolvedRecords UnresolvedRecords { get; set; } = new();

    /// <summary>Makes the save format the default of MessagePack for the whole process.</summary>
    public static void InitializeMessagePackSerializer()
    {
        if (serializerRegistered) return;
        MessagePackSerializer.DefaultOptions = SaveFormat.Options;
        serializerRegistered = true;
    }

    public static byte[] GameDataToBytes(GameData? data) => SaveFormat.ToBytes(data);

    public static byte[] CharacterDataToBytes(CharacterData? data) => SaveFormat.ToBytes(data);

    public static GameData? BytesToGameData(byte[] bytes) => SaveFormat.FromBytes<GameData>(bytes);

    public static CharacterData? BytesToCharacterData(byte[] bytes) => SaveFormat.FromBytes<CharacterData>(bytes);

    protected override void OnCreated()
    {
        InitializeMessagePackSerializer();
        isSerializedScene = PlaceName.Current.IsSaved;
    }

    // ---- saving

    /// <summary>
    /// Saves the place. <see cref="SaveCharacterData"/> has to follow at once, since it shares the records that this creates.
    /// </summary>
    public void SaveSceneAsGameData(string sceneName, IWallsAndFloor? bgPicker) =>
        SerializeSceneToFile(fileStorage.GetPrimaryDataFile(GetFileName(sceneName)), bgPicker);

    public void SaveCharacterData() => SerializeCharacterDataToFile(fileStorage.GetCharacterDataFile());

    public void SerializeSceneToFile(GameDataFile file, IWallsAndFloor? bgPicker) => file.Write(GameDataToBytes(CompileGameData(bgPicker)));

    public void SerializeCharacterDataToFile(GameDataFile file) => file.Write(CharacterDataToBytes(CompileCharacterData()));

    /// <summary>Saves a place that was downloaded or copied.</summary>
    public void DirectSerializeSceneToFile(byte[] bytes, string sceneName)
    {
        if (BytesToGameData(bytes) is { } room) WriteWithNewIds(room, sceneName);
    }

    public void DirectSerializeCharacterDataToFile(CharacterData data) =>
        fileStorage.GetCharacterDataFile().Write(CharacterDataToBytes(data));

    /// <summary>Saves the open place as its initial state. Used by developers who arrange rooms by hand.</summary>
    [Operation, NotForPacks]
    public void SaveSceneAsRestoreData() => SerializeSceneToFile(fileStorage.GetRestoreDataFile(GetFileName("")), bgPicker: null);

    /// <summary>
    /// Removes a deleted character's items from the character file.
    /// Rewards among them would otherwise count as present even after they were lost elsewhere.
    /// </summary>
    public void RemoveHeldItems(string character) => DeserializeCharacterData(characters =>
    {
        if (characters?.snapPointDataMap?.Remove(character) == true) DirectSerializeCharacterDataToFile(characters);
    });

    // ---- loading

    /// <summary>Reads the last saved state of a place. The callback runs before this returns.</summary>
    public void DeserializeGameData(string sceneName, Action<GameData?>? onDeserialized) =>
        DeserializeFileToGameData(fileStorage.GetPrimaryDataFile(GetFileName(sceneName)), onDeserialized);

    /// <summary>Reads where all characters are and what they hold. The callback runs before this returns.</summary>
    public void DeserializeCharacterData(Action<CharacterData?>? onDeserialized) =>
        DeserializeFileToCharacterData(fileStorage.GetCharacterDataFile(), onDeserialized);

    /// <summary>Removes the locations of characters whose place or bag no longer exists.</summary>
    public void RemoveUnknownLocations(CharacterData characters) => CharacterLocations.RemoveUnknown(characters, fileStorage.SavedRooms);

    /// <summary>Reads the initial state of this place. The callback runs in a later frame.</summary>
    public void DeserializeRestoreData(Action<GameData?>? onDeserialized) =>
        DeserializeFileToGameData(fileStorage.GetRestoreDataFile(GetFileName("")), onDeserialized);

    public void DeserializeFileToGameData(GameDataFile file, Action<GameData?>? onDeserialized) =>
        file.ReadRecord<GameData>(data => onDeserialized?.Invoke(data));

    public void DeserializeFileToCharacterData(GameDataFile file, Action<CharacterData?>? onDeserialized) =>
        file.ReadRecord<CharacterData>(data => onDeserialized?.Invoke(data));

    /// <summary>Resets a place to its initial state. All own scenes built in the same kind of place share one initial state.</summary>
    public void ResetData(string sceneName, Action? onReset)
    {
        fileStorage.GetRestoreDataFile(GetFileName(PlaceName.Current.IsOwn ? "" : sceneName)).ReadRecord<GameData>(room =>
        {
            // Without an initial state, the saved one is kept.
            if (room is not null) WriteWithNewIds(room, GetFileName(sceneName));
            onReset?.Invoke();
        });
    }

    /// <summary>
    /// Gives all items new ids before saving. Places with the same initial state would share ids otherwise,
    /// and an item carried from one to the other could be mistaken for one that is there.
    /// </summary>
    private void WriteWithNewIds(GameData room, string name)
    {
        room.RenewIds();
        fileStorage.GetPrimaryDataFile(name).Write(GameDataToBytes(room));
    }

    // ---- collecting

    public GameData CompileGameData(IWallsAndFloor? bgPicker = null)
    {
        var data = new GameData(Version) { diyBgSaveData = bgPicker?.Serialize() };
        baseMap = [];
        UnresolvedRecords.StartSave();
        foreach (var item in CollectItems())
        {
            if (IsPartOfCharacter(item) || IsSavedByOuterContainer(item)) continue;
            if (item.Get<Serialized>() is null || baseMap.ContainsKey(item.Object.Id)) continue;
            data.Add(CompileBaseData(item));
        }
        UnresolvedRecords.AddTo(data);
        return data;
    }

    /// <summary>Returns the record of an item with everything it holds. Each record is created once per save.</summary>
    public BaseData CompileBaseData(Base item)
    {
        if (baseMap.TryGetValue(item.Object.Id, out var known)) return known;
        try { return baseMap[item.Object.Id] = item.Get<Character>() is null ? CompileItem(item) : CompileCharacter(item); }
        catch (Exception failure)
        {
            // One item that can't be saved completely must not prevent the whole place from being saved.
            Log.Failure(item.Path, failure);
            return baseMap[item.Object.Id] = item.SerializeData();
        }
    }

    /// <summary>Returns the saved data of all characters, updated for those that are in this place.</summary>
    public CharacterData CompileCharacterData()
    {
        var data = new CharacterData();
        DeserializeCharacterData(stored => data = stored ?? data);
        var spawner = Scenes.First<CharacterSpawner>();
        foreach (var character in CharacterList.AllCharacters)
        {
            // A character that doesn't hold its items yet keeps its stored data.
            if (character.IsDestroyed || spawner?.IsBeingSpawned(character.GetName()) == true) continue;
            var held = character.SerializeData(CompileBaseData);
            UnresolvedRecords.AddTo(held, character);
            data.AddCharacterData(character.GetName(), held);
            if (character.Object.Active) CharacterLocations.MoveHere(character.GetName(), character.Carrier);
        }
        data.characterToSceneMap = CharacterSpawner.SpawnedCharactersMap;
        return data;
    }

    public string? GetSnappableRefID(Snappable snappable) => snappable.Get<Serialized>()?.GetID();

    private BaseData CompileItem(Base item)
    {
        var data = item.SerializeData();
        data.generatorData = CompileGenerators(item);
        data.snapPointData = CompileSnapPoints(item);
        if (item.Get<DIYObject>() is { IsInGame: false } madeByPlayer) data.diyObjectData = madeByPlayer.Serialize();
        if (item.Get<Door>() is { } door) data.doorData = door.Serialize(CompileBaseData, isSerializedScene);
        else if (item.Get<NewRandomItemContainer>() is { } randomItems)
        {
            if (isSerializedScene) data.randomItemContainerData = randomItems.Serialize(CompileBaseData, isSerializedScene);
        }
        else if (item.Get<Container>() is { } container) data.containerData = container.Serialize(CompileBaseData);
        UnresolvedRecords.AddTo(data, item);
        return data;
    }

    /// <summary>Returns the record of a character without what it holds, which belongs to the character file.</summary>
    private static BaseData CompileCharacter(Base character)
    {
        var data = character.SerializeData();
        // A character that is being called is far above the place until it holds its items. It will stand on the floor instead.
        if (character.Object.Parent is null && Scenes.First<CharacterSpawner>() is { } spawner
            && spawner.IsBeingSpawned(character.GetName()))
            (data.x, data.y) = spawner.GetFloorInView();
        if (character.Get<DIYObject>() is { IsInGame: false } madeByPlayer) data.diyObjectData = madeByPlayer.Serialize();
        return data;
    }

    private static GeneratorData? CompileGenerators(Base item)
    {
        var data = item.Get<Generator>()?.SerializeData();
        foreach (var part in item.Object.AllBelow<Generator>(inactiveToo: true))
        {
            if (part.Object == item.Object || part.FindAbove<Serialized>()?.Object != item.Object) continue;
            data ??= new GeneratorData();
            (data.parts ??= [])[part.Name] = part.SerializeData();
        }
        return data;
    }

    private SnapPointData? CompileSnapPoints(Base item)
    {
        var data = item.Get<SnapPoint>()?.SerializeData(CompileBaseData);
        foreach (var point in item.Object.AllBelow<SnapPoint>(inactiveToo: true))
        {
            if (point.GetParentBase() != item) continue;
            data ??= new SnapPointData();
            data.snapPointMap ??= [];
            if (!data.snapPointMap.ContainsKey(point.Object.Name))
                data.snapPointMap[point.Object.Name] = point.SerializeData(CompileBaseData);
        }
        return data;
    }

    private static List<Base> CollectItems()
    {
        var hiddenIngredients = Ingredient.Hidden.Select(static food => food.Get<Base>()).OfType<Base>();
        var pendingRewards = Scenes.All<CollectionRewardPopup>().SelectMany(static popup => popup.RewardsToSpawn)
            .Select(static reward => reward.Alive()?.Get<Base>()).OfType<Base>();
        var items = Scenes.All<Base>().Concat(hiddenIngredients).Concat(pendingRewards).Where(IsNotInSavedContainer).ToList();
        var known = items.ToHashSet();
        // The search for components skips the inactive contents of closed doors. Doors with a Serialized component save theirs themselves.
        foreach (var door in Scenes.All<Door>())
        {
            if (door.IsOpen || door.FindAbove<Serialized>() is not null) continue;
            foreach (var item in door.Object.AllBelow<Base>(inactiveToo: true))
                if (IsNotInSavedContainer(item) && known.Add(item)) items.Add(item);
        }
        return items;
    }

    private static bool IsNotInSavedContainer(Base item) =>
        item.FindAbove<Container>() is not { } container || container.Object == item.Object || container.FindAbove<Serialized>() is null;

    private static bool IsPartOfCharacter(Base item) => item.FindAbove<Character>() is { } character && character.Object != item.Object;

    private static bool IsSavedByOuterContainer(Base item) =>
        item.Object.AllAbove<Container>().LastOrDefault() is { } outermost && outermost.Object != item.Object
            && outermost.Get<Serialized>() is not null;

    private static string GetFileName(string sceneName) =>
        (string.IsNullOrWhiteSpace(sceneName) ? PlaceName.Current : new PlaceName(sceneName)).FileName;
}

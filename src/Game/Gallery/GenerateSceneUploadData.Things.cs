using Game.Characters.Wardrobe;
using Game.Diy.ToyCamera;
using Game.GalleryClient;
using Game.Picker.Editing;
using Game.UserScenes;
using Game.WorldModel;
using Game.WorldModel.DiyObjects;
using Game.WorldModel.Formats;

namespace Game.Gallery;

// Finds everything that a room needs: the player's objects, also in boxes and hands, dressed characters, walls, floors, and packs.
public sealed partial class GenerateSceneUploadData
{
    public const string WALL = BGPicker.WALL_SECTION;
    public const string FLOOR = BGPicker.FLOOR_SECTION;

    private readonly HashSet<(DiyObjectType, string)> addedObjects = [];
    private List<ObjectDataToUpload> objectsDataToUpload = [];
    private Dictionary<string, string> baseNameToNewNameMap = []; // the copies' names, by the names of the dressed characters
    private List<string> packDependencyList = [];

    private List<ObjectDataToUpload> UploadObjectsData(GameData room)
    {
        addedObjects.Clear();
        objectsDataToUpload = [];
        baseNameToNewNameMap = [];
        packDependencyList = [];
        CharacterData? characters = null;
        gameSerializer.DeserializeCharacterData(stored => characters = stored);
        var savedClothes = CustomizationSerializer.SaveData.Deserialize();
        foreach (var item in BaseData.Flatten(room.objects ?? []))
        {
            var heldItems = characters?.GetHeldBy(item.diyObjectData?.name ?? item.name ?? "") ?? [];
            foreach (var held in BaseData.Flatten(heldItems)) CreateUploadDataForSnapPointItems(held);
            if (savedClothes.List.Find(clothes => clothes.id == (item.diyObjectData?.name ?? item.name)) is { } worn)
                foreach (var skin in new[] { worn.Top, worn.Pants, worn.Shoes, worn.Hair, worn.Extras }) AddPack(PackRegistry.Find(skin));
            if (item.diyObjectData is null && savedClothes.List.Exists(clothes => clothes.id == item.name))
                AddCharacterCopy(item.name!, item.section);
            else CreateUploadDataForSnapPointItems(item);
        }
        UploadBackgroundsData(room.diyBgSaveData);
        return objectsDataToUpload;
    }

    private void CreateUploadDataForSnapPointItems(BaseData item)
    {
        AddPack(item.section);
        if (item.diyObjectData is { name: { } name } ownObject) Add((DiyObjectType)ownObject.type, name);
    }

    private void UploadBackgroundsData(DiyBgSaveData? backgrounds)
    {
        foreach (var (section, skin) in backgrounds?.bgReskinnerMap ?? [])
        {
            if (section is not (WALL or FLOOR)) continue;
            AddPack(PackRegistry.Find(skin));
            Add(section == FLOOR ? DiyObjectType.Floor : DiyObjectType.Background, skin);
        }
    }

    private void AddPack(string? name)
    {
        if (!string.IsNullOrWhiteSpace(name) && !packDependencyList.Contains(name)) packDependencyList.Add(name);
    }

    /// <summary>Adds an object if the player made it. Those of the game itself have no files, and every game has them.</summary>
    private void Add(DiyObjectType type, string name)
    {
        if (!Enum.IsDefined(type) || !addedObjects.Add((type, name))) return;
        var files = OwnCreations.GetSerializer(type, Object).GetFilesByID(name);
        if (files.Exists(PolaroidSerializer.IsPrivate)) return;
        if (files.Count > 0 || (type == DiyObjectType.PresetCharacter && !CreateCharacterFromBase.WasDeleted(name)))
        {
            objectsDataToUpload.Add(new ObjectDataToUpload
            {
                files = files, imageType = type, original_object_id = name, object_id = DIYObjectLibrary.GetNameWithoutDeviceId(name),
            });
        }
    }

    /// <summary>
    /// Adds a copy of one of the game's own characters, because other players have dressed the original in other clothes.
    /// </summary>
    private void AddCharacterCopy(string name, string? pack)
    {
        AddPack(pack);
        // The player may have a friend with the same name. The gallery distinguishes names only by the part before "#".
        if (!baseNameToNewNameMap.TryAdd(name, $"{DIYObjectLibrary.GetNameWithoutDeviceId(name)}_{currentSceneName}")) return;
        objectsDataToUpload.Add(new ObjectDataToUpload
        {
            imageType = DiyObjectType.PresetCharacter, original_object_id = name, object_id = baseNameToNewNameMap[name],
        });
    }

    private void NameCopies(GameData room)
    {
        foreach (var character in BaseData.Flatten(room.objects ?? []))
            if (character.diyObjectData is null && baseNameToNewNameMap.TryGetValue(character.name ?? "", out var copy))
            {
                character.name = copy;
                character.diyObjectData = new DIYObjectData { name = copy, type = (uint)DiyObjectType.PresetCharacter };
            }
    }
}

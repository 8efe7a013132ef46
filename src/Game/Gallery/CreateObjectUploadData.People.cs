using Backend.Records;
using Game.App.Storing;
using Game.Characters.Wardrobe;
using Game.GalleryClient;
using Game.Picker.Editing;
using Game.WorldModel.DiyObjects;
using Game.WorldModel.Formats;

namespace Game.Gallery;

// Describes objects and characters, besides their pictures. The gallery stores this text without reading it.
public sealed partial class CreateObjectUploadData
{
    private const string StandardPreset = "Preset_Girl";

    private string SerializeDescription(ObjectDataToUpload objectData)
    {
        var name = objectData.original_object_id;
        if (objectData.imageType == DiyObjectType.PresetCharacter)
            return SerDes.ToText(DescribePreset(name, objectData.IsCopy ? name : StandardPreset));
        if (DiyObjectTypeHelper.IsCharacter(objectData.imageType)) return SerDes.ToText(DescribePhotoCharacter(name));
        OwnCreations.GetSerializer(objectData.imageType, Object).GetObjectRotationAndScale(name, out var rotation, out var scale);
        return SerDes.ToText(new DIYImageDataSerializer.ImageData { bp = "", s = scale, r = Rotation.By(rotation) });
    }

    private DIYCharactersSaveData DescribePhotoCharacter(string name) => new()
    {
        characterSaveData = DIYImageDataSerializer.CharacterSaveData.Deserialize($"{name}.JSON"),
        characterSnapPointData = GenerateCharacterSnapPointData(name) ?? new(),
    };

    /// <summary>Takes a picture of one of the game's own characters in the player's clothes. Returns null for everything else.</summary>
    private UploadedPicture? Photograph(ObjectDataToUpload objectData)
    {
        if (!objectData.IsCopy) return null;
        var original = charactersList?.AllCharacters.FirstOrDefault(character => character.GetName() == objectData.original_object_id);
        if (original is null) return null;
        if (CharacterPortrait.Take(original, FindClothes(objectData.original_object_id)) is not { } picture) return null;
        var image = BinaryConverter.ConvertTextureToBase64(picture);
        picture.Destroy();
        var time = $"{DateTime.Now:yyyyMMddHHmmss}";
        var fileName = $"{objectData.imageType}_{objectData.original_object_id}_{DIYSerializer.DISPLAY_IMAGE_SUFFIX}_{time}.png";
        return new UploadedPicture { name = DIYSerializer.SAVED_IMAGE_PATH + fileName, image = image };
    }

    private static CustomizationSerializer.CharacterData? FindClothes(string name) =>
        CustomizationSerializer.SaveData.Deserialize().List.Find(record => record.id == name);

    private PresetCharacterUploadData DescribePreset(string name, string presetName)
    {
        var known = CreateCharacterFromBase.PresetCharacterSaveDataList.Deserialize().saveDataList
            .Find(entry => entry.characterName == name);
        var clothes = FindClothes(name);
        return new PresetCharacterUploadData
        {
            presetCharacterSaveData = known
                ?? new CreateCharacterFromBase.PresetCharacterSaveData { characterName = name, presetName = presetName },
            customizationData = clothes is null ? "" : SerDes.ToText(clothes),
            characterData = GenerateCharacterSnapPointData(name) is { } held ? SerDes.ToText(held) : "",
        };
    }

    /// <summary>Returns what a character holds and wears, or null if that is nothing.</summary>
    private CharacterSnapPointData? GenerateCharacterSnapPointData(string name)
    {
        CharacterData? characters = null;
        gameSerializer.DeserializeCharacterData(data => characters = data);
        if (characters?.snapPointDataMap?.GetValueOrDefault(name)?.snapPointMap is not { Count: > 0 } points) return null;
        return new CharacterSnapPointData
        {
            name = name,
            snapPointData =
            [
                .. from point in points
                   where point.Value.snappablesData is { Count: > 0 }
                   let held = point.Value.snappablesData![0]
                   select new SnapPointDataToUpload
                   {
                       holdPointName = point.Key, baseDataToUpload = Describe(held),
                       containerItems = [.. (held.containerData?.objects ?? []).Select(static item => Describe(item, item.x, item.y))],
                   },
            ],
        };
    }

    /// <summary>
    /// Describes an item. Without a position for items in hands: it changes with that of the character, which would count as changed.
    /// </summary>
    private static BaseDataToUpload Describe(BaseData item, float x = 0, float y = 0) =>
        new() { itemName = item.diyObjectData?.name ?? item.name ?? "", type = item.diyObjectData?.type ?? 0, x = Round(x), y = Round(y) };

    /// <summary>
    /// Rounds a position, which can differ by millionths after each visit. Multiples of 1/64 suit positions with few decimals: none of
    /// them is near the middle between two multiples.
    /// </summary>
    private static float Round(float position) => MathF.Round(position * 64) / 64;

    /// <summary>A character made from photos: the layout of its parts, and what it holds.</summary>
    public sealed class DIYCharactersSaveData
    {
        public DIYImageDataSerializer.CharacterSaveData characterSaveData = new();
        public CharacterSnapPointData characterSnapPointData = new();
    }

    /// <summary>A dressed character: the one that it is based on, its clothes, and what it holds. The last two are JSON texts.</summary>
    public sealed class PresetCharacterUploadData
    {
        public CreateCharacterFromBase.PresetCharacterSaveData presetCharacterSaveData = new();
        public string customizationData = "";
        public string characterData = "";
    }

    /// <summary>The items that a character holds and wears.</summary>
    public sealed class CharacterSnapPointData
    {
        public string name = "";
        public List<SnapPointDataToUpload> snapPointData = [];
    }

    /// <summary>The item in one of a character's hands, and the items inside that.</summary>
    public sealed class SnapPointDataToUpload
    {
        public string holdPointName = "";
        public BaseDataToUpload baseDataToUpload = new();
        public List<BaseDataToUpload> containerItems = [];
    }

    /// <summary>An item that a character holds.</summary>
    public sealed class BaseDataToUpload
    {
        public string itemName = "";
        public uint type;
        public float x;
        public float y;
    }
}

using System.Numerics;
using Game.App.Storing;
using Game.Characters.Wardrobe;
using Game.Diy.Editing;
using Game.WorldModel.Formats;
using Game.WorldModel.Made;
using static Game.Gallery.CreateObjectUploadData;

namespace Game.Gallery;

// What it takes to make a thing or person again, besides pictures.
public sealed partial class SaveDownloadedObjects
{
    private const float LargestScale = 10;

    private void KeepWhole(DiyObjectType type, string name, string description)
    {
        if (type == DiyObjectType.PresetCharacter) KeepPreset(name, SerDes.DeserializeRawData<PresetCharacterUploadData>(description, SerDes.EncodingType.JSON));
        else if (DiyObjectTypeHelper.IsCharacter(type)) KeepPerson(name, SerDes.DeserializeRawData<DIYCharactersSaveData>(description, SerDes.EncodingType.JSON));
        else if (SerDes.DeserializeRawData<DIYImageDataSerializer.ImageData>(description, SerDes.EncodingType.JSON) is { s: { X: > 0 and < LargestScale, Y: > 0 and < LargestScale } size } lie)
            GalleryStores.StoreOf(type, Object).SetObjectRotationAndScale(name, AngleOf(lie.r), size);
    }

    private static float AngleOf(Quaternion turn) => float.IsFinite(turn.Z) && float.IsFinite(turn.W) ? float.RadiansToDegrees(2 * MathF.Atan2(turn.Z, turn.W)) : 0;

    private void KeepPerson(string name, DIYCharactersSaveData? person)
    {
        if (person?.characterSaveData is { imageData: { } parts } layout)
            new DIYImageDataSerializer.CharacterSaveData { character_ID = name, imageData = parts, AddedAnimationsData = layout.AddedAnimationsData ?? [] }.Serialize($"{name}.JSON");
        KeepHeld(name, person?.characterSnapPointData);
    }

    private void KeepPreset(string name, PresetCharacterUploadData? person)
    {
        var preset = person?.presetCharacterSaveData.presetName ?? "";
        CreateCharacterFromBase.PresetCharacterSaveDataList.Deserialize(CreateCharacterFromBase.PRESET_CHAR_SAVE_FILE_PATH).Update(new CreateCharacterFromBase.PresetCharacterSaveData { characterName = name, presetName = preset });
        if (SerDes.DeserializeRawData<CustomizationSerializer.CharacterData>(person?.customizationData ?? "", SerDes.EncodingType.JSON) is { } clothes)
        {
            clothes.id = name;
            if (CharacterCustomizationMenu.Instance is { } room) room.Serializer.UpdateCustomizationData(clothes.WithoutGaps());
            else CustomizationSerializer.SaveData.Deserialize(CustomizationSerializer.STORAGE_FILE_NAME).Update(clothes.WithoutGaps());
        }
        KeepHeld(name, SerDes.DeserializeRawData<CharacterSnapPointData>(person?.characterData ?? "", SerDes.EncodingType.JSON));
    }

    /// <summary>She comes with what she held when she was given.</summary>
    private void KeepHeld(string name, CharacterSnapPointData? held)
    {
        if (held?.snapPointData is not { Count: > 0 } points) return;
        var hands = new SnapPointData { snapPointMap = [] };
        foreach (var point in points)
        {
            var thing = ToRecord(point.baseDataToUpload);
            if (point.containerItems is { Count: > 0 } inside) thing.containerData = new ContainerData { objects = [.. inside.Select(ToRecord)] };
            hands.snapPointMap[point.holdPointName] = new SnapPointData { snappablesData = [thing] };
        }
        CharacterData people = new();
        gameSerializer.DeserializeCharacterData(data => people = data ?? people);
        people.AddCharacterData(name, hands);
        gameSerializer.DirectSerializeCharacterDataToFile(people);
    }

    private static BaseData ToRecord(BaseDataToUpload thing) => new()
    {
        name = thing.itemName, x = thing.x, y = thing.y, diyObjectData = thing.type == 0 ? null : new DIYObjectData { name = thing.itemName, type = thing.type },
    };
}

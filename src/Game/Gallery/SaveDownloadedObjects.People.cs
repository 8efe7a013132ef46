using Backend;
using Game.App.Storing;
using Game.Characters.Wardrobe;
using Game.Picker.Editing;
using Game.WorldModel.Formats;
using Game.WorldModel.Made;
using Game.WorldModel.Saving;
using static Game.Gallery.CreateObjectUploadData;

namespace Game.Gallery;

// Saves what describes objects and characters, besides their pictures.
public sealed partial class SaveDownloadedObjects
{
    private const float LargestScale = 10;

    private void KeepWhole(DiyObjectType type, string name, string description, bool isSceneObject)
    {
        if (type == DiyObjectType.PresetCharacter)
            KeepPreset(name, SerDes.DeserializeRawData<PresetCharacterUploadData>(description, SerDes.EncodingType.JSON), isSceneObject);
        else if (DiyObjectTypeHelper.IsCharacter(type))
            KeepPerson(name, SerDes.DeserializeRawData<DIYCharactersSaveData>(description, SerDes.EncodingType.JSON), isSceneObject);
        else if (SerDes.DeserializeRawData<DIYImageDataSerializer.ImageData>(description, SerDes.EncodingType.JSON) is { s: { X: > 0 and < LargestScale, Y: > 0 and < LargestScale } size } lie)
            GalleryStores.StoreOf(type, Object).SetObjectRotationAndScale(name, Rotation.AngleOf(lie.r), size);
    }

    private void KeepPerson(string name, DIYCharactersSaveData? person, bool isSceneObject)
    {
        if (person?.characterSaveData is { imageData: { } parts } layout)
            new DIYImageDataSerializer.CharacterSaveData { character_ID = name, imageData = parts, AddedAnimationsData = layout.AddedAnimationsData ?? [] }.Serialize($"{name}.JSON");
        KeepHeld(name, person?.characterSnapPointData, isSceneObject);
    }

    private void KeepPreset(string name, PresetCharacterUploadData? person, bool isSceneObject)
    {
        var preset = person?.presetCharacterSaveData.presetName ?? "";
        CreateCharacterFromBase.PresetCharacterSaveDataList.Deserialize().Update(
            new CreateCharacterFromBase.PresetCharacterSaveData { characterName = name, presetName = preset });
        if (SerDes.DeserializeRawData<CustomizationSerializer.CharacterData>(person?.customizationData ?? "", SerDes.EncodingType.JSON) is { } clothes)
        {
            clothes.id = name;
            if (CharacterCustomizationMenu.Instance is { } room) room.Serializer.UpdateCustomizationData(clothes);
            else CustomizationSerializer.SaveData.Deserialize().Update(clothes);
        }
        KeepHeld(name, SerDes.DeserializeRawData<CharacterSnapPointData>(person?.characterData ?? "", SerDes.EncodingType.JSON), isSceneObject);
    }

    /// <summary>
    /// Saves what a character held when it was uploaded. Items made by players are only included if they were downloaded too, for a scene:
    /// otherwise their names could mean something else here.
    /// </summary>
    private void KeepHeld(string name, CharacterSnapPointData? held, bool isSceneObject)
    {
        // No character can hold that much.
        if (held?.snapPointData?.Sum(static point => 1 + (point?.containerItems?.Count ?? 0)) > RoomRecord.MostThings) return;
        var hands = new SnapPointData { snapPointMap = [] };
        foreach (var point in held?.snapPointData ?? [])
        {
            if (point?.holdPointName is null || !IsHere(point.baseDataToUpload)) continue;
            var thing = ToRecord(point.baseDataToUpload);
            if (point.containerItems?.FindAll(IsHere) is { Count: > 0 } inside)
                thing.containerData = new ContainerData { objects = [.. inside.Select(ToRecord)] };
            hands.snapPointMap[point.holdPointName] = new SnapPointData { snappablesData = [thing] };
        }
        if (hands.snapPointMap.Count > 0) ChangePeople(people => people.AddCharacterData(name, hands));

        bool IsHere(BaseDataToUpload? thing) => thing?.itemName is not null && (thing.type == 0 || isSceneObject);
    }

    /// <summary>Renames what downloaded characters hold, which still has the names from the uploader's game.</summary>
    /// <param name="room">Contains the gallery's ids of these names.</param>
    /// <param name="namesHere">The names here, by the gallery's ids.</param>
    internal void NameHeldThings(IEnumerable<SavedThing> fetched, GameData room, Dictionary<string, string> namesHere)
    {
        var people = fetched.Where(static thing => DiyObjectTypeHelper.IsCharacter(thing.Type))
            .Select(static person => person.Name).ToList();
        if (people.Count == 0) return;
        ChangePeople(all =>
        {
            var held = people.Select(person => all.snapPointDataMap?.GetValueOrDefault(person)).OfType<SnapPointData>()
                .SelectMany(static hands => hands.Held);
            new GameData { objects = [.. held], objectNameToOnlineIDMap = room.objectNameToOnlineIDMap }.UpdateObjectNames(namesHere);
        });
    }

    private void ChangePeople(Action<CharacterData> change)
    {
        CharacterData people = new();
        gameSerializer.DeserializeCharacterData(data => people = data ?? people);
        change(people);
        gameSerializer.DirectSerializeCharacterDataToFile(people);
    }

    private static BaseData ToRecord(BaseDataToUpload thing) => new()
    {
        name = thing.itemName, x = thing.x, y = thing.y, refData = new RefData { id = ID.GenerateAlphanumeric(Serialized.ID_LENGTH) },
        diyObjectData = thing.type == 0 ? null : new DIYObjectData { name = thing.itemName, type = thing.type },
    };
}

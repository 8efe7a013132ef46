/*
 * Stores the JSON description that comes with a download, under the local name that Save has
 * chosen. SaveDescription picks the format by type; both kinds of character end in SaveHeldItems,
 * which adds what they hold to the character data. These items keep the uploader's names until
 * RenameHeldItems translates them, so that has to run after the characters are saved. Both change
 * the character data through UpdateCharacters, which loads it, applies the change and writes it
 * back.
 */
using Backend;
using Game.App.Storing;
using Game.Characters.Wardrobe;
using Game.Picker.Editing;
using Game.WorldModel.DiyObjects;
using Game.WorldModel.Formats;
using Game.WorldModel.Saving;
using static Game.Gallery.CreateObjectUploadData;

namespace Game.Gallery;

// Saves what describes objects and characters, besides their pictures.
public sealed partial class SaveDownloadedObjects
{
    /// <summary>
    /// Both bounds are exclusive: a size of 0.5 by 9.9 is stored, one of 1 by 10 isn't, and then
    /// the rotation is dropped as well.
    /// </summary>
    private const float MaxScale = 10;

    private void SaveDescription(DiyObjectType type, string name, string description, bool isSceneObject)
    {
        // Dressed characters have their own JSON format, so they are told apart before the general
        // check for characters.
        if (type == DiyObjectType.PresetCharacter)
        {
            SaveDressedCharacter(
                name, SerDes.DeserializeRawData<PresetCharacterUploadData>(description, SerDes.EncodingType.JSON), isSceneObject);
        }
        else if (DiyObjectTypeHelper.IsCharacter(type))
        {
            SavePhotoCharacter(
                name, SerDes.DeserializeRawData<DIYCharactersSaveData>(description, SerDes.EncodingType.JSON), isSceneObject);
        }
        else if (SerDes.DeserializeRawData<DIYImageDataSerializer.ImageData>(description, SerDes.EncodingType.JSON)
            is { s: { X: > 0 and < MaxScale, Y: > 0 and < MaxScale } size } imageData)
            OwnCreations.GetSerializer(type, Object).SetObjectRotationAndScale(name, Rotation.GetAngle(imageData.r), size);
    }

    private void SavePhotoCharacter(string name, DIYCharactersSaveData? character, bool isSceneObject)
    {
        // Without a layout only this part is skipped; held items are still saved below.
        if (character?.characterSaveData is { imageData: { } parts } layout)
        {
            var saved = new DIYImageDataSerializer.CharacterSaveData
            {
                character_ID = name, imageData = parts, AddedAnimationsData = layout.AddedAnimationsData ?? [],
            };
            saved.Serialize($"{name}.JSON");
        }
        SaveHeldItems(name, character?.characterSnapPointData, isSceneObject);
    }

    private void SaveDressedCharacter(string name, PresetCharacterUploadData? character, bool isSceneObject)
    {
        // An unreadable description still gets an entry, with an empty preset name.
        var preset = character?.presetCharacterSaveData.presetName ?? "";
        CreateCharacterFromBase.PresetCharacterSaveDataList.Deserialize().Update(
            new CreateCharacterFromBase.PresetCharacterSaveData { characterName = name, presetName = preset });
        if (SerDes.DeserializeRawData<CustomizationSerializer.CharacterData>(character?.customizationData ?? "", SerDes.EncodingType.JSON)
            is { } clothes)
        {
            // The clothes arrive with the uploader's id, and have to be stored under the name used
            // here.
            clothes.id = name;
            if (CharacterCustomizationMenu.Instance is { } menu) menu.Serializer.UpdateCustomizationData(clothes);
            else CustomizationSerializer.SaveData.Deserialize().Update(clothes);
        }
        SaveHeldItems(
            name, SerDes.DeserializeRawData<CharacterSnapPointData>(character?.characterData ?? "", SerDes.EncodingType.JSON),
            isSceneObject);
    }

    /// <summary>
    /// Saves what a character held when it was uploaded. Items made by players are only included if they were downloaded too, for a scene:
    /// otherwise their names could mean something else here.
    /// </summary>
    private void SaveHeldItems(string name, CharacterSnapPointData? held, bool isSceneObject)
    {
        // No character can hold that much.
        if (held?.snapPointData?.Sum(static point => 1 + (point?.containerItems?.Count ?? 0)) > SavedRoomCounter.MaxItems) return;
        // A missing list passes the check above, since comparing null with a number is false, and
        // leaves this map empty. In that check a point counts itself and its contents: a basket
        // with three apples is four.
        var heldItems = new SnapPointData { snapPointMap = [] };
        foreach (var point in held?.snapPointData ?? [])
        {
            if (point?.holdPointName is null || !IsHere(point.baseDataToUpload)) continue;
            var item = ToRecord(point.baseDataToUpload);
            // Contents are filtered one by one: a container stays in the hand even if nothing
            // inside it may be kept.
            if (point.containerItems?.FindAll(IsHere) is { Count: > 0 } inside)
                item.containerData = new ContainerData { objects = [.. inside.Select(ToRecord)] };
            // If two entries name the same hold point, the later one replaces the earlier.
            heldItems.snapPointMap[point.holdPointName] = new SnapPointData { snappablesData = [item] };
        }
        // With nothing held, the character data is neither read nor written.
        if (heldItems.snapPointMap.Count > 0) UpdateCharacters(characters => characters.AddCharacterData(name, heldItems));

        bool IsHere(BaseDataToUpload? entry) => entry?.itemName is not null && (!IsMadeByPlayer(entry) || isSceneObject);
    }

    /// <summary>
    /// Whether a player has made a held item. The game's own items have type 0, but so have photographed toys, whose names contain "#".
    /// </summary>
    private static bool IsMadeByPlayer(BaseDataToUpload item) =>
        item.type != 0 || (DIYObjectLibrary.GetNameWithoutDeviceId(item.itemName) is var name && name != item.itemName
            && item.itemName != UniqueNames.MakeForPackCharacter(name));

    /// <summary>Renames what downloaded characters hold, which still has the names from the uploader's game.</summary>
    /// <param name="room">Contains the gallery's ids of these names.</param>
    /// <param name="namesHere">The names here, by the gallery's ids.</param>
    internal void RenameHeldItems(IEnumerable<SavedObject> fetched, GameData room, Dictionary<string, string> namesHere)
    {
        var characters = fetched.Where(static saved => DiyObjectTypeHelper.IsCharacter(saved.Type))
            .Select(static character => character.Name).ToList();
        if (characters.Count == 0) return;
        UpdateCharacters(all =>
        {
            // Characters that hold nothing have no entry here; OfType drops these nulls.
            var held = characters.Select(character => all.snapPointDataMap?.GetValueOrDefault(character)).OfType<SnapPointData>()
                .SelectMany(static hands => hands.Held);
            // Wrapping the items in a temporary room lets them be renamed like a room's objects.
            // The wrapper is then discarded, so this relies on the renaming reaching the records
            // in the loaded character data, which UpdateCharacters writes afterwards.
            new GameData { objects = [.. held], objectNameToOnlineIDMap = room.objectNameToOnlineIDMap }
                .UpdateDownloadedObjects(namesHere, UserInfo.User_ID);
        });
    }

    private void UpdateCharacters(Action<CharacterData> change)
    {
        CharacterData characters = new();
        // The callback has to run before this call returns, because the next line changes what it
        // delivered. If there is no data, the empty object above is used.
        gameSerializer.DeserializeCharacterData(data => characters = data ?? characters);
        change(characters);
        gameSerializer.DirectSerializeCharacterDataToFile(characters);
    }

    /// <summary>
    /// Expects an item that passed IsHere, so its name isn't null. Each record gets a new id; only
    /// items made by players get diyObjectData, including photographed toys of type 0.
    /// </summary>
    private static BaseData ToRecord(BaseDataToUpload item) => new()
    {
        name = item.itemName, x = item.x, y = item.y, refData = new RefData { id = ID.GenerateAlphanumeric(Serialized.ID_LENGTH) },
        diyObjectData = IsMadeByPlayer(item) ? new DIYObjectData { name = item.itemName, type = item.type } : null,
    };
}

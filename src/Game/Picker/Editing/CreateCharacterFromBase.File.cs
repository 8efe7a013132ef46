using Game.App.Storing;
using Game.Characters;
using Game.WorldModel.DiyObjects;

namespace Game.Picker.Editing;

// The file that lists all characters made from silhouettes.
public sealed partial class CreateCharacterFromBase
{
    public const string PRESET_CHAR_SAVE_FILE_PATH = "preset_char_data.json";

    /// <summary>Whether the player has deleted a character that was made from a silhouette. False if the file doesn't exist.</summary>
    public static bool WasDeleted(string name) =>
        SerDes.Exists(PRESET_CHAR_SAVE_FILE_PATH, isPersistentData: true) && !IsInFile(name);

    /// <summary>
    /// Renames a character from a pack if the player has used its name for another one. Clothes, held items and places are saved by name.
    /// </summary>
    public static void RenameIfTaken(Character fromPack)
    {
        var name = fromPack.GetName();
        if (UniqueNames.IsNameOfDressedCharacter(name) || IsInFile(name)) fromPack.SetName(UniqueNames.MakeForPackCharacter(name));
    }

    private static bool IsInFile(string name) =>
        PresetCharacterSaveDataList.Deserialize().saveDataList.Exists(entry => entry.characterName == name);

    /// <summary>The content of the file.</summary>
    public sealed class PresetCharacterSaveDataList
    {
        public List<PresetCharacterSaveData> saveDataList = [];

        /// <summary>Returns an empty list if the file doesn't exist or can't be read.</summary>
        public static PresetCharacterSaveDataList Deserialize(string fileName = PRESET_CHAR_SAVE_FILE_PATH)
        {
            var saved = SerDes.FindRecord<PresetCharacterSaveDataList>(fileName);
            return new PresetCharacterSaveDataList
            {
                saveDataList =
                    [.. (saved?.saveDataList ?? []).Where(static entry => entry is { characterName: not "", presetName: not "" })]
            };
        }

        public void Update(PresetCharacterSaveData entry)
        {
            var index = saveDataList.FindIndex(other => other.characterName == entry.characterName);
            if (index < 0) saveDataList.Add(entry);
            else saveDataList[index] = entry;
            Serialize();
        }

        public void Delete(string name)
        {
            if (saveDataList.RemoveAll(entry => entry.characterName == name) > 0) Serialize();
        }

        private void Serialize() => SerDes.Serialize(PRESET_CHAR_SAVE_FILE_PATH, this, SerDes.EncodingType.JSON);
    }

    /// <summary>A character's name, and that of the silhouette from which it was made.</summary>
    public sealed class PresetCharacterSaveData
    {
        public string characterName = "";
        public string presetName = "";
    }
}

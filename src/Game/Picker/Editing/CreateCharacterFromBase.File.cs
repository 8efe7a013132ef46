using Game.App.Storing;
using Game.Characters;
using Game.WorldModel.Made;

namespace Game.Picker.Editing;

// The file of everybody who was made this way.
public sealed partial class CreateCharacterFromBase
{
    public const string PRESET_CHAR_SAVE_FILE_PATH = "preset_char_data.json";

    /// <summary>Whether somebody who was made this way has been thrown away since. Without the file nobody can tell.</summary>
    public static bool HasForgotten(string name) =>
        SerDes.Exists(PRESET_CHAR_SAVE_FILE_PATH, isPersistentData: true) && !IsInFile(name);

    /// <summary>Clothes, hands and places are kept by name. A child may have called a friend like somebody who came with a pack later: that one is known by another name then.</summary>
    public static void TellApart(Character fromPack)
    {
        var name = fromPack.GetName();
        if (GivenNames.HasBeenDressed(name) || IsInFile(name)) fromPack.SetName(GivenNames.MakeForNamesake(name));
    }

    private static bool IsInFile(string name) => PresetCharacterSaveDataList.Deserialize().saveDataList.Exists(entry => entry.characterName == name);

    /// <summary>The whole file.</summary>
    public sealed class PresetCharacterSaveDataList
    {
        public List<PresetCharacterSaveData> saveDataList = [];

        /// <summary>Nobody, if there is no such file or it can't be read.</summary>
        public static PresetCharacterSaveDataList Deserialize(string fileName = PRESET_CHAR_SAVE_FILE_PATH)
        {
            var saved = SerDes.FindRecord<PresetCharacterSaveDataList>(fileName);
            return new PresetCharacterSaveDataList { saveDataList = [.. (saved?.saveDataList ?? []).Where(static entry => entry is { characterName: not "", presetName: not "" })] };
        }

        public void Update(PresetCharacterSaveData entry)
        {
            var place = saveDataList.FindIndex(other => other.characterName == entry.characterName);
            if (place < 0) saveDataList.Add(entry);
            else saveDataList[place] = entry;
            Serialize();
        }

        public void Delete(string name)
        {
            if (saveDataList.RemoveAll(entry => entry.characterName == name) > 0) Serialize();
        }

        private void Serialize() => SerDes.Serialize(PRESET_CHAR_SAVE_FILE_PATH, this, SerDes.EncodingType.JSON);
    }

    /// <summary>Who somebody is, and from whom she was made.</summary>
    public sealed class PresetCharacterSaveData
    {
        public string characterName = "";
        public string presetName = "";
    }
}

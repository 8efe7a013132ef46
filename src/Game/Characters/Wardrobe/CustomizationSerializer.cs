using Engine.Drawing;
using Engine.Objects;
using Game.App.Storing;
using static Game.Characters.Wardrobe.CharacterCustomizationData;

namespace Game.Characters.Wardrobe;

/// <summary>Saves what was chosen for each character, and applies it when the character appears. No other class writes this file.</summary>
public sealed class CustomizationSerializer : Component
{
    public const string STORAGE_FILE_NAME = "customization_data.json";

    private readonly Dictionary<string, CharacterData> idToCharacterDataMap = [];
    private SaveData _customizationData = new();

    protected override void OnCreated()
    {
        _customizationData = SaveData.Deserialize();
        foreach (var record in _customizationData.list) idToCharacterDataMap[record.id] = record;
        CharacterCustomizer.OnCustomizerCreatedEvent += OnCustomizerCreated;
        CharacterCustomizer.OnCustomizerEnabledEvent += OnCustomizerCreated;
    }

    protected override void OnDestroyed()
    {
        CharacterCustomizer.OnCustomizerCreatedEvent -= OnCustomizerCreated;
        CharacterCustomizer.OnCustomizerEnabledEvent -= OnCustomizerCreated;
    }

    /// <summary>Returns the record itself, not a copy. Null if nothing was ever chosen for the character.</summary>
    public CharacterData? GetCustomizationData(string characterID) => idToCharacterDataMap.GetValueOrDefault(characterID);

    public void SaveCustomization(string characterID, CustomizationType type, Skin skin)
    {
        var record = FindOrCreate(characterID);
        record.Set(type, skin.Name);
        _customizationData.Update(record);
    }

    /// <param name="value">The brightness that the player has chosen.</param>
    public void SaveCustomization(string characterID, CustomizationType type, Color color, float value)
    {
        var record = FindOrCreate(characterID);
        if (type == CustomizationType.SkinColor)
        {
            record.sc = $"#{color.ToHex()}";
            record.scv = value;
        }
        if (type == CustomizationType.HairColor)
        {
            record.hc = $"#{color.ToHex()}";
            record.hcv = value;
        }
        _customizationData.Update(record);
    }

    public void SaveCustomization(string characterID, CustomizationType type, float colorValue)
    {
        var record = FindOrCreate(characterID);
        if (type == CustomizationType.SkinColor) record.scv = colorValue;
        if (type == CustomizationType.HairColor) record.hcv = colorValue;
        _customizationData.Update(record);
    }

    public void UpdateCustomizationData(CharacterData record)
    {
        _customizationData.Update(record);
        idToCharacterDataMap[record.id] = record;
    }

    public void RemoveCustomizationData(string characterID)
    {
        idToCharacterDataMap.Remove(characterID);
        _customizationData.Delete(characterID);
    }

    private CharacterData FindOrCreate(string characterID)
    {
        if (!idToCharacterDataMap.TryGetValue(characterID, out var record))
            idToCharacterDataMap[characterID] = record = new CharacterData { id = characterID };
        return record;
    }

    private void OnCustomizerCreated(CharacterCustomizer characterCustomizer)
    {
        if (GetCustomizationData(characterCustomizer.CharacterName) is { } record) characterCustomizer.SetCustomizationFromData(record);
        else characterCustomizer.SetDefaultCustomization();
    }

    /// <summary>The saved choices for one character. Clothes are saved by name; a name is empty if nothing was chosen.</summary>
    public sealed class CharacterData
    {
        public string id = "";
        public string t = "";
        public string p = "";
        public string s = "";
        public string h = "";
        public string e = "";
        public string sc = "";
        public float scv;
        public string hc = "";
        public float hcv;

        public string CharacterID => id;

        public string Top => t;

        public string Pants => p;

        public string Shoes => s;

        public string Hair => h;

        public string Extras => e;

        public string SkinColor => sc;

        public float SkinColorValue => scv;

        public string HairColor => hc;

        public float HairColorValue => hcv;

        /// <summary>Stores the name of something to wear, an empty string for nothing. Has no effect for colours.</summary>
        public void Set(CustomizationType type, string skin)
        {
            if (type == CustomizationType.Top) t = skin;
            if (type == CustomizationType.Pants) p = skin;
            if (type == CustomizationType.Shoes) s = skin;
            if (type == CustomizationType.Hair) h = skin;
            if (type == CustomizationType.Extras) e = skin;
        }
    }

    /// <summary>The content of the save file.</summary>
    public sealed class SaveData
    {
        public List<CharacterData> list = [];

        public List<CharacterData> List => list;

        /// <summary>Reads all records. The list is empty if the file doesn't exist, or if it is damaged and has no backup.</summary>
        public static SaveData Deserialize(string storageFile = STORAGE_FILE_NAME) =>
            SerDes.FindRecord<SaveData>(storageFile) ?? new SaveData();

        public void Update(CharacterData record)
        {
            var index = list.FindIndex(other => other.id == record.id);
            if (index < 0) list.Add(record);
            else list[index] = record;
            Serialize();
        }

        public void Delete(string characterID)
        {
            var index = list.FindIndex(other => other.id == characterID);
            if (index < 0) return;
            list.RemoveAt(index);
            Serialize();
        }

        public void Serialize() => SerDes.Serialize(STORAGE_FILE_NAME, this, SerDes.EncodingType.JSON);
    }
}

using Engine.Content;
using Engine.Objects;
using Engine.Platform;
using Game.App.Storing;

namespace Game.Characters.Wardrobe;

/// <summary>Saves the clothes of a doll that is only on display, in a file of its own.</summary>
[NotForPacks]
public sealed class Serializer : Component
{
    [Setup] private string CHARACTER_ID = "";
    [Setup] private Reskinner? outfitSkinner;
    [Setup] private Reskinner? hairSkinner;
    [Setup] private SkinsDB? Outfits;
    [Setup] private SkinsDB? Hairs;

    private CharacterData _data = new();

    public string StorageFileName { get; private set; } = "";

    protected override void OnCreated()
    {
        StorageFileName = $"{CHARACTER_ID}.json";
        _data = CharacterData.Deserialize(StorageFileName);
        _data.Character_ID = CHARACTER_ID;
        Apply(outfitSkinner, Outfits, _data.current_outfit);
        Apply(hairSkinner, Hairs, _data.current_hair);
        Host.Paused += Save;
        Host.Resumed += Save;
        Host.Quitting += Save;
    }

    protected override void OnDestroyed()
    {
        Save(); // the player leaves the place
        Host.Paused -= Save;
        Host.Resumed -= Save;
        Host.Quitting -= Save;
    }

    /// <summary>Stores a choice. It is written to the file when the game is paused or the player leaves the place.</summary>
    /// <param name="key">Hair, Outfit, Hair_Color or Skin_Color.</param>
    [Operation]
    public void AddToSerializedData(string? key, string value)
    {
        if (key == "Hair") _data.current_hair = value;
        if (key == "Outfit") _data.current_outfit = value;
        if (key == "Hair_Color") _data.hair_color = value;
        if (key == "Skin_Color") _data.skin_color = value;
    }

    private void Save() => _data.Serialize(StorageFileName);

    private static void Apply(Reskinner? skinner, SkinsDB? skins, string? name)
    {
        if (!string.IsNullOrWhiteSpace(name) && skins?.FetchSkin(name) is { } skin) skinner?.Skin(skin);
    }

    /// <summary>The content of the save file.</summary>
    public sealed class CharacterData
    {
        public string Character_ID = "";
        public string skin_color = "";
        public string hair_color = "";
        public string current_hair = "";
        public string current_outfit = "";

        public static CharacterData Deserialize(string storageFile) => SerDes.FindRecord<CharacterData>(storageFile) ?? new CharacterData();

        public void Serialize(string storageFile) => SerDes.Serialize(storageFile, this, SerDes.EncodingType.JSON);
    }
}

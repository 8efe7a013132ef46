using Game.App.Storing;
using Game.Kitchen.Collections;

namespace Game.Characters.Wardrobe;

/// <summary>The save file with the special outfits that the player has found.</summary>
public sealed class SpecialOutfitsSaveData
{
    public const string SAVE_FILE_PATH = UnlockedCollectionsItemList.SPECIAL_OUTFITS_SAVE_FILE_NAME;

    /// <summary>The outfits' names, in the order in which they were found.</summary>
    public List<string> serializedList = [];

    private HashSet<string> unlockedOutfitNames = [];

    public static SpecialOutfitsSaveData Deserialize()
    {
        var saved = SerDes.FindRecord<SpecialOutfitsSaveData>(SAVE_FILE_PATH) ?? new SpecialOutfitsSaveData();
        saved.unlockedOutfitNames = [.. saved.serializedList];
        return saved;
    }

    public static void ResetData() => SerDes.Delete(SAVE_FILE_PATH);

    /// <summary>Saves that an outfit was found. Returns false if it was found before.</summary>
    /// <param name="skinName">The outfit's <see cref="Skin.SkinName"/>.</param>
    public bool Unlock(string skinName)
    {
        if (!unlockedOutfitNames.Add(skinName)) return false;
        serializedList.Add(skinName);
        Serialize();
        return true;
    }

    public bool IsUnlocked(string skinName) => unlockedOutfitNames.Contains(skinName);

    public void Serialize() => SerDes.Serialize(SAVE_FILE_PATH, this, SerDes.EncodingType.JSON);
}

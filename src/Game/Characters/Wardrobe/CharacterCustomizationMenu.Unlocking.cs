using Engine.Objects;

namespace Game.Characters.Wardrobe;

// Unlocks outfits for stars and tokens, and stores which of them the player hasn't looked at yet.
public sealed partial class CharacterCustomizationMenu
{
    private readonly HashSet<Skin> newUnlockedSkinsList = []; // unlocked since the game was started, and not looked at yet
    private List<Skin> skinsToUnlock = [];
    private SpecialOutfitsSaveData? specialOutfitsSaveData;
    private int lastStarCountChecked;

    /// <summary>Raised to ask all collections of skins what the player's new stars unlock.</summary>
    public event OnOutfitUnlockedPossibleEventHandler? OnOutfitUnlockedPossibleEvent;

    /// <summary>Raised for each character that can wear new outfits, with its name.</summary>
    public event Action<string>? OnOutfitUnlockedEvent;

    /// <summary>Raised with the outfits to announce and the number of the player's stars.</summary>
    public event Action<IReadOnlyList<Skin>, int>? OnOutfitUnlockPopUpShownEvent;

    /// <summary>Raised when there are new outfits, or when the player may have looked at them.</summary>
    public event Action? OnNewItemsUpdatedEvent;

    public delegate void OnOutfitUnlockedPossibleEventHandler(ref List<Skin> unlockedSkins, int lastCheckedStarCount, int totalStars);

    private SpecialOutfitsSaveData SpecialOutfits => specialOutfitsSaveData ??= SpecialOutfitsSaveData.Deserialize();

    private int TotalStars => unlockedCollectionsItemList.TotalStars;

    /// <summary>Unlocks and announces the outfits for which there are now enough stars or a token.</summary>
    public void UpdateOutfitUnlockStatus()
    {
        OnOutfitUnlockedPossibleEvent.Raise(listener => listener(ref skinsToUnlock, lastStarCountChecked, TotalStars));
        if (skinsToUnlock.Count == 0) return;
        lastStarCountChecked = TotalStars;
        foreach (var skin in skinsToUnlock)
        {
            newUnlockedSkinsList.Add(skin);
            foreach (var button in skinToButtonsMap.GetValueOrDefault(skin) ?? []) button.UpdateUnlockStatus(lastStarCountChecked);
        }
        foreach (var name in skinsToUnlock.SelectMany(characters.FindWearers).Distinct().ToList()) OnOutfitUnlockedEvent.Raise(name);
        OnNewItemsUpdatedEvent.Raise();
        onNewItemsUnlockedEvent.InvokeAll();
        OnOutfitUnlockPopUpShownEvent.Raise(skinsToUnlock, lastStarCountChecked);
        skinsToUnlock = [];
    }

    /// <summary>
    /// Stores that the token for an outfit was found. Returns false if it was found before.
    /// The next call of <see cref="UpdateOutfitUnlockStatus"/> unlocks the outfit.
    /// </summary>
    public bool UnlockSpecialOutfit(Skin skin)
    {
        if (!SpecialOutfits.Unlock(skin.SkinName)) return false;
        skinsToUnlock.Add(skin);
        return true;
    }

    public bool IsSpecialOutfitUnlocked(string skinName) => SpecialOutfits.IsUnlocked(skinName);

    public bool IsNewOutfitUnlocked(Skin skin) => newUnlockedSkinsList.Contains(skin);

    public void OnNewUnlockedOutfitSeen(OutfitSelectButton button) => OnNewUnlockedOutfitSeen(button.OutfitSkin);

    public void OnNewUnlockedOutfitSeen(Skin skin) => newUnlockedSkinsList.Remove(skin);

    /// <summary>Removes the mark for new outfits from all characters that can wear this one.</summary>
    public void MarkSkinAsSeen(Skin skin)
    {
        foreach (var name in characters.FindWearers(skin)) CustomizationDelegate.MarkUnlocksAsSeenForCharacter(name);
    }

    /// <summary>Prevents outfits for stars that the player already has from being announced as new.</summary>
    private void MarkStarsAsChecked() => lastStarCountChecked = TotalStars;
}

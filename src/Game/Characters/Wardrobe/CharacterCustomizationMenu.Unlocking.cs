using Engine.Objects;

namespace Game.Characters.Wardrobe;

// Which outfits stars and tokens have opened, and which of them the player has not looked at yet.
public sealed partial class CharacterCustomizationMenu
{
    private readonly HashSet<Skin> newUnlockedSkinsList = []; // opened in this run, and not looked at yet
    private List<Skin> skinsToUnlock = [];
    private SpecialOutfitsSaveData? specialOutfitsSaveData;
    private int lastStarCountChecked;

    /// <summary>Asks every collection of clothes what the stars found since the last time open.</summary>
    public event OnOutfitUnlockedPossibleEventHandler? OnOutfitUnlockedPossibleEvent;

    /// <summary>There is something new for somebody.</summary>
    public event Action<string>? OnOutfitUnlockedEvent;

    /// <summary>Outfits to announce, and how many stars the player has.</summary>
    public event Action<IReadOnlyList<Skin>, int>? OnOutfitUnlockPopUpShownEvent;

    /// <summary>There are new outfits, or the player may have looked at them.</summary>
    public event Action? OnNewItemsUpdatedEvent;

    public delegate void OnOutfitUnlockedPossibleEventHandler(ref List<Skin> unlockedSkins, int lastCheckedStarCount, int totalStars);

    private SpecialOutfitsSaveData SpecialOutfits => specialOutfitsSaveData ??= SpecialOutfitsSaveData.Deserialize();

    private int TotalStars => unlockedCollectionsItemList.TotalStars;

    /// <summary>Opens what new stars and tokens have reached, and tells everybody.</summary>
    public void UpdateOutfitUnlockStatus()
    {
        OnOutfitUnlockedPossibleEvent.Raise(ask => ask(ref skinsToUnlock, lastStarCountChecked, TotalStars));
        if (skinsToUnlock.Count == 0) return;
        lastStarCountChecked = TotalStars;
        foreach (var skin in skinsToUnlock)
        {
            newUnlockedSkinsList.Add(skin);
            foreach (var button in skinToButtonsMap.GetValueOrDefault(skin) ?? []) button.UpdateUnlockStatus(lastStarCountChecked);
        }
        foreach (var name in skinsToUnlock.SelectMany(WhoCanWear).Distinct().ToList()) OnOutfitUnlockedEvent.Raise(name);
        OnNewItemsUpdatedEvent.Raise();
        onNewItemsUnlockedEvent.InvokeAll();
        OnOutfitUnlockPopUpShownEvent.Raise(skinsToUnlock, lastStarCountChecked);
        skinsToUnlock = [];
    }

    /// <summary>A token was found. The outfit is opened by the next <see cref="UpdateOutfitUnlockStatus"/>; false if it was found before.</summary>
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

    /// <summary>Nobody who can wear it needs to point at it any longer.</summary>
    public void MarkSkinAsSeen(Skin skin)
    {
        foreach (var name in WhoCanWear(skin)) CustomizationDelegate.MarkUnlocksAsSeenForCharacter(name);
    }

    private IEnumerable<string> WhoCanWear(Skin skin) => characterNameToSkinsDBMap.Where(entry => entry.Value.Exists(clothes => clothes.ContainsSkin(skin))).Select(static entry => entry.Key);

    /// <summary>What the player had before is nothing new.</summary>
    private void ForgetOldStars() => lastStarCountChecked = TotalStars;
}

using Engine;
using Engine.Objects;
using Game.Characters.Wardrobe;

namespace Game.Characters;

/// <summary>
/// A collection of skins by name: those that come with the game, those of downloaded places, and those created during the game.
/// </summary>
public sealed class SkinsDB : Asset
{
    [Setup] private List<Skin> skins = [];
    [Setup] private Skin? commonSkinData;

    private readonly List<Skin> downloadedSkins = [];
    private readonly Dictionary<string, Skin> nameToSkinMap = [];
    private readonly Dictionary<SubSkinsDB, List<Skin>> subSkinsDbToSkinsMap = [];
    private readonly Dictionary<string, List<Skin>> sceneNameToSkinsMap = [];
    private readonly HashSet<Skin> addedSkins = [];

    /// <summary>Raised when a downloaded skin has been loaded.</summary>
    public event Action<Skin>? onSkinAddedEvent;

    public IReadOnlyList<Skin> Skins => skins;

    public IReadOnlyList<Skin> DownloadedSkins => downloadedSkins;

    public bool HasInitialized { get; private set; }

    public void Initialize()
    {
        if (HasInitialized) return;
        HasInitialized = true;
        SubscribeToCustomizationMenu();
        commonSkinData?.Initialize(null);
        foreach (var skin in skins)
        {
            if (!nameToSkinMap.TryAdd(skin.Name, skin)) Log.Warning($"A skin with name '{skin.Name}' is already present in the '{Name}'");
            skin.Initialize(commonSkinData);
        }
    }

    public Skin? FetchSkin(string skinName)
    {
        Initialize();
        return nameToSkinMap.GetValueOrDefault(skinName);
    }

    public Skin? FetchDefaultSkin() => skins.FirstOrDefault();

    public bool ContainsSkin(Skin skin) => skins.Contains(skin) || downloadedSkins.Contains(skin) || addedSkins.Contains(skin);

    /// <summary>Whether a skin came with the pack of a certain place.</summary>
    public bool SceneContainsSkin(string scene, Skin skin) => sceneNameToSkinsMap.GetValueOrDefault(scene)?.Contains(skin) == true;

    /// <summary>Adds a skin that was created during the game. It replaces one of the same name.</summary>
    public void AddSkin(Skin skin)
    {
        Initialize();
        nameToSkinMap[skin.Name] = skin;
        addedSkins.Add(skin);
    }

    public void Remove(Skin skin)
    {
        skins.Remove(skin);
        downloadedSkins.Remove(skin);
    }

    /// <summary>Starts to load the skins that came with a place. Skins that come with several places belong to the first.</summary>
    public void InitializeDownloadableOutfits(SubSkinsDB subSkins, string sceneName)
    {
        Initialize();
        if (!subSkinsDbToSkinsMap.TryAdd(subSkins, [])) return;
        if (!string.IsNullOrWhiteSpace(sceneName)) sceneNameToSkinsMap.TryAdd(sceneName, []);
        foreach (var reference in subSkins.SkinRefs)
            if (reference.IsValid) reference.Load().Then(skin => AddDownloadedSkin(skin, subSkins, sceneName));
    }

    public void RemoveSubSkins(SubSkinsDB subSkinsDB)
    {
        foreach (var skin in subSkinsDbToSkinsMap.GetValueOrDefault(subSkinsDB) ?? []) Remove(skin);
    }

    /// <summary>Adds the skins to the list that the player's stars have unlocked since the last check.</summary>
    public void CheckIfSkinWasUnlocked(ref List<Skin> unlockedSkins, int lastCheckedStarCount, int totalStars) =>
        unlockedSkins.AddRange(skins.Concat(downloadedSkins).Where(skin =>
            !skin.IsSpecialUnlock && lastCheckedStarCount < skin.StarsNeededToUnlock && skin.StarsNeededToUnlock <= totalStars));

    /// <summary>Removes all skins that were created during the game.</summary>
    public void ResetData()
    {
        foreach (var skin in addedSkins) nameToSkinMap.Remove(skin.Name);
        skins.RemoveAll(addedSkins.Contains);
        addedSkins.Clear();
    }

    private void AddDownloadedSkin(Skin? skin, SubSkinsDB subSkins, string sceneName)
    {
        if (skin is null || downloadedSkins.Contains(skin)) return;
        skin.Initialize(null);
        subSkinsDbToSkinsMap[subSkins].Add(skin);
        sceneNameToSkinsMap.GetValueOrDefault(sceneName)?.Add(skin);
        downloadedSkins.Add(skin);
        nameToSkinMap.TryAdd(skin.Name, skin);
        onSkinAddedEvent.Raise(skin);
    }

    /// <summary>Subscribes to the dressing room, which asks what new stars unlock. It may be created later than this collection.</summary>
    private void SubscribeToCustomizationMenu()
    {
        if (CharacterCustomizationMenu.Instance is { } menu) menu.OnOutfitUnlockedPossibleEvent += CheckIfSkinWasUnlocked;
        else CharacterCustomizationMenu.OnInitializedEvent += OnCustomizationMenuInitialized;
    }

    private void OnCustomizationMenuInitialized()
    {
        CharacterCustomizationMenu.OnInitializedEvent -= OnCustomizationMenuInitialized;
        SubscribeToCustomizationMenu();
    }
}

using Engine;
using Engine.Objects;
using Game.Characters.Wardrobe;

namespace Game.Characters;

/// <summary>Looks that belong together, by name: those that come with the game, those of downloaded places, and those made while playing.</summary>
public sealed class SkinsDB : Asset
{
    [Setup] private List<Skin> skins = [];
    [Setup] private Skin? commonSkinData;

    private readonly List<Skin> downloadedSkins = [];
    private readonly Dictionary<string, Skin> nameToSkinMap = [];
    private readonly Dictionary<SubSkinsDB, List<Skin>> subSkinsDbToSkinsMap = [];
    private readonly Dictionary<string, List<Skin>> sceneNameToSkinsMap = [];
    private readonly HashSet<Skin> addedSkins = [];

    /// <summary>A downloaded look has arrived.</summary>
    public event Action<Skin>? onSkinAddedEvent;

    public IReadOnlyList<Skin> Skins => skins;

    public IReadOnlyList<Skin> DownloadedSkins => downloadedSkins;

    public bool HasInitialized { get; private set; }

    public void Initialize()
    {
        if (HasInitialized) return;
        HasInitialized = true;
        ListenToWardrobe();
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

    /// <summary>Whether a look came with the pack of a certain place.</summary>
    public bool SceneContainsSkin(string scene, Skin skin) => sceneNameToSkinsMap.GetValueOrDefault(scene)?.Contains(skin) == true;

    /// <summary>Takes in a look that was made while playing. It replaces one of the same name.</summary>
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

    /// <summary>Loads the looks that came with a place, once. They arrive in later frames, and belong to the place that asked first.</summary>
    public void InitializeDownloadableOutfits(SubSkinsDB subSkins, string sceneName)
    {
        Initialize();
        if (!subSkinsDbToSkinsMap.TryAdd(subSkins, [])) return;
        if (!string.IsNullOrWhiteSpace(sceneName)) sceneNameToSkinsMap.TryAdd(sceneName, []);
        foreach (var reference in subSkins.SkinRefs)
            if (reference.IsValid) reference.Load().Then(skin => TakeIn(skin, subSkins, sceneName));
    }

    public void RemoveSubSkins(SubSkinsDB subSkinsDB)
    {
        foreach (var skin in subSkinsDbToSkinsMap.GetValueOrDefault(subSkinsDB) ?? []) Remove(skin);
    }

    /// <summary>Names the looks that the player's stars have reached since they were last counted.</summary>
    public void CheckIfSkinWasUnlocked(ref List<Skin> unlockedSkins, int lastCheckedStarCount, int totalStars) =>
        unlockedSkins.AddRange(skins.Concat(downloadedSkins).Where(skin => !skin.IsSpecialUnlock && lastCheckedStarCount < skin.StarsNeededToUnlock && skin.StarsNeededToUnlock <= totalStars));

    /// <summary>Forgets what was made while playing.</summary>
    public void ResetData()
    {
        foreach (var skin in addedSkins) nameToSkinMap.Remove(skin.Name);
        skins.RemoveAll(addedSkins.Contains);
        addedSkins.Clear();
    }

    private void TakeIn(Skin? skin, SubSkinsDB subSkins, string sceneName)
    {
        if (skin is null || downloadedSkins.Contains(skin)) return;
        skin.Initialize(null);
        subSkinsDbToSkinsMap[subSkins].Add(skin);
        sceneNameToSkinsMap.GetValueOrDefault(sceneName)?.Add(skin);
        downloadedSkins.Add(skin);
        nameToSkinMap.TryAdd(skin.Name, skin);
        onSkinAddedEvent.Raise(skin);
    }

    /// <summary>The wardrobe asks what new stars unlock. It comes with the first place, which may be later than this.</summary>
    private void ListenToWardrobe()
    {
        if (CharacterCustomizationMenu.Instance is { } wardrobe) wardrobe.OnOutfitUnlockedPossibleEvent += CheckIfSkinWasUnlocked;
        else CharacterCustomizationMenu.OnInitializedEvent += OnCustomizationMenuInitialized;
    }

    private void OnCustomizationMenuInitialized()
    {
        CharacterCustomizationMenu.OnInitializedEvent -= OnCustomizationMenuInitialized;
        ListenToWardrobe();
    }
}

/*
 * Sorts the downloadable places into categories and adds the content of those on the device to the
 * running game. RemoteScenesInitializer hands in the offer through OnAvailableSceneDownloaded, and
 * WaitForAvailableDownload turns its addresses into loaded places, fills the category lists and
 * the map by scene name, and then reports back. That leads to Initialize, which works once per run
 * and sends each playable place through LoadDependencies. A place downloaded later enters through
 * OnSceneDownloaded instead. Both paths meet in LoadParts, which passes items, recipes, characters
 * and skins on to the game's own collections. A saved flag per scene name records what is on the
 * device.
 */
using Engine;
using Engine.Content;
using Engine.Objects;
using Engine.Storage;
using Game.Characters;
using Game.Kitchen.Recipes;
using Game.Picker.Editing;
using Game.WorldModel;
using Game.WorldModel.DiyObjects;

namespace Game.UserScenes;

/// <summary>All places that can be downloaded, sorted by what is currently on offer, and which of them are on this device.</summary>
public sealed class RemoteScenesList : Asset
{
    /// <summary>
    /// Saved flags are found by this text, so changing it would make downloaded places count as not
    /// downloaded.
    /// </summary>
    private const string SCENE_DOWNLOADED_STORAGE_KEY = "{scene-name}:Downloaded";
    private const string DISPLAY_IMAGES_CATALOG_REMOTE_KEY = "displayimages_{scene-name}";
    private const string DISPLAY_IMAGES_ADDRESS = "DisplayImages_{scene-name}";
    /// <summary>
    /// Has to match the text inside the three templates above. Otherwise Replace finds nothing, and
    /// all places would share one key, address and catalogue.
    /// </summary>
    private const string NamePlaceholder = "{scene-name}";

    /// <summary>
    /// Holds the listed places of each category, including those coming soon or to be deleted.
    /// Places that came with the game are in it only if the offer lists them too.
    /// </summary>
    private static readonly Dictionary<string, RemoteSceneData> sceneNameToRemoteDataMap = [];

    /// <summary>
    /// These four receive the content of places. One that isn't set is skipped by the null checks,
    /// and the rest of the place is still added.
    /// </summary>
    [Setup] private RecipeBook? recipeBook;
    [Setup] private ObjectInteractionData? objectInteractionData;
    [Setup] private CharacterDataList? characterDataList;
    [Setup] private SceneToPremadeObjectsList? sceneToPremadeObjectsList;

    /// <summary>
    /// The category lists are only ever appended to, by InitializeRemoteSceneList, and keep the
    /// order of the offer. They stay empty until WaitForAvailableDownload has run.
    /// </summary>
    private readonly List<RemoteSceneData> freeCityScenes = [];
    private readonly List<RemoteSceneData> availableCityScenes = [];
    private readonly List<RemoteSceneData> comingSoonCityScenes = [];
    private readonly List<RemoteSceneData> comingNextCityScenes = [];
    private readonly List<RemoteSceneData> freeFestivalScenes = [];
    private readonly List<RemoteSceneData> availableFestivalScenes = [];
    private readonly List<RemoteSceneData> comingSoonFestivalScenes = [];
    private readonly List<RemoteSceneData> comingNextFestivalScenes = [];
    private readonly List<RemoteSceneData> freeMapScenes = [];
    private readonly List<RemoteSceneData> availableMapScenes = [];
    private readonly List<RemoteSceneData> comingSoonMapScenes = [];
    private readonly List<RemoteSceneData> comingNextMapScenes = [];
    private readonly List<RemoteSceneData> availableDiyHouseScenes = [];
    private readonly List<RemoteSceneData> comingSoonDiyHouseScenes = [];
    private readonly List<RemoteSceneData> comingNextDiyHouseScenes = [];
    private readonly List<RemoteSceneData> otherScenes = [];
    private readonly List<RemoteSceneData> scenesToDelete = [];
    /// <summary>
    /// Places that LoadDependencies has handled. It stops a second call from adding the same
    /// recipes and characters again, and tells LoadScene whether loading went ahead.
    /// </summary>
    private readonly HashSet<RemoteSceneData> loadedSceneData = [];
    private readonly NewSceneLabels labels = new();

    /// <summary>
    /// Null means that the offer isn't known yet, which is different from an offer with empty
    /// categories.
    /// </summary>
    private AvailableRemoteScenesList? sceneAvailabilitylist;
    private bool hasInitialized;

    /// <summary>Raised when characters from a pack have been added.</summary>
    public static event Action<CharacterDataList>? OnCharactersAddedEvent;

    /// <summary>
    /// None is not the default value of this enum, New is. Code that finds no label has to return
    /// None explicitly.
    /// </summary>
    public enum NewSceneStates { New, Updated, None }

    public IReadOnlyList<RemoteSceneData> FreeCityScenes => freeCityScenes;
    public IReadOnlyList<RemoteSceneData> AvailableCityScenes => availableCityScenes;
    public IReadOnlyList<RemoteSceneData> ComingSoonCityScenes => comingSoonCityScenes;
    public IReadOnlyList<RemoteSceneData> ComingNextCityScenes => comingNextCityScenes;
    public IReadOnlyList<RemoteSceneData> FreeFestivalScenes => freeFestivalScenes;
    public IReadOnlyList<RemoteSceneData> AvailableFestivalScenes => availableFestivalScenes;
    public IReadOnlyList<RemoteSceneData> ComingSoonFestivalScenes => comingSoonFestivalScenes;
    public IReadOnlyList<RemoteSceneData> ComingNextFestivalScenes => comingNextFestivalScenes;
    public IReadOnlyList<RemoteSceneData> FreeMapScenes => freeMapScenes;
    public IReadOnlyList<RemoteSceneData> AvailableMapScenes => availableMapScenes;
    public IReadOnlyList<RemoteSceneData> ComingSoonMapScenes => comingSoonMapScenes;
    public IReadOnlyList<RemoteSceneData> ComingNextMapScenes => comingNextMapScenes;
    public IReadOnlyList<RemoteSceneData> AvailableDiyHouseScenes => availableDiyHouseScenes;
    public IReadOnlyList<RemoteSceneData> ComingSoonDiyHouseScenes => comingSoonDiyHouseScenes;
    public IReadOnlyList<RemoteSceneData> ComingNextDiyHouseScenes => comingNextDiyHouseScenes;
    public IReadOnlyList<RemoteSceneData> ScenesToDelete => scenesToDelete;

    /// <summary>
    /// Put together anew on each access, so it follows the lists as they fill. Places that came
    /// with the game are last, so a search by scene name finds a listed place first. Places coming
    /// soon, coming next or to be deleted are left out, which keeps their content out of the game.
    /// </summary>
    private IEnumerable<RemoteSceneData> PlayableScenes =>
    [
        .. freeCityScenes, .. availableCityScenes, .. freeFestivalScenes, .. availableFestivalScenes, .. freeMapScenes,
        .. availableMapScenes, .. availableDiyHouseScenes,
        .. otherScenes, .. RemoteScenesInitializer.Instance?.OfflineScenes ?? [],
    ];

    /// <summary>
    /// Needed only for display images: players can see what these places are like before they can
    /// play them.
    /// </summary>
    private IEnumerable<RemoteSceneData> ComingNextScenes =>
        [.. comingNextCityScenes, .. comingNextFestivalScenes, .. comingNextMapScenes, .. comingNextDiyHouseScenes];

    /// <summary>Whether the place was downloaded, or opened at least once if it came with the game.</summary>
    public static bool HasDownloadedScene(string sceneName) => Settings.GetFlag(GetDownloadedKey(sceneName));

    /// <summary>Whether the place can be opened without asking the player for a download.</summary>
    public static bool IsOnDevice(RemoteSceneData scene) =>
        HasDownloadedScene(scene.sceneName) || (scene.CatalogPath == "" && RemoteScenesInitializer.Instance?.IsOfflineScene(scene) == true);

    /// <summary>Downloads pictures that show what a place is like.</summary>
    /// <param name="onEnded">Called with the key of the <see cref="ImageList"/>, even if the download has failed.</param>
    public static void DownloadDisplayImages(RemoteSceneData scene, Action<string>? onEnded = null)
    {
        // For a place named "Tree House" the address becomes "DisplayImages_TreeHouse" and the
        // catalogue "displayimages_treehouse". Only the catalogue is in lower case, so the two
        // can't be swapped.
        var name = scene.Name.Replace(" ", "", StringComparison.Ordinal);
        var address = DISPLAY_IMAGES_ADDRESS.Replace(NamePlaceholder, name, StringComparison.Ordinal);
        var catalogue = DISPLAY_IMAGES_CATALOG_REMOTE_KEY.Replace(NamePlaceholder, name.ToLowerInvariant(), StringComparison.Ordinal);
        // The same action serves success and error below, so the caller is told in both cases and
        // has to find out itself whether the pictures are there.
        var end = onEnded is null ? (Action?)null : () => onEnded(address);
        AddressableDownloader.DownloadAddressableAsset(
            address, end, $"{AddressablesRuntimeData.RemoteURL}/{catalogue}.json", showUI: false, onError: end);
    }

    /// <summary>
    /// May come before or after WaitForAvailableDownload starts, as that waits for the field. Once
    /// the places are sorted, another call changes no category.
    /// </summary>
    public void OnAvailableSceneDownloaded(AvailableRemoteScenesList available) => sceneAvailabilitylist = available;

    /// <summary>Sorts the places into categories as soon as it is known which are on offer.</summary>
    public IEnumerator<Wait> WaitForAvailableDownload(RemoteScenesInitializer initializer)
    {
        yield return Wait.Until(() => sceneAvailabilitylist is not null);
        var offer = sceneAvailabilitylist!;
        // One category is finished before the next begins. If two of them contain the same scene
        // name, the later one in GetCategories determines the entry in the map.
        foreach (var (addresses, scenes) in GetCategories(offer))
            yield return initializer.StartRoutine(InitializeRemoteSceneList(addresses ?? [], scenes));
        yield return initializer.StartRoutine(labels.InitializeNewScenesList(offer.newScenes ?? []));
        // Has to be last: it leads to Initialize, which goes through the lists only once. Places
        // added afterwards would not get their content loaded.
        initializer.OnInitialized();
    }

    /// <summary>Adds the content of all places on this device to the game, once both the list and the game are loaded.</summary>
    public void Initialize()
    {
        // A call that comes too early returns without setting hasInitialized, so a later call can
        // still do the work.
        if (!RemoteScenesInitializer.IsReadyToInitialize || hasInitialized
            || RemoteScenesInitializer.state != RemoteScenesInitializer.State.Initialized)
            return;
        hasInitialized = true;
        // Comes before the places are loaded, because their asset lists add interactions to this
        // object.
        objectInteractionData?.Initialize();
        foreach (var scene in PlayableScenes)
        {
            // A pack that was deleted from the disk is offered for download again. Some packs contain no place.
            if (!Scenes.Exists(scene.sceneName) && !scene.assetList.IsValid) Settings.Delete(GetDownloadedKey(scene.sceneName));
            // Depends on the check before it: if the flag was just deleted, LoadDependencies
            // returns without loading anything.
            LoadDependencies(scene);
        }
        // Except also drops repeated entries of the playable places, so one that is both on offer
        // and part of the game is requested once here. Places coming soon get no pictures.
        foreach (var scene in PlayableScenes.Except(otherScenes).Concat(ComingNextScenes)) DownloadDisplayImages(scene);
        foreach (var scene in scenesToDelete)
        {
            // Removes the files as well as the flag. With only the files gone, HasDownloadedScene
            // would still report the place as downloaded.
            AddressableDownloader.Network.ClearCache(scene.label);
            Settings.Delete(GetDownloadedKey(scene.sceneName));
        }
        labels.CreateLocalNewScenesList(sceneNameToRemoteDataMap.Values);
    }

    /// <summary>
    /// True for places in every listed category, so it doesn't say that a place can be played.
    /// False for all until the places are sorted.
    /// </summary>
    public bool IsRemoteScene(string sceneName) => sceneNameToRemoteDataMap.ContainsKey(sceneName);

    /// <summary>
    /// Houses count as map places in this and the next two checks, while festivals and cities are
    /// covered by the theme check. Null gives false.
    /// </summary>
    public bool IsAvailableMapScene(RemoteSceneData? scene) => Contains(scene, availableMapScenes, freeMapScenes, availableDiyHouseScenes);

    public bool IsComingSoonMapScene(RemoteSceneData? scene) => Contains(scene, comingSoonMapScenes, comingSoonDiyHouseScenes);

    public bool IsComingNextMapScene(RemoteSceneData? scene) => Contains(scene, comingNextMapScenes, comingNextDiyHouseScenes);

    public bool IsComingNextThemeScene(RemoteSceneData? scene) => Contains(scene, comingNextFestivalScenes, comingNextCityScenes);

    public bool IsNewOrUpdatedScene(RemoteSceneData scene) => labels.HasLabel(scene.sceneName);

    public NewSceneStates GetNewSceneState(RemoteSceneData scene) => labels.GetState(scene.sceneName);

    public bool HasShownHighlightForNewOrUpdatedScene(RemoteSceneData scene) => labels.IsNoticed(scene.sceneName);

    /// <summary>Remembers that the player's attention was drawn to a new or changed place.</summary>
    public void AddToHighlightShowScenesList(string sceneName) => labels.MarkAsNoticed(sceneName);

    /// <summary>Removes the label of a place. If the labels of this run aren't loaded yet, all saved labels are removed too.</summary>
    public void RemoveFromLocalNewScenesList(string sceneName) => labels.Remove(sceneName);

    /// <summary>Adds the content of a place to the game after its download, and remembers that the place is on this device.</summary>
    public void OnSceneDownloaded(string sceneName, Action? callback)
    {
        // Searches playable places only. For any other name the error is logged and the callback
        // isn't run.
        if (PlayableScenes.FirstOrDefault(known => known.sceneName == sceneName) is { } scene) OnSceneFound(scene, callback);
        else Log.Error($"{sceneName} - Not found in remote scenes");
    }

    /// <summary>Loads the content of a place on this device, so that the place can be opened.</summary>
    public void LoadScene(string sceneName, Action onLoaded, Action onFailed)
    {
        // The name has to be in the map, or the indexer throws a KeyNotFoundException.
        // IsRemoteScene tells beforehand whether it is.
        var scene = sceneNameToRemoteDataMap[sceneName];
        // LoadDependencies raises its callback whether or not it loaded anything, so the set
        // decides which action runs. A place without the downloaded flag never gets into the set
        // here and ends in onFailed.
        LoadDependencies(scene, () => (loadedSceneData.Contains(scene) ? onLoaded : onFailed).Raise());
    }

    private void OnSceneFound(RemoteSceneData scene, Action? callback)
    {
        // With the flag already set, only the callback runs and no content is added twice. Without
        // an Instance, the arguments of StartRoutine aren't evaluated either, so LoadParts doesn't
        // start and the callback isn't run.
        if (HasDownloadedScene(scene.sceneName)) callback.Raise();
        else RemoteScenesInitializer.Instance?.StartRoutine(OnLoaded(scene, LoadParts(scene), callback));
    }

    /// <summary>
    /// For the scene name "Market" the key is "Market:Downloaded". Reads, writes and deletions all
    /// use this method, so they can't drift apart.
    /// </summary>
    private static string GetDownloadedKey(string sceneName) =>
        SCENE_DOWNLOADED_STORAGE_KEY.Replace(NamePlaceholder, sceneName, StringComparison.Ordinal);

    /// <summary>
    /// Compares names instead of references, so another object for the same place matches too.
    /// </summary>
    private static bool Contains(RemoteSceneData? scene, params ReadOnlySpan<List<RemoteSceneData>> categories)
    {
        foreach (var category in categories)
            if (scene is not null && category.Exists(known => known.Name == scene.Name)) return true;
        return false;
    }

    /// <summary>
    /// Links each address list of the offer to the list it fills. A new category needs a pair here,
    /// and also a place in PlayableScenes if its content is to be loaded. Address lists may be
    /// null, which the caller treats as empty.
    /// </summary>
    private IEnumerable<(List<string>? Addresses, List<RemoteSceneData> Scenes)> GetCategories(AvailableRemoteScenesList offer) =>
    [
        (offer.freeCityScenes, freeCityScenes), (offer.availableCityScenes, availableCityScenes),
        (offer.comingSoonCityScenes, comingSoonCityScenes), (offer.comingNextCityScenes, comingNextCityScenes),
        (offer.freeFestivalScenes, freeFestivalScenes), (offer.availableFestivalScenes, availableFestivalScenes),
        (offer.comingSoonFestivalScenes, comingSoonFestivalScenes), (offer.comingNextFestivalScenes, comingNextFestivalScenes),
        (offer.freeMapScenes, freeMapScenes), (offer.availableMapScenes, availableMapScenes),
        (offer.comingSoonMapScenes, comingSoonMapScenes), (offer.comingNextMapScenes, comingNextMapScenes),
        (offer.availableDiyHouseScenes, availableDiyHouseScenes), (offer.comingSoonDiyHouseScenes, comingSoonDiyHouseScenes),
        (offer.comingNextDiyHouseScenes, comingNextDiyHouseScenes),
        (offer.otherScenes, otherScenes), (offer.scenesToDelete, scenesToDelete),
    ];

    /// <summary>Adds places to a category. Those that can't be loaded are left out.</summary>
    private static IEnumerator<Wait> InitializeRemoteSceneList(List<string> addresses, List<RemoteSceneData> scenes)
    {
        // ConvertAll requests all places before the first wait, so they can load side by side.
        // They are still added in the order of the addresses, whichever finishes first.
        foreach (var load in addresses.ConvertAll(Assets.Load<RemoteSceneData>))
        {
            yield return load;
            if (load.Result is not { } scene) continue;
            // Assigning replaces an earlier place with the same scene name, where Add would throw
            // and end the routine.
            sceneNameToRemoteDataMap[scene.sceneName] = scene;
            scenes.Add(scene);
        }
    }

    private void LoadDependencies(RemoteSceneData scene, Action? callback = null)
    {
        // Nothing to do is not an error: the callback is raised at once, so callers can rely on it
        // in this case as well.
        if (loadedSceneData.Contains(scene) || !HasDownloadedScene(scene.sceneName))
        {
            callback.Raise();
            return;
        }
        // A place with its own catalogue needs that loaded before its assets are requested. One
        // without is handled immediately, before this method returns.
        if (scene.CatalogPath == "") Load();
        else AddressableDownloader.Network.LoadCatalogue(scene.CatalogPath).Completed += _ => Load();

        void Load()
        {
            LoadParts(scene);
            RemoveFromLocalNewScenesList(scene.sceneName);
            // Has to come before the callback, because the callback of LoadScene looks the place
            // up in this set.
            loadedSceneData.Add(scene);
            callback.Raise();
        }
    }

    /// <summary>Starts to add a place's content to the game, and returns what is still loading. Parts that fail are left out.</summary>
    private List<Load> LoadParts(RemoteSceneData scene)
    {
        var parts = new List<Load>();
        // Only the reference is handed over, so ready-made items are not among the parts that the
        // caller waits for.
        sceneToPremadeObjectsList?.AddNewScene(scene.sceneName, scene.premadeObejctsRef, isDownloaded: true);
        foreach (var skins in scene.subSkinsDBs)
        {
            // Skins are registered by key under the place's name. The check for validity comes
            // first because an invalid reference may have no key.
            foreach (var skin in skins.SkinRefs)
                if (skin.IsValid) PackRegistry.Register(skin.Key!, scene.Name);
            skins.Initialize(scene.sceneName);
        }
        // The three parts are requested in this order but may arrive in any other, so their
        // handlers must not depend on each other.
        Load(scene.assetList, assets => OnAssetListLoaded(assets, scene));
        Load(scene.recipes, OnRecipesAssetLoaded);
        Load(scene.characterList, characters => OnCharacterListLoaded(characters, scene));
        return parts;

        void Load<T>(AssetReference<T> reference, Action<T> onPartLoaded) where T : class
        {
            // Places needn't have every part. One that isn't set adds nothing to the list, so
            // nobody waits for it.
            if (!reference.IsValid) return;
            var load = reference.Load();
            // A part that fails arrives as null and is skipped, but its load stays in the list
            // like the others.
            load.Then(part =>
            {
                if (part is not null) onPartLoaded(part);
            });
            parts.Add(load);
        }
    }

    private void OnAssetListLoaded(AssetList assets, RemoteSceneData pack)
    {
        // Tolerates a list without an array and entries without a name, which can't be registered.
        foreach (var asset in assets.dataArray ?? [])
            if (asset.name is { Length: > 0 } name) PackRegistry.Register(name, pack.Name);
        recipeBook?.AddAssets(assets);
        objectInteractionData?.AddInteractionFor(assets);
    }

    private void OnRecipesAssetLoaded(RecipesAsset recipes) => recipeBook?.AddRecipesAsset(recipes);

    private void OnCharacterListLoaded(CharacterDataList characters, RemoteSceneData pack)
    {
        foreach (var character in characters.Characters)
        {
            // Renaming comes first, so that the registry receives the final name. Otherwise the
            // pack would be registered under a name that another character already has.
            CreateCharacterFromBase.RenameIfTaken(character);
            PackRegistry.Register(character.GetName(), pack.Name);
            characterDataList?.AddDownloadedCharacter(character);
        }
        // Raised once for the whole list and after the loop, so handlers find all its characters
        // already added.
        OnCharactersAddedEvent.Raise(characters);
    }

    /// <summary>Waits until all content of a downloaded place is loaded, and only then lets the caller open the place.</summary>
    private IEnumerator<Wait> OnLoaded(RemoteSceneData scene, List<Load> parts, Action? onLoadedCallback)
    {
        // Waiting one after another costs no extra time, as all parts were started in LoadParts.
        // The wait lasts as long as the slowest one.
        foreach (var part in parts) yield return part;
        onLoadedCallback.Raise();
        Settings.SetFlag(GetDownloadedKey(scene.sceneName), true);
        RemoveFromLocalNewScenesList(scene.sceneName);
    }
}

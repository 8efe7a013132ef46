using Engine.Objects;
using Engine.Storage;
using Game.App.Storing;
using Game.Kitchen.Recipes;
using Game.WorldModel.Formats;
using MessagePack;

namespace Game.Kitchen.Collections;

/// <summary>
/// Lists everything that can be unlocked, counts the stars, and saves what the player has unlocked and which rewards were given.
/// </summary>
public sealed class UnlockedCollectionsItemList : Asset
{
    public const string SAVE_FILE_NAME = "unlocked_collections";

    /// <summary>The wardrobe's file of clothes that were unlocked by stars.</summary>
    public const string SPECIAL_OUTFITS_SAVE_FILE_NAME = "special_outfits.json";

    [Setup] private CollectionData[] collectionsData = [];
    [Setup] private List<CollectionItemAsset> collectionsItemList = [];
    [Setup] private string defaultListName = "Miscellaneous";
    [Setup] private List<string> collectionListOrder = [];

    private UnlockedCollectionItemsSaveData? saved;
    private State state;
    private RecipeBook? recipeBook;

    public enum State { Uninitialized, Initializing, Initialized }

    /// <summary>Raised when the list of all items is complete.</summary>
    public event Action? onInitializedEvent;

    /// <summary>Raised when a pack has added items.</summary>
    public event Action? onItemsAddedEvent;

    /// <summary>Raised when an item was unlocked and saved.</summary>
    public event Action? onItemUnlockedEvent;

    /// <summary>Called when all items were locked again. The game itself never does that.</summary>
    public Action? onCollectionsResetEvent { get; set; }

    public bool HasInitialized => state == State.Initialized;

    /// <summary>All items, in the order of the collection book.</summary>
    public IReadOnlyList<CollectionItemData> collectionDataList { get; private set; } = [];

    /// <summary>The stars of all unlocked items.</summary>
    public int TotalStars { get; private set; }

    /// <summary>The collection for items that don't specify one.</summary>
    public string DefaultListName => defaultListName;

    /// <summary>The names of all rewards that were given so far.</summary>
    public IReadOnlySet<string> RewardsToSpawn => Saved.rewardsReceived ?? [];

    private static UnlockedCollectionItemsSaveData EmptySaveData => new() { unlockedCollectionItems = [], rewardsReceived = [] };

    // Read on first use, so that a save file is never overwritten before it was read.
    private UnlockedCollectionItemsSaveData Saved => saved ??= Deserialize();

    /// <summary>Lists all items as soon as the recipes are loaded. Only the first call has an effect.</summary>
    public void Initialize(RecipeBook recipes)
    {
        if (state != State.Uninitialized) return;
        state = State.Initializing;
        recipeBook = recipes;
        if (recipes.HasInitialized)
        {
            OnRecipeBookInitialized();
            return;
        }
        recipes.onInitialized += OnRecipeBookInitialized;
        recipes.InitializeRecipes();
    }

    /// <summary>Saves that an item was unlocked. Returns false if it was unlocked before.</summary>
    public bool Unlock(string itemID, int numStars)
    {
        if (!(Saved.unlockedCollectionItems ??= []).Add(itemID)) return false;
        TotalStars += numStars;
        Serialize();
        onItemUnlockedEvent.Raise();
        return true;
    }

    /// <summary>Whether the book shows this collection.</summary>
    public bool HasPage(string collection) => collectionListOrder.Contains(collection);

    public bool IsUnlocked(string itemID) => Saved.unlockedCollectionItems?.Contains(itemID) == true;

    /// <summary>Saves that the player was given a reward.</summary>
    public void OnSpawningReward(string rewardName)
    {
        (Saved.rewardsReceived ??= []).Add(rewardName);
        Serialize();
    }

    public bool HasReceivedReward(string rewardName) => Saved.rewardsReceived?.Contains(rewardName) == true;

    /// <summary>Saves the file again. Unlocked items stay unlocked.</summary>
    public void ResetData() => Serialize();

    /// <summary>Handles a reset of the rooms, which keeps unlocked items and rewards.</summary>
    public void ResetSpawnedObjectData() => ResetData();

    private void OnRecipeBookInitialized()
    {
        recipeBook!.onInitialized -= OnRecipeBookInitialized;
        recipeBook.onRecipesAddedEvent += OnRecipesAdded;
        ListAllItems();
        state = State.Initialized;
        onInitializedEvent.Raise();
    }

    private void OnRecipesAdded()
    {
        ListAllItems();
        onItemsAddedEvent.Raise();
    }

    private void ListAllItems()
    {
        TotalStars = 0;
        var all = new List<CollectionItemData>();
        AddDishes(all);
        foreach (var collection in collectionsData)
        {
            collection.OnValidate();
            foreach (var item in collection.CollectionItems)
                if (!string.IsNullOrWhiteSpace(item.itemName)) Add(item, all);
        }
        foreach (var single in collectionsItemList)
            if (!string.IsNullOrWhiteSpace(single.data.collectionName) && !string.IsNullOrWhiteSpace(single.data.itemName))
                Add(single.data, all);
        SortCollections(all);
    }

    /// <summary>Adds all dishes. If there are several recipes for one, its stars count once.</summary>
    private void AddDishes(List<CollectionItemData> all)
    {
        var counted = new HashSet<string>();
        foreach (var recipe in recipeBook!.recipeTable)
        {
            if (string.IsNullOrWhiteSpace(recipe.productID) || string.IsNullOrWhiteSpace(recipe.recipeName)
                || counted.Contains(recipe.productID))
                continue;
            if (IsUnlocked(recipe.productID)) counted.Add(recipe.productID);
            Add(new CollectionItemData(recipe.productID, recipe.recipeName, recipe.categoryName, recipe.numStars), all);
        }
    }

    private void Add(CollectionItemData item, List<CollectionItemData> all)
    {
        // Before GetID, since the id may contain the collection's name.
        if (string.IsNullOrWhiteSpace(item.collectionName)) item.collectionName = defaultListName;
        if (IsUnlocked(item.GetID())) TotalStars += item.numStars;
        all.Add(item);
    }

    /// <summary>Sorts the items by collections. Those in unlisted collections are left out, though their stars count.</summary>
    private void SortCollections(List<CollectionItemData> all)
    {
        var pages = all.ToLookup(static item => item.collectionName);
        collectionDataList = [.. collectionListOrder.SelectMany(name => pages[name])];
    }

    private void Serialize() => SerDes.Serialize(SAVE_FILE_NAME, SaveFormat.ToBytes(Saved), SerDes.EncodingType.Binary);

    /// <summary>Reads the save file. An invalid one is moved aside, so that it isn't overwritten.</summary>
    private static UnlockedCollectionItemsSaveData Deserialize()
    {
        try
        {
            var bytes = SerDes.Deserialize<byte[]>(SAVE_FILE_NAME, SerDes.EncodingType.Binary) ?? throw new IOException("it can't be read");
            return SaveFormat.FromBytes<UnlockedCollectionItemsSaveData>(bytes) ?? EmptySaveData;
        }
        catch (Exception failure) when (failure is IOException or MessagePackSerializationException)
        {
            return DataFile.RecoverFromBackup(SerDes.EnsureCorrectPath(SAVE_FILE_NAME), failure.Message) ? Deserialize() : EmptySaveData;
        }
    }
}

using Engine.Objects;
using Engine.Storage;
using Game.App.Storing;
using Game.Kitchen.Recipes;
using Game.WorldModel.Formats;
using MessagePack;

namespace Game.Kitchen.Collections;

/// <summary>Knows everything that can be found, what the player has found of it, how many stars that makes, and which rewards were given for it.</summary>
public sealed class UnlockedCollectionsItemList : Asset
{
    public const string SAVE_FILE_NAME = "unlocked_collections";

    /// <summary>Clothes that came with stars. The wardrobe's file.</summary>
    public const string SPECIAL_OUTFITS_SAVE_FILE_NAME = "special_outfits.json";

    [Setup] private CollectionData[] collectionsData = [];
    [Setup] private List<CollectionItemAsset> collectionsItemList = [];
    [Setup] private string defaultListName = "Miscellaneous";
    [Setup] private List<string> collectionListOrder = [];

    private UnlockedCollectionItemsSaveData? saved;
    private State state;
    private RecipeBook? recipeBook;

    public enum State { Uninitialized, Initializing, Initialized }

    /// <summary>The list of all things is complete.</summary>
    public event Action? onInitializedEvent;

    /// <summary>A pack has brought more that can be found.</summary>
    public event Action? onItemsAddedEvent;

    /// <summary>Something was found, and that is written down.</summary>
    public event Action? onItemUnlockedEvent;

    /// <summary>Whom to tell when everything found was taken away. The game itself never does that.</summary>
    public Action? onCollectionsResetEvent { get; set; }

    public bool HasInitialized => state == State.Initialized;

    /// <summary>Everything that can be found, in the book's order.</summary>
    public IReadOnlyList<CollectionItemData> collectionDataList { get; private set; } = [];

    /// <summary>The stars of all that was found.</summary>
    public int TotalStars { get; private set; }

    /// <summary>The page for things that name none.</summary>
    public string DefaultListName => defaultListName;

    /// <summary>The names of all rewards given so far.</summary>
    public IReadOnlySet<string> RewardsToSpawn => Saved.rewardsReceived ?? [];

    private static UnlockedCollectionItemsSaveData NothingYet => new() { unlockedCollectionItems = [], rewardsReceived = [] };

    // Read when first asked for: nothing may be written over a file that nobody has read.
    private UnlockedCollectionItemsSaveData Saved => saved ??= Deserialize();

    /// <summary>Gets ready once; dishes are known when the recipes are.</summary>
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

    /// <summary>Writes down that something was found; false if it had been before.</summary>
    public bool Unlock(string itemID, int numStars)
    {
        if (!(Saved.unlockedCollectionItems ??= []).Add(itemID)) return false;
        TotalStars += numStars;
        Serialize();
        onItemUnlockedEvent.Raise();
        return true;
    }

    public bool IsUnlocked(string itemID) => Saved.unlockedCollectionItems?.Contains(itemID) == true;

    /// <summary>Writes down that the player has been given a reward.</summary>
    public void OnSpawningReward(string rewardName)
    {
        (Saved.rewardsReceived ??= []).Add(rewardName);
        Serialize();
    }

    public bool HasReceivedReward(string rewardName) => Saved.rewardsReceived?.Contains(rewardName) == true;

    /// <summary>Writes the file anew. What was found stays found.</summary>
    public void ResetData() => Serialize();

    /// <summary>The rooms begin anew; what the player found and was given is kept.</summary>
    public void ResetSpawnedObjectData() => ResetData();

    private void OnRecipeBookInitialized()
    {
        recipeBook!.onInitialized -= OnRecipeBookInitialized;
        recipeBook.onRecipesAddedEvent += OnRecipesAdded;
        ListAll();
        state = State.Initialized;
        onInitializedEvent.Raise();
    }

    private void OnRecipesAdded()
    {
        ListAll();
        onItemsAddedEvent.Raise();
    }

    private void ListAll()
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
            if (!string.IsNullOrWhiteSpace(single.data.collectionName) && !string.IsNullOrWhiteSpace(single.data.itemName)) Add(single.data, all);
        SortCollections(all);
    }

    /// <summary>Several recipes may lead to one dish, whose stars count once.</summary>
    private void AddDishes(List<CollectionItemData> all)
    {
        var counted = new HashSet<string>();
        foreach (var recipe in recipeBook!.recipeTable)
        {
            if (string.IsNullOrWhiteSpace(recipe.productID) || string.IsNullOrWhiteSpace(recipe.recipeName) || counted.Contains(recipe.productID)) continue;
            if (IsUnlocked(recipe.productID)) counted.Add(recipe.productID);
            Add(new CollectionItemData(recipe.productID, recipe.recipeName, recipe.categoryName, recipe.numStars), all);
        }
    }

    private void Add(CollectionItemData item, List<CollectionItemData> all)
    {
        // Now, since the name may be a part of what the file calls it.
        if (string.IsNullOrWhiteSpace(item.collectionName)) item.collectionName = defaultListName;
        if (IsUnlocked(item.GetID())) TotalStars += item.numStars;
        all.Add(item);
    }

    /// <summary>Puts the pages in their order. What stands on none of them is left out, though its stars count.</summary>
    private void SortCollections(List<CollectionItemData> all)
    {
        var pages = all.ToLookup(static item => item.collectionName);
        collectionDataList = [.. collectionListOrder.SelectMany(name => pages[name])];
    }

    private void Serialize() => SerDes.Serialize(SAVE_FILE_NAME, SaveFormat.ToBytes(Saved), SerDes.EncodingType.Binary);

    /// <summary>What the file says. One that makes no sense is moved out of the way before anything is written over it.</summary>
    private static UnlockedCollectionItemsSaveData Deserialize()
    {
        try
        {
            var bytes = SerDes.Deserialize<byte[]>(SAVE_FILE_NAME, SerDes.EncodingType.Binary) ?? throw new IOException("it can't be read");
            return SaveFormat.FromBytes<UnlockedCollectionItemsSaveData>(bytes) ?? NothingYet;
        }
        catch (Exception failure) when (failure is IOException or MessagePackSerializationException)
        {
            return DataFile.MoveAside(SerDes.EnsureCorrectPath(SAVE_FILE_NAME), failure.Message) ? Deserialize() : NothingYet;
        }
    }
}

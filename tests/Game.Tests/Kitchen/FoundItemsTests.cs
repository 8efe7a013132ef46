/*
 * Checks how the list of found items loads, changes and rewrites its save file, against exact
 * bytes. A small game holds the collections from the JSON below; a test may write a file first,
 * then calls Open, which initializes the list and waits for it. Later steps compare the list in
 * memory with the file on disk. xUnit creates a new instance for each test, so the game field
 * isn't shared between them.
 */
using Engine.Content;
using Engine.Storage;
using Game.Kitchen.Collections;
using Game.Kitchen.Recipes;
using Game.Tests.App;
using static Game.Tests.Formats.Notation;

namespace Game.Tests.Kitchen;

public sealed class FoundItemsTests : IDisposable
{
    /// <summary>
    /// Stones is missing from collectionListOrder, so Pebble has stars but no place in the book's
    /// order. The blank item name and the asset without one must not appear as items.
    /// </summary>
    private const string Collected = """
        {
          "RecipeBook": { "Recipes": {} },
          "CollectionData": {
            "Birds": {
              "collectionName": "Birds",
              "collectionItems": [
                { "itemName": "Robin", "numStars": 2 }, { "itemName": "Owl", "itemID": "owl", "numStars": 3 }, { "itemName": " " }
              ]
            },
            "Stones": { "collectionName": "Stones", "collectionItems": [{ "itemName": "Pebble", "numStars": 10 }] }
          },
          "CollectionItemAsset": {
            "First": { "data": { "itemName": "Hello", "collectionName": "Tutorials", "numStars": 4 } },
            "Nameless": { "data": { "collectionName": "Tutorials" } }
          },
          "UnlockedCollectionsItemList": {
            "Collections": {
              "collectionsData": ["Birds", "Stones"], "collectionsItemList": ["First", "Nameless"],
              "collectionListOrder": ["Tutorials", "Birds"]
            }
          }
        }
        """;

    private readonly SmallGame game = new("""{ "extends": "stage" }""", assets: Collected);

    private static string SaveFile => DataFolder.Resolve("unlocked_collections");

    public void Dispose() => game.Dispose();

    [Fact]
    public void Items_are_in_the_books_order_and_stars_count_even_for_items_without_a_page()
    {
        // A newer version of the game wrote a third value.
        File.WriteAllBytes(SaveFile, Bytes("93 93 AB'Birds.Robin' A3'owl' AD'Stones.Pebble' C0 92 01 02"));
        // Robin has no itemID and is stored as Birds.Robin, while Owl is stored under its own ID.
        var store = Open();
        Assert.Equal(["Hello", "Robin", "Owl"], store.collectionDataList.Select(item => item.itemName));
        // Robin 2 + Owl 3 + Pebble 10 = 15; Hello's 4 stars don't count because it isn't in the
        // file.
        Assert.Equal(15, store.TotalStars);
        Assert.Empty(store.RewardsToSpawn);
        store.ResetData();
        // The reset keeps the three found items and writes two values again, without the third.
        Assert.Equal(Bytes("92 93 AB'Birds.Robin' A3'owl' AD'Stones.Pebble' C0"), File.ReadAllBytes(SaveFile));
    }

    [Fact]
    public void A_found_item_is_saved_immediately_and_only_once()
    {
        var store = Open();
        var notifications = 0;
        store.onItemUnlockedEvent += () => notifications++;
        Assert.True(store.Unlock("pie", 2));
        Assert.Equal(Bytes("92 91 A3'pie' 90"), File.ReadAllBytes(SaveFile));
        Assert.False(store.Unlock("pie", 2));
        store.OnSpawningReward("Kite");
        // The second Unlock and the reward add neither stars nor a notification.
        Assert.Equal((2, 1), (store.TotalStars, notifications));

        game.Restart();
        store = Open();
        Assert.True(store.IsUnlocked("pie") && store.HasReceivedReward("Kite"));
    }

    [Fact]
    public void A_damaged_collection_file_is_kept_as_a_copy_and_new_items_can_be_saved()
    {
        // The inner list announces five entries but holds one, so reading it must fail.
        File.WriteAllBytes(SaveFile, Bytes("92 95 A3'pie'"));
        var store = Open();
        Assert.True(store.Unlock("owl", 3));
        Assert.Equal(Bytes("92 95 A3'pie'"), File.ReadAllBytes($"{SaveFile}.damaged"));
        Assert.Equal(Bytes("92 91 A3'owl' 90"), File.ReadAllBytes(SaveFile));
    }

    private UnlockedCollectionsItemList Open()
    {
        var store = Assets.Get<UnlockedCollectionsItemList>("Collections");
        store.Initialize(Assets.Get<RecipeBook>("Recipes"));
        // A repeated call must change nothing, neither stars nor items.
        store.Initialize(Assets.Get<RecipeBook>("Recipes")); // both the menu and the place call it
        game.RunFrames(3);
        Assert.True(store.HasInitialized);
        return store;
    }
}

/*
 * Checks that the list of toys includes items that its file leaves out, and that an update from
 * JSON replaces the items and fills in the characters.
 */
using Engine.Content;
using Game.Kitchen.Recipes;
using Game.Tests.Behaviours;

namespace Game.Tests.Kitchen;

public sealed class AssetListTests : IDisposable
{
    private readonly Playroom room = new();
    /// <summary>
    /// Fields are initialized in the order written, so the room exists before the list is
    /// requested.
    /// </summary>
    private readonly AssetList list = Assets.Get<AssetList>("Toys");

    public void Dispose() => room.Dispose();

    [Fact]
    public void The_asset_list_contains_all_items_even_those_missing_from_its_file()
    {
        var apple = Assert.Single(list.dataArray!, row => row.name == "Apple");
        Assert.Equal(("LoveApple", "Fruit", "Stand"), (apple.vessaInteractions, apple.ingredientType, Assert.Single(apple.snapChannels)));
        Assert.Single(list.dataArray!, row => row.name == "Cup");
    }

    [Fact]
    public void Updating_the_asset_list_replaces_items_and_adds_characters()
    {
        list.UpdateAssetList("""
            { "dataArray": [{ "name": "Bell", "boyInteractions": "Ring" }],
              "charactersArray": [{ "name": "Dad" }, { "name": "Mom", "section": "Family" }] }
            """);

        // Assert.Single also proves that the earlier rows, such as Apple, are gone.
        Assert.Equal(("Bell", "Ring"), (Assert.Single(list.dataArray!).name, list.dataArray![0].boyInteractions));
        // Dad has no section, so only the space follows his name.
        Assert.Equal(["Dad ", "Mom Family"], list.charactersArray!.Select(row => $"{row.name} {row.section}"));
    }
}

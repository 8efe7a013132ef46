using Engine.Content;
using Game.Kitchen.Recipes;
using Game.Tests.Behaviours;

namespace Game.Tests.Kitchen;

public sealed class AssetListTests : IDisposable
{
    private readonly Playroom room = new();
    private readonly AssetList list = Assets.Get<AssetList>("Toys");

    public void Dispose() => room.Dispose();

    [Fact]
    public void It_knows_every_thing_though_its_file_names_only_what_people_do()
    {
        var apple = Assert.Single(list.dataArray!, row => row.name == "Apple");
        Assert.Equal(("LoveApple", "Fruit", "Stand"), (apple.vessaInteractions, apple.ingredientType, Assert.Single(apple.snapChannels)));
        Assert.Single(list.dataArray!, row => row.name == "Cup");
    }

    [Fact]
    public void A_text_replaces_the_things_and_adds_people()
    {
        list.UpdateAssetList("""{ "dataArray": [{ "name": "Bell", "boyInteractions": "Ring" }], "charactersArray": [{ "name": "Dad" }, { "name": "Mom", "section": "Family" }] }""");

        Assert.Equal(("Bell", "Ring"), (Assert.Single(list.dataArray!).name, list.dataArray![0].boyInteractions));
        Assert.Equal(["Dad ", "Mom Family"], list.charactersArray!.Select(row => $"{row.name} {row.section}"));
    }
}

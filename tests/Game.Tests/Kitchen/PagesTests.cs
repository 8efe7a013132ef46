using System.Text.RegularExpressions;
using Engine.Content;
using Engine.Objects;
using Engine.Platform;
using Game.Kitchen.Collections;
using Game.Kitchen.FullScreen;
using Game.Kitchen.Recipes;
using Game.Tests.Behaviours;

namespace Game.Tests.Kitchen;

/// <summary>The book as it comes, and one without pages.</summary>
public sealed class PagesTests
{
    /// <summary>Recipes for one dish may differ in stars or page, and birds may be missing on theirs; then it would never be full.</summary>
    [Fact]
    public void Every_page_can_be_filled()
    {
        using var game = new HeadlessGame(new DollsHouse(), new GameOptions { Scene = "Serialized_Home", ContentFolders = [Playroom.GameContent] });
        game.Play("scene Serialized_Home");
        var pages = Scenes.All<CollectionList>(inactiveToo: true).Select(static page => page.CollectionName).Order().ToList();
        var completed = new List<string>();
        CollectionList.OnCollectionCompleted += completed.Add;
        var (dishes, birds) = (Assets.Get<RecipeBook>("Recipes").recipeTable.Where(static recipe => recipe.productID != ""), Assets.Get<TelescopeBirdSpawnDataList>("Birds"));

        foreach (var dish in dishes.Reverse()) CollectionsListOverlay.Unlock(new CollectionItemData(dish.productID, dish.recipeName, dish.categoryName, dish.numStars), null, quietUnlock: false);
        foreach (var bird in birds.data) CollectionsListOverlay.Unlock(birds.GetCollectionItemData(bird.birdPrefab!.Name)!, null, quietUnlock: false);
        foreach (var lesson in TaughtSomewhere()) Assets.Get<CollectionItemAsset>(lesson).Unlock();

        Assert.Equal(pages, completed.Order());
        Assert.All(pages, static page => Assert.True(Assets.Exists<CollectionLook>(page), $"{page} has no pictures"));
        Assert.All(dishes, static dish => Assert.True(Assets.Exists<SceneObject>(dish.productID), $"{dish.productID} can't be shown"));
    }

    /// <summary>What the lessons of all places bring.</summary>
    private static IEnumerable<string> TaughtSomewhere() =>
        Directory.EnumerateFiles(Path.Combine(Playroom.GameContent, "scenes")).SelectMany(static scene => Regex.Matches(File.ReadAllText(scene), "\"itemToUnlock\": \"(\\w+)\"")).Select(static lesson => lesson.Groups[1].Value);

    [Fact]
    public void Nobody_stumbles_over_an_empty_book()
    {
        using var game = new HeadlessGame(new DollsHouse(), new GameOptions { Scene = "Serialized_Home", ContentFolders = [Playroom.Folder("no-pages"), Playroom.GameContent] });
        game.Play("scene Serialized_Home, tap Interface/Book, wait 0.5, expect visible Heading, tap Close");
        Assert.Empty(game.Complaints);
    }
}

using Engine.Content;
using Engine.Objects;
using Engine.Platform;
using Game.Kitchen.Collections;
using Game.Kitchen.FullScreen;
using Game.Kitchen.Recipes;
using Game.Tests.Behaviours;

namespace Game.Tests.Kitchen;

/// <summary>The pages of the real book.</summary>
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

        Assert.Equal(pages, completed.Order());
        Assert.All(pages, static page => Assert.True(Assets.Exists<CollectionLook>(page), $"{page} has no pictures"));
        Assert.All(dishes, static dish => Assert.True(Assets.Exists<SceneObject>(dish.productID), $"{dish.productID} can't be shown"));
    }
}

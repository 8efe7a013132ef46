/*
 * Plays the real scenes without a screen and checks the pages of the book: that they can be
 * completed, which of them are shown, which one is open, and that a book with none still works.
 * Each test creates its own game, starts a scene and then acts through CollectionsListOverlay or a
 * script of taps. The results are read from the CollectionList objects in the scene, where
 * inactiveToo decides whether hidden pages count.
 */
using System.Text.RegularExpressions;
using Engine.Content;
using Engine.Objects;
using Engine.Platform;
using Game.App.Storing;
using Game.Guided;
using Game.Kitchen.Collections;
using Game.Kitchen.FullScreen;
using Game.Kitchen.Recipes;
using Game.Tests.Behaviours;

namespace Game.Tests.Kitchen;

/// <summary>Tests the game's own pages of the book, and a book without pages.</summary>
public sealed class PagesTests
{
    /// <summary>A page could never be filled if recipes for one dish differed in stars or page, or if a bird were missing.</summary>
    [Fact]
    public void Every_page_of_the_book_can_be_completed()
    {
        using var game = new HeadlessGame(
            new DollsHouse(), new GameOptions { Scene = "Serialized_Home", ContentFolders = [Playroom.GameContent] });
        game.Play("scene Serialized_Home");
        var pages = Scenes.All<CollectionList>(inactiveToo: true).Select(static page => page.CollectionName).Order().ToList();
        var completed = new List<string>();
        CollectionList.OnCollectionCompleted += completed.Add;
        // Recipes with an empty productID make no dish for the book and are left out.
        var dishes = Assets.Get<RecipeBook>("Recipes").recipeTable.Where(static recipe => recipe.productID != "");
        var birds = Assets.Get<TelescopeBirdSpawnDataList>("Birds");

        // Several recipes can make the same dish. In reverse order the last of them is the first
        // to unlock it, so its stars and page are the ones that reach the book.
        foreach (var dish in dishes.Reverse())
        {
            CollectionsListOverlay.Unlock(
                new CollectionItemData(dish.productID, dish.recipeName, dish.categoryName, dish.numStars), null, isQuiet: false);
        }
        foreach (var bird in birds.data)
            CollectionsListOverlay.Unlock(birds.GetCollectionItemData(bird.birdPrefab!.Name)!, null, isQuiet: false);
        // The names come from the text of the scene files, so tutorials of places that aren't
        // loaded count too. The pattern needs exactly one space after the colon; a scene file
        // written in another layout would yield no items.
        foreach (var tutorial in FindTutorialItems()) Assets.Get<CollectionItemAsset>(tutorial).Unlock();

        // Both lists are sorted and compared with duplicates, so a page must be reported exactly
        // once, whatever the order of completion.
        Assert.Equal(pages, completed.Order());
        Assert.All(pages, static page => Assert.True(Assets.Exists<CollectionLook>(page), $"{page} has no pictures"));
        Assert.All(dishes, static dish => Assert.True(Assets.Exists<SceneObject>(dish.productID), $"{dish.productID} can't be shown"));
        // "Tutorial" is a word for developers, not for players.
        Assert.DoesNotContain(Scenes.All<CollectionList>(inactiveToo: true), static page => page.Title.Contains("Tutorial"));
    }

    /// <summary>Returns what the tutorials of all places add to the book.</summary>
    private static IEnumerable<string> FindTutorialItems() =>
        Directory.EnumerateFiles(Path.Combine(Playroom.GameContent, "scenes"))
            .SelectMany(static scene => Regex.Matches(File.ReadAllText(scene), "\"itemToUnlock\": \"(\\w+)\""))
            .Select(static tutorial => tutorial.Groups[1].Value);

    /// <summary>In places with tutorials, the book shows only these until the player knows the place.</summary>
    [Theory]
    [InlineData("Serialized_DIY_Picnic_Scene", false, false, true)]
    [InlineData("Serialized_DIY_Picnic_Scene", true, false, false)]
    [InlineData("Serialized_DIY_Picnic_Scene", true, true, true)]
    [InlineData("Serialized_Home", false, false, false)]
    public void Only_places_with_tutorials_can_limit_the_book_to_its_tutorial_pages(
        string scene, bool hasFinishedPicnic, bool hasFinishedWallpaper, bool isOnlyTutorials)
    {
        using var game = new HeadlessGame(new DollsHouse(), new GameOptions { Scene = scene, ContentFolders = [Playroom.GameContent] });
        // Progress has to be saved before the scene starts. In the picnic place, the picnic
        // tutorial alone ends the limit, while both together are expected to bring it back, as the
        // third row of data says.
        if (hasFinishedPicnic) TutorialSerializer.SaveTutorialCompleted(TutorialManager.Tutorials.PicnicScene);
        if (hasFinishedWallpaper) TutorialSerializer.SaveTutorialCompleted(TutorialManager.Tutorials.Wallpaper);
        game.Play($"scene {scene}");
        var book = CollectionsListOverlay.Instance!;
        // The book is shown only after it has initialized; until then its pages may not be
        // decided.
        game.RunUntil(() => book.HasInitialized);
        book.Show();
        // Without inactiveToo only the active pages are looked at, which are those the player can
        // choose.
        Assert.Equal(
            isOnlyTutorials,
            Scenes.All<CollectionList>().TrueForAll(static tab => tab.CollectionName.EndsWith("Tutorials", StringComparison.Ordinal)));
        book.Dismiss();
        // The closed book's pages are found only with inactiveToo. Active is the tab's own
        // setting, so Cakes must be switched on again even where the limit had hidden it.
        Assert.Contains(Scenes.All<CollectionList>(inactiveToo: true), static tab => tab.CollectionName == "Cakes" && tab.Object.Active);
    }

    [Fact]
    public void After_a_new_dish_at_the_party_the_book_opens_on_the_page_of_the_dish()
    {
        using var game = new HeadlessGame(
            new DollsHouse(), new GameOptions { Scene = "Serialized_DIY_Birthday_Scene", ContentFolders = [Playroom.GameContent] });
        game.Play("scene Serialized_DIY_Birthday_Scene");
        var book = CollectionsListOverlay.Instance!;
        game.RunUntil(() => book.HasInitialized);
        CollectionsListOverlay.Unlock(new CollectionItemData("IceCream", "Ice cream", "Sweets", 2), position: null, isQuiet: false);
        book.Show();
        // Single also fails if no tab or more than one is switched on.
        Assert.Equal("Sweets", Scenes.All<CollectionList>().Single(static tab => tab.Toggle.IsOn).CollectionName);
        Assert.False(book.HasNewItems);
    }

    [Fact]
    public void A_book_without_pages_can_be_opened_and_closed()
    {
        // The folder without pages is listed ahead of the game's content, which still supplies the
        // scene.
        using var game = new HeadlessGame(
            new DollsHouse(),
            new GameOptions { Scene = "Serialized_Home", ContentFolders = [Playroom.GetPath("no-pages"), Playroom.GameContent] });
        game.Play("scene Serialized_Home, tap Interface/Book, wait 0.5, expect visible Heading, tap Close");
        // Errors that didn't stop the script are caught here.
        Assert.Empty(game.Problems);
    }
}

/*
 * Unlocks collection items and checks how the book, its stars, the marks for new items and the
 * banners react. Most tests call Find, which goes through the static Unlock of the overlay, and
 * then read texts and flags from the scene, since that is what the player sees. Playing a scene
 * changes the place but keeps what is new, while a restart keeps only what was saved. Banners and
 * arrows change over time, so the tests run the game between unlocking and checking.
 */
using System.Numerics;
using Engine.Content;
using Engine.Drawing;
using Engine.Interface;
using Engine.Objects;
using Engine.Physics;
using Engine.Platform;
using Game.App.Touch;
using Game.Kitchen.Collections;
using Game.Kitchen.Recipes;
using Game.Tests.App;
using Game.Tests.Behaviours;
using Game.WorldModel;

namespace Game.Tests.Kitchen;

/// <summary>Tests the game's own book, with pages for these tests.</summary>
public sealed class BookTests : IDisposable
{
    /// <summary>
    /// Played by the constructor, and again by tests that restart the game and need the place back.
    /// </summary>
    private const string Home = "scene Serialized_Home";

    private readonly HeadlessGame game = new(
        new DollsHouse(),
        new GameOptions { Scene = "Serialized_Home", ContentFolders = [Playroom.GetPath("pages"), Playroom.GameContent] });
    /// <summary>
    /// Names of completed pages in the order in which the event reported them.
    /// </summary>
    private readonly List<string> completed = [];

    /// <summary>
    /// The place is loaded before the handler is added, so the list holds only completions that
    /// happen during the test.
    /// </summary>
    public BookTests()
    {
        game.Play(Home);
        CollectionList.OnCollectionCompleted += completed.Add;
    }

    /// <summary>
    /// The mark for new items on the button of the book. It has to exist in the scene, as a missing
    /// child would throw here and not count as "no dot".
    /// </summary>
    private static bool HasDot => Scenes.First<RecipesUnlocker>()!.Object.Child("Dot")!.Active;

    /// <summary>
    /// The number is beside the unlocker and not below it, hence the step up to the parent. It is
    /// compared as the text on the screen.
    /// </summary>
    private static string Stars => Scenes.First<RecipesUnlocker>()!.Object.Parent!.Child("Stars/Number")!.Get<Label>()!.Text;

    /// <summary>
    /// A test fails here if the game has reported a problem, even though the test's own checks have
    /// passed.
    /// </summary>
    public void Dispose()
    {
        Assert.Empty(game.Problems);
        game.Dispose();
    }

    [Fact]
    public void Found_items_are_still_in_the_book_after_a_restart()
    {
        // Only the first and the last call add stars: 2 for Slate and 1 for Button make 3. Slate
        // is no longer new the second time, and the page "Elsewhere" doesn't exist. An item
        // without a page goes to Miscellaneous.
        Assert.True(Find("Stones", "Slate", 2));
        Assert.False(Find("Stones", "Slate", 2));
        Assert.False(Find("Elsewhere", "Nothing"));
        Assert.True(Find("", "Button"));
        Assert.Equal(("3", true), (Stars, HasDot));

        game.Restart();
        game.Play(Home);
        Assert.Equal(("3", false), (Stars, HasDot));
        // Pages count stars and not items. Stones has two items, but its total is 3, of which
        // Slate brings 2.
        Assert.Equal(
            ["2 of 3", "0 of 2", "0 of 9", "0 of 1", "0 of 1", "0 of 1", "1 of 1", "0 of 1"],
            GetPages().Select(page => page.Object.Child("Count")!.Get<Label>()!.Text));
        Assert.Equal(["Miscellaneous"], GetPages().Where(page => page.Object.Child("Done")!.Active).Select(page => page.CollectionName));
        game.Play("tap Interface/Book, wait 0.5");
        // An item that hasn't been found keeps its numbered cell, but its name stays empty.
        Assert.Equal(
            [("1.", ""), ("2.", "Slate")],
            Scenes.All<CollectionListItem>().Select(cell => (cell.Object.Child("Number")!.Get<Label>()!.Text, cell.CollectionName)));
    }

    [Fact]
    public void The_book_has_cells_for_the_dishes_of_a_pack_as_soon_as_the_pack_is_added()
    {
        Find("Stones", "Slate", 2);
        var pack = new RecipesAsset();
        pack.UpdateRecipes("""
            {
              "dataArray": [
                {
                  "ingredient1": "Moon", "products": ["Moon Cake"], "productId": "MoonCake", "recipeName": "Moon Cake",
                  "categoryName": "Stones", "numStars": 2
                }
              ]
            }
            """);
        // The pack arrives while the book already exists, so the page has to add the cell and
        // raise its total without a reload.
        Assets.Get<RecipeBook>("Recipes").AddRecipesAsset(pack);
        game.Run(0.2);
        var page = GetPages().Single(static page => page.CollectionName == "Stones");
        // The new dish is worth 2 stars, so the total of Stones goes from 3 to 5. The player still
        // has the 2 stars of Slate.
        Assert.Equal(("2 of 5", "2"), (page.Object.Child("Count")!.Get<Label>()!.Text, Stars));
        // Unlocking the dish adds its 2 stars to the page and to the player's sum, 4 each. The
        // fifth star belongs to the other item of the page.
        Assert.True(CollectionsListOverlay.Unlock(new CollectionItemData("MoonCake", "Moon Cake", "Stones", 2), null, isQuiet: false));
        Assert.Equal(("4 of 5", "4"), (page.Object.Child("Count")!.Get<Label>()!.Text, Stars));
    }

    [Fact]
    public void Finding_the_last_item_of_a_page_completes_the_page_once()
    {
        Find("Shells", "Snail");
        // Shells has two items, so the first one must not complete it.
        Assert.Empty(completed);
        Find("Shells", "Mussel");
        // The repeated find must not report the page again.
        Find("Shells", "Mussel");
        // Acorn is enough to complete Nuts, but a quiet unlock doesn't raise the event, so Nuts is
        // missing from the list.
        CollectionsListOverlay.Unlock(new CollectionItemData("", "Acorn", "Nuts", 1), null, isQuiet: true);
        Assert.Equal(["Shells"], completed);
    }

    [Fact]
    public void Arrows_point_to_new_items_in_the_book_until_the_player_has_seen_them()
    {
        Find("Buds", "Rose");
        Find("Leaves", "Willow"); // the ninth on its page, and so out of view at first
        Find("Stones", "Pebble");
        // Unlike a restart, a change of place keeps the items marked as new.
        game.Play("scene Serialized_Cafe");
        Assert.True(HasDot);
        game.Play("tap Interface/Book, wait 0.5");
        Assert.Equal([false, true, false], GetArrows());
        game.Play("tap NewBelow, wait 0.5, tap BookTab[8], wait 0.5");
        Assert.Equal([false, false, false], GetArrows()); // all of Stones is visible at once
        game.Play("tap BookTab[3], wait 0.5");
        // The page with Willow is open, but its cell is below the visible part, so the arrow
        // points down the page and the dot stays.
        Assert.Equal([false, false, true], GetArrows());
        Assert.True(HasDot);
        // The arrow scrolls to the ninth cell. Seeing it clears the last mark, and the dot
        // disappears with it.
        game.Play("tap NewThings, wait 0.5, expect visible BookCell[9]");
        Assert.Equal([false, false, false], GetArrows());
        Assert.False(HasDot);
    }

    [Theory]
    [InlineData(6, 7)]
    [InlineData(1, 0)]
    public void The_tab_of_the_open_page_is_fully_visible_and_the_next_tab_at_least_half(int number, int next)
    {
        game.Play("tap Interface/Book, wait 0.5");
        var window = GetPages()[0].FindAbove<ScrollView>()!;
        // Scrolls the tabs to the far end, away from the tab under test: 1 is the top and 0 the
        // bottom. Tab 6 is looked for from the top and tab 1 from the bottom, and the next check
        // confirms that it really is out of view.
        window.NormalizedPosition = new Vector2(0, number > next ? 0 : 1);
        Assert.False(IsFullyVisible());
        GetPages()[number].Toggle.IsOn = true;
        game.Run(0.1);
        Assert.True(IsFullyVisible());
        // If the centre of the neighbouring tab is visible, at least half of the tab is.
        Assert.True(IsVisible(GetArea(next).Center));

        bool IsFullyVisible() => IsVisible(GetArea(number).Min) && IsVisible(GetArea(number).Max);
        // Only the height matters, as the tabs scroll vertically. One unit of tolerance allows for
        // rounding at the edges.
        bool IsVisible(Vector2 position) =>
            position.Y > Frame.Of(window.Object).Area.Min.Y - 1 && position.Y < Frame.Of(window.Object).Area.Max.Y + 1;
        // Converts the area of a tab from its own space to the world and from there to the space
        // of the window, so that both can be compared while the content scrolls.
        Bounds GetArea(int page) =>
            Bounds.Around(Frame.Of(GetPages()[page].Object).Area, GetPages()[page].Object.ToWorld * window.Object.FromWorld);
    }

    /// <summary>After a restart, items count as viewed even if the player hasn't seen them yet.</summary>
    [Fact]
    public void Items_found_before_a_restart_are_not_marked_as_new()
    {
        Find("Leaves", "Willow"); // the ninth on its page
        game.Restart();
        game.Play($"{Home}, tap Interface/Book, wait 0.5, tap BookTab[3], wait 0.5");
        // Willow is out of view as in the test of the arrows, but this time no arrow points to it.
        Assert.Equal([false, false, false], GetArrows());
    }

    [Fact]
    public void Scrolling_a_page_to_its_end_marks_its_new_items_as_seen()
    {
        Find("Leaves", "Willow");
        game.Play("tap Interface/Book, wait 0.5, tap BookTab[3], wait 0.5");
        // Opening the page isn't enough, as the item is further down.
        Assert.True(HasDot);
        // The default is zero on both axes, which is the end of the page.
        Scenes.First<CollectionListItem>()!.FindAbove<ScrollView>()!.NormalizedPosition = default;
        game.Run(0.1);
        Assert.False(HasDot);
    }

    [Fact]
    public void Found_items_and_completed_pages_are_reported_as_events()
    {
        game.Play($"scene Start, wait 1, {Home}");
        Find("Nuts", "Acorn");
        // The completed page is reported before the item that completed it. Other events are
        // filtered out, so they can't disturb the comparison.
        Assert.Equal(
            ["collection_completed collection_name=\"Nuts\"", "collection_item_unlocked collection_item_name=\"Acorn\""],
            Reports.Events.Where(static line => line.StartsWith("collection")));
    }

    [Fact]
    public void The_place_ignores_input_until_the_book_is_closed_in_any_way()
    {
        // Each round opens the book again, so a way of closing it that leaves input disabled or
        // the overlay active also spoils the next round. The steps serve as the message that tells
        // which way failed.
        foreach (var steps in new[] { "tap Close", "key Escape", "scene Serialized_Cafe" })
        {
            game.Play("tap Interface/Book, wait 0.5");
            Assert.False(InputHandler.Instance!.EnableInputs);
            game.Play($"{steps}, wait 0.5");
            Assert.True(InputHandler.Instance!.EnableInputs, steps);
            Assert.False(CollectionsListOverlay.Instance!.IsOverlayActive);
        }
    }

    [Fact]
    public void Banners_appear_one_after_another_and_changing_the_place_clears_the_queue()
    {
        Find("Nuts", "Acorn");
        Find("Bugs", "Ant");
        Find("Buds", "Rose");
        // Three items were found at once, but only the first has a banner yet. The others follow a
        // second apart, while the earlier banners are still visible.
        Assert.Equal(["Acorn"], GetBanners());
        game.Run(1);
        Assert.Equal(["Acorn", "Ant"], GetBanners());
        game.Run(1);
        Assert.Equal(["Acorn", "Ant", "Rose"], GetBanners());
        game.Play("scene Serialized_Cafe");
        // A reference to a banner of the old place would make the next one wait for it. As it is
        // cleared, Blue appears at once.
        Assert.Null(CollectionItemNameDisplay.lastEnqueuedNameDisplay);
        Find("Feathers", "Blue");
        Assert.Equal(["Blue"], GetBanners());
        game.Run(3);
        Assert.Empty(GetBanners());
        Assert.Null(CollectionItemNameDisplay.lastEnqueuedNameDisplay);
    }

    [Fact]
    public void Hiding_a_banner_shows_the_next_one()
    {
        Find("Nuts", "Acorn");
        Find("Bugs", "Ant");
        // Stops the first banner before its time is up. The second one must not depend on the
        // first running to its end, and no time passes before the check.
        Scenes.First<CollectionItemNameDisplay>()!.Object.Active = false;
        Assert.Equal(["Ant"], GetBanners());
    }

    [Theory]
    [InlineData(0.5, 0.5)]
    [InlineData(0.02, 0.9)] // there is no room above it
    [InlineData(0.98, 0.1)]
    public void A_banner_follows_its_item_without_covering_the_item(float x, float y)
    {
        var apple = Scenes.All<Draggable>().First(static item => item.Object.Name == "Apple").Object;
        var view = Camera.Main!.View;
        CollectionsListOverlay.Unlock(new CollectionItemData("", "Acorn", "Nuts", 1), apple);
        game.Run(1);
        // Moves the item after its banner has appeared, to a point given as a fraction of the
        // view. The banner then has to follow, even near an edge.
        apple.Position = new Vector3(view.Min + view.Size * new Vector2(x, y), 0);
        game.Run(0.1);
        var panel = Scenes.First<CollectionItemNameDisplay>()!.Object.Child("Panel")!;
        var item = apple.Get<Collider>()!.Bounds;
        var place = Bounds.Around(Frame.Of(panel).Area, panel.ToWorld);
        Assert.False(place.Overlaps(item));
        // The banner may be above or below the item, but their centres must be within 2 units in
        // height, so that the two still belong together visibly.
        Assert.InRange(Math.Abs(place.Center.Y - item.Center.Y), 0, 2);
        Assert.True(view.Contains(place.Min) && view.Contains(place.Max));
    }

    [Theory]
    [InlineData(0.5, 0.5)]
    [InlineData(0.5, 0.9)]
    [InlineData(0.98, 0.1)]
    public void Banners_of_neighbouring_items_do_not_overlap(double x, double y)
    {
        var view = Camera.Main!.View;
        var items = Scenes.All<Draggable>().Take(3).Select(static item => item.Object).ToList();
        // Gives each of the three items its own entry and passes the item along, so that each
        // banner has something to follow.
        foreach (var (item, name, page) in items.Zip(["Acorn", "Walnut", "Ant"], ["Nuts", "Nuts", "Bugs"]))
            CollectionsListOverlay.Unlock(new CollectionItemData("", name, page, 1), item);
        // The items are only 0.3 units apart, so their banners would overlap if each one were
        // placed by its own item alone.
        for (var i = 0; i < items.Count; i++)
            items[i].Position = new Vector3(view.Min + view.Size * new Vector2((float)x, (float)y) + new Vector2(0.3f * i, 0), 0);
        game.Run(2);
        var areas = Scenes.All<CollectionItemNameDisplay>()
            .ConvertAll(static banner =>
                Bounds.Around(Frame.Of(banner.Object.Child("Panel")!).Area, banner.Object.Child("Panel")!.ToWorld));
        Assert.Equal(3, areas.Count);
        // Each area overlaps itself, so a count of 1 means that it touches no other banner.
        Assert.All(areas, area => Assert.True(
            view.Contains(area.Min) && view.Contains(area.Max) && areas.Count(area.Overlaps) == 1, string.Join(" ", areas)));
    }

    [Fact]
    public void A_banner_stays_in_its_place_when_an_earlier_one_disappears()
    {
        var apple = Scenes.All<Draggable>().First(static item => item.Object.Name == "Apple").Object;
        foreach (var name in (string[])["Acorn", "Walnut"])
            CollectionsListOverlay.Unlock(new CollectionItemData("", name, "Nuts", 1), apple);
        // Both banners belong to the same apple, so they have to share the space around it.
        game.RunUntil(static () => GetBanners().Count == 2);
        var second = Scenes.All<CollectionItemNameDisplay>().Find(static banner => GetText(banner) == "Walnut")!.Object;
        var position = second.Position;
        game.RunUntil(static () => GetBanners().Count == 1);
        // Gives the remaining banner one more frame in which it could move into the free space.
        game.RunFrame();
        Assert.Equal(position, second.Position);
    }

    [Fact]
    public void Banners_do_not_appear_in_photos()
    {
        Find("Nuts", "Acorn");
        game.Run(1);
        var camera = Camera.Main!;
        var banner = Scenes.First<CollectionItemNameDisplay>()!.Object;
        var area = new Bounds(banner.Position.Flat() - Vector2.One, banner.Position.Flat() + Vector2.One);
        var photo = camera.Capture(40, 40, area, withInterface: false).ReadPixels();
        // Proves that the banner lies within the photographed area; otherwise the last check would
        // pass without showing anything.
        Assert.NotEqual(camera.Capture(40, 40, area).ReadPixels(), photo); // the player sees the banner
        banner.Active = false;
        // A photo without the interface must be the same whether the banner is there or not.
        Assert.Equal(camera.Capture(40, 40, area, withInterface: false).ReadPixels(), photo);
    }

    /// <summary>
    /// True only if the item is on a page and new. No object is passed, so the banner has no item
    /// to follow.
    /// </summary>
    private static bool Find(string page, string name, int stars = 1) =>
        CollectionsListOverlay.Unlock(new CollectionItemData("", name, page, stars), null, isQuiet: false);

    /// <summary>
    /// Includes inactive pages, since most tests read the counts while the book is closed.
    /// </summary>
    private static List<CollectionList> GetPages() => Scenes.All<CollectionList>(inactiveToo: true);

    private static List<string> GetBanners() =>
    [
        .. Scenes.All<CollectionItemNameDisplay>().Select(GetText)
    ];

    private static string GetText(CollectionItemNameDisplay banner) => banner.Object.Child("Panel/Name")!.Get<Label>()!.Text;

    /// <summary>Whether there are arrows to new pictures on pages above, on pages below, and further down this page.</summary>
    private static List<bool> GetArrows()
    {
        var sheet = CollectionsListOverlay.Instance!.Object.Child("Sheet/Panel")!;
        return [.. new[] { "NewAbove", "NewBelow", "NewThings" }.Select(name => sheet.Child(name)!.Active)];
    }
}

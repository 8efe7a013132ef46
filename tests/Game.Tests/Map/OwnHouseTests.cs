/*
 * Plays the complete game without a window to check the player's own houses and scenes: links into
 * them, what is kept after a restart, the owner's name and the guide. Tests that start the game
 * twice give both runs the folder in data, so the second run finds what the first one stored
 * before it quit. The other tests restart a Playroom or use a single run. Own houses share one
 * Unity-like scene name, so SetCurrentDIYSceneName has to choose the house before that scene is
 * opened. After opening it, a test waits until the game logic runs, because objects are looked up
 * by name right afterwards.
 */
using System.Numerics;
using Engine.Content;
using Engine.Interface;
using Engine.Objects;
using Engine.Platform;
using Engine.Storage;
using Game.App.Navigation;
using Game.App.Storing;
using Game.Guided.Talking;
using Game.Places;
using Game.Tests.Behaviours;
using Game.UserScenes;
using Game.WorldModel;
using Game.WorldModel.DiyObjects;
using Game.WorldModel.Formats;
using Game.WorldModel.Saving;
using static Game.Guided.TutorialManager;

namespace Game.Tests.Map;

public sealed class OwnHouseTests : IDisposable
{
    /// <summary>
    /// The scene for own scenes. This constant doesn't say which of them is open; that depends on
    /// the name given to DIYSceneCoordinator.
    /// </summary>
    private const string Scene = "Serialized_DIY_Scene";
    private const string House = "Serialized_DIY_House_EmptyHouse";

    /// <summary>
    /// xUnit creates an instance of the class for each test case, so the runs within one case share
    /// this folder, but two cases never do.
    /// </summary>
    private readonly string data = Directory.CreateTempSubdirectory("house").FullName;

    /// <summary>
    /// The using statements in the tests have ended their games by the time xUnit calls this, so no
    /// run still needs the folder.
    /// </summary>
    public void Dispose() => Directory.Delete(data, true);

    /// <summary>The map and a link lead to the same house, even if another of the player's places was open in between.</summary>
    [Theory]
    [InlineData(null)]
    [InlineData("Castle")]
    public void A_link_to_an_own_house_opens_the_same_house_as_the_map(string? openedBefore)
    {
        // The first run puts a hat into the house. Its block must end before the second run
        // starts, because both work on the same folder.
        using (var game = Start(link: null))
        {
            game.RunUntil(() => game.Game.IsReadyForInput);
            DIYSceneCoordinator.SetCurrentDIYSceneName("House_EmptyHouse", isDiyHouse: true); // as the house's plot on the map does
            game.Play($"scene {House}");
            WaitForHouse(game);
            // Places a copy of the hat in code instead of dragging it out of a menu. The start
            // content is thus extended by one object whose name can be searched for later.
            Assets.Get<SceneObject>("SunHat").Copy(new Vector3(0, -4, 0)).Get<Draggable>()!.Spawned();
            game.Run(2);
            game.Quit();
        }
        // The link names the scene and a position, but not which own house is meant. The game has
        // to find that out from what the first run left behind.
        using (var game = Start($"brisklet://vessasworld?{House}/0,0/"))
        {
            // Changes the current name after the start but before the house is ready. With
            // "Castle" the link must still lead to House_EmptyHouse; with null nothing interferes.
            if (openedBefore is not null) DIYSceneCoordinator.SetCurrentDIYSceneName(openedBefore, isDiyHouse: false);
            WaitForHouse(game);
            // The hat was put into House_EmptyHouse alone, so finding it proves which house was
            // opened.
            Assert.NotNull(Scenes.Named("SunHat"));
        }
    }

    /// <summary>
    /// All own scenes are played in the same place, so the link in a fridge's notification also contains the name of the own scene.
    /// If that scene doesn't exist, the link does nothing.
    /// </summary>
    [Fact]
    public void A_link_created_in_an_own_scene_opens_that_scene()
    {
        // Declared outside the block because the first run creates the link and the second one is
        // started with it.
        string link;
        using (var game = Start(link: null))
        {
            game.RunUntil(() => game.Game.IsReadyForInput);
            DIYSceneCoordinator.SetCurrentDIYSceneName("Sun and Sea", isDiyHouse: false);
            game.Play($"scene {Scene}");
            WaitFor(Scene, game);
            Assets.Get<SceneObject>("SunHat").Copy(new Vector3(0, -4, 0)).Get<Draggable>()!.Spawned();
            game.Run(2);
            // Must be created while "Sun and Sea" is the current scene, since its name becomes
            // part of the link.
            link = ProcessDeepLinkManager.CreateDeepLink(Scene, Vector2.One);
            game.Quit();
        }
        using (var game = Start(link))
        {
            WaitFor(Scene, game);
            Assert.NotNull(Scenes.Named("SunHat"));
            // Turns the name "Sun and Sea" into "Moon and Sea", which was never created. The rest
            // of the link stays the same, so the missing scene is the one reason to ignore it.
            ProcessDeepLinkManager.Instance!.OpenDeepLink(link.Replace("Sun", "Moon", StringComparison.Ordinal));
            Assert.False(ProcessDeepLinkManager.Instance.IsDeepLinkActive);
        }
    }

    /// <summary>
    /// The game starts with a link to a place it doesn't have yet. The player then downloads that
    /// place from the map, visits it and goes home. Two seconds on the map without another change
    /// of scene show that the old link isn't waiting to be followed.
    /// </summary>
    [Fact]
    public void A_link_to_a_place_that_is_not_downloaded_yet_is_not_followed_after_the_download()
    {
        using var game = Start("brisklet://vessasworld?Serialized_Theme_Moon/");
        game.Play("""
            wait 3, scene Main, tap ToRight, tap ToRight, tap ToRight, tap ToRight, wait 0.5, tap Moon, wait 0.5
            tap Offer/Sheet/Panel/Yes, expect scene Serialized_Theme_Moon, tap Home, expect scene Main, wait 2, expect visible ToLeft
            """);
    }

    /// <summary>
    /// The first link leads straight to the map, so "wait 0" has nothing to do. The second leads to
    /// the garden, from where the home button leads to the map.
    /// </summary>
    [Theory]
    [InlineData("Main", "wait 0")]
    [InlineData("Serialized_Theme_Garden", "expect scene Serialized_Theme_Garden, wait 0.5, tap Interface/Home")]
    public void The_map_opens_without_the_gallery_after_a_link_out_of_a_shared_house(string place, string wayToMap)
    {
        using var game = Start(link: null);
        game.Play("expect scene Main_Lite, wait 1");
        Settings.SetFlag(OnlineGalleryConstants.CAME_FROM_ONLINE_GALLERY, true); // the gallery does this when it opens a house
        game.Play($"scene {Scene}, wait 1");
        // Follows the link in the running game, unlike the link passed to Start, which is there
        // from the beginning.
        ProcessDeepLinkManager.Instance!.FollowDuringPlay($"brisklet://vessasworld?{place}/");
        // The flag set above belongs to the visit from the gallery. After leaving by a link it
        // must not bring up the album on the map.
        game.Play($"{wayToMap}, expect scene Main, wait 1, expect gone Scenes/Album");
    }

    /// <summary>This must also hold if the game starts in the house, when no menu has read the catalogue yet.</summary>
    [Fact]
    public void Chosen_walls_and_furniture_are_restored_after_a_restart()
    {
        // The Playroom is given the house as its scene, so the test doesn't pass through the map
        // or a menu first.
        using var house = new Playroom(House, Playroom.GameContent);
        house.WaitForRoom();
        var table = DiyCreatorList.Create(DiyObjectType.Furniture, "RoundTable")!;
        table.Position = new Vector3(2, -3, 0);
        table.LocalScale = new Vector3(0.8f);
        table.Active = true;
        table.Get<DIYObject>()!.IsInGame = false;
        // Chooses the wall by loading save data instead of tapping. It has the same form as the
        // result of Serialize, which is read at the end.
        Scenes.First<BGPicker>()!.Deserialize(new DiyBgSaveData { bgReskinnerMap = new() { ["Wall"] = "Stripes" } });

        // The checks below look everything up again, because the objects from before the restart
        // belong to the old world.
        house.Restart();

        // Single also fails if loading creates the table twice. The size must be exactly the 0.8
        // set above.
        Assert.Equal(0.8f, Assert.Single(Scenes.All<Base>(), static item => item.Name == "RoundTable").Object.LocalScale.X);
        Assert.Equal("Stripes", Scenes.First<BGPicker>()!.Serialize()?.bgReskinnerMap?["Wall"]);
    }

    /// <summary>Two houses begin with the same items. What a player takes out of one mustn't be missing in the other.</summary>
    [Fact]
    public void The_items_of_two_own_houses_have_different_ids()
    {
        using var house = new Playroom(House, Playroom.GameContent);
        house.WaitForRoom();
        var idsOfFirst = GetIds();
        // The scene stays the same and only the name changes, so opening the scene again has to
        // build the other house.
        DIYSceneCoordinator.SetCurrentDIYSceneName("House_Other", isDiyHouse: true);
        house.Play($"scene {House}");
        house.WaitForRoom();

        // Without this check, two houses without any items would pass the comparison of ids below.
        // The equal counts then show that both start with equally many items.
        Assert.NotEmpty(idsOfFirst);
        Assert.Equal(idsOfFirst.Count, GetIds().Count);
        Assert.Empty(idsOfFirst.Intersect(GetIds()));

        // The ids are copied into a list at once. A query evaluated later would read the second
        // house instead of the first. Inactive items count, too.
        static List<string> GetIds() => [.. Scenes.All<Serialized>(inactiveToo: true).Select(static item => item.GetID())];
    }

    /// <summary>The board asks for the name once. Another tap on it asks nothing.</summary>
    [Fact]
    public void The_owners_name_is_shown_in_the_house_and_on_the_map()
    {
        // The restart between the two taps shows that the name is stored, not just kept in the
        // label. The second tap must then open no question, so there is no Submit button.
        using var house = new Playroom(House, Playroom.GameContent);
        house.WaitForRoom();
        house.Play("tap NameBoard, wait 0.5, type Mia, tap Submit, wait 0.5");
        house.Restart();
        house.Play("tap NameBoard, wait 0.5");

        Assert.Null(Scenes.Named("Submit"));
        Assert.Equal("Mia", Scenes.Named("Owner")!.Get<Label>()!.Text);

        // The plot on the map has its own object called Owner. It is looked up again because the
        // house's scene is no longer open.
        house.Play("scene Main, tap ToRight, wait 0.5, tap Plot, wait 1");
        Assert.Equal("Mia", Scenes.Named("Owner")!.Get<Label>()!.Text);
    }

    /// <summary>Such a tap mustn't only close what the guide says.</summary>
    [Fact]
    public void A_tap_on_the_highlighted_button_dismisses_the_guide_and_presses_the_button()
    {
        using var game = Start(link: null);
        // The tap is aimed at a point on the screen rather than at a named button, so it meets
        // whatever lies on top there. That one tap must have both effects: the snail disappears
        // and the catalogue opens.
        game.Play($"""
            scene {House}, expect visible Snail, wait 0.5, tap screen 1097 70, wait 1
            expect visible ThingCatalogue/Panel, expect gone Snail
            """);
        Assert.Empty(game.Problems);
    }

    /// <summary>
    /// The fox must stay visible while the handles are used, and its explanation must still
    /// advance. At the end the spotlight therefore points to the next button, Duplicate.
    /// </summary>
    [Fact]
    public void The_turn_and_size_handles_work_while_the_fox_explains_them()
    {
        using var game = Start(link: null);
        // These tutorials are marked as finished before the house opens, so that they don't come
        // before the one about the handles.
        foreach (var tutorial in new[] { Tutorials.DiyHouseIntroduction, Tutorials.CharacterPicker, Tutorials.DiyHouseBGTutorial })
            TutorialSerializer.SaveTutorialCompleted(tutorial);
        game.Play($"scene {House}, wait 0.5, tap Things, wait 0.6, tap Tables, wait 0.5, tap CellRoundTable, wait 1, expect visible Fox");
        var table = Scenes.First<StaticObjectPlacer>()!.CurrentObject!.Object;
        game.Play("press Frame/Turn, move screen 700 600, release, wait 0.5, expect visible Fox");
        Assert.NotEqual(0, table.Angle);
        // Vector3 is a struct, so this keeps the old size while the table changes.
        var size = table.LocalScale;
        game.Play("press Frame/Size, move screen 700 300, release, wait 0.5, expect visible Fox");
        Assert.NotEqual(size, table.LocalScale);
        Assert.Equal("Duplicate", Scenes.First<Spotlight>()!.Target?.Name);
    }

    private static void WaitForHouse(HeadlessGame game) => WaitFor(House, game);

    /// <summary>
    /// The name of the scene alone is not enough, because it can already be active while its game
    /// logic is missing or still starting. The pattern treats a missing GameLogic as not ready.
    /// </summary>
    private static void WaitFor(string place, HeadlessGame game) =>
        game.RunUntil(() => Scenes.Active.Name == place && Scenes.First<GameLogic>() is { CurrentState: GameLogic.GameState.Running }, 60);

    /// <summary>
    /// Without a link the game starts as usual. Each call creates a new game on the same data
    /// folder, so the caller has to dispose of the previous one first.
    /// </summary>
    private HeadlessGame Start(string? link) => new(
        new DollsHouse(), new GameOptions { ContentFolders = [Playroom.GameContent], DataFolder = data, Link = link });
}

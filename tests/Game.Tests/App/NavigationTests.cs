/*
 * Covers moving between scenes: by buttons, by deep links and by the remembered last place. A
 * small game starts in the scene Here, whose objects carry the navigators, the link manager and a
 * loading curtain; the other scene names all share the text of There. Tests trigger a navigation,
 * let some frames pass and compare Scenes.Active or static state such as
 * SceneNavigator.lastLoadedScene. Settings that influence a scene's start are written before
 * game.Restart.
 */
using System.Globalization;
using System.Numerics;
using Engine.Objects;
using Engine.Storage;
using Game.App.Navigation;
using Game.App.Storing;
using Game.App.Touch;
using Game.Map;

namespace Game.Tests.App;

public sealed class NavigationTests : IDisposable
{
    /// <summary>
    /// Play loads at once, while Later loads with shouldAutoActivate off and needs a second call.
    /// Resume has no nextScene, since its destination depends on the stored settings.
    /// </summary>
    private const string Here = """
        {
          "extends": "stage",
          "#Links": { "SceneNavigator": {}, "ProcessDeepLinkManager": {} },
          "#Input": { "InputHandler": { "enableInputs": true } },
          "#Context": { "PreviousSceneContextSetter": { "type": "Learn" } },
          "#Screen": {
            "#Play": { "extends": "button", "SceneNavigator": { "nextScene": "There" }, "SceneLoadDelegate": {} },
            "#Resume": {
              "extends": "button", "at": [200, 0], "SceneNavigator": {}, "MainMenuSceneSetter": {}, "MainMenuSceneNavigator": {}
            },
            "#Later": { "SceneNavigator": { "nextScene": "There", "shouldAutoActivate": false } },
            "#Curtain": { "active": false, "anchor": "fill", "Image": {}, "Animator": { "controllers": ["Curtain"] }, "LoadingScreen": {} }
          }
        }
        """;

    /// <summary>
    /// Learnt and Travelled start inactive, and the check activates the one that fits the previous
    /// scene's type. Here sets that type to Learn.
    /// </summary>
    private const string There = """
        {
          "extends": "stage",
          "#Check": { "PreviousSceneContextCheck": { "ifLearnContext": ["#Learnt Activate"], "ifMapContext": ["#Travelled Activate"] } },
          "#Learnt": { "active": false }, "#Travelled": { "active": false }
        }
        """;

    /// <summary>
    /// Names that aren't listed here, such as Serialized_Gone and Serialized_Nowhere, serve as
    /// missing scenes.
    /// </summary>
    private readonly SmallGame game = new(
        Here, otherScenes: [("There", There), ("Main", There), ("Main_Lite", There), ("Serialized_Attic", There)]);

    public void Dispose() => game.Dispose();

    [Fact]
    public void The_last_listener_of_the_navigation_event_decides_the_next_scene()
    {
        var play = game.Get<SceneNavigator>("Play");
        // The event is raised before nextScene is read, so listeners can still redirect the
        // navigation. They run in the order of subscription, and the later "Main" overwrites
        // "Main_Lite".
        play.OnGoingToNavigateSceneEvent += () => play.nextScene = "Main_Lite";
        play.OnGoingToNavigateSceneEvent += () => play.nextScene = "Main";
        game.Play("tap Play, expect scene Main");
        // This holds the scene that was left, not the one that was opened.
        Assert.Equal("Here", SceneNavigator.lastLoadedScene);
    }

    [Fact]
    public void A_navigation_is_ignored_while_another_scene_is_loading()
    {
        var sceneLoads = 0;
        SceneLoadDelegate.OnSceneLoadEvent += () => sceneLoads++;
        var play = game.Get<SceneNavigator>("Play");
        play.LoadNextScene();
        // The second call comes in the same frame as the first. It must neither change the
        // destination nor raise the load event again, and it isn't reported as a problem.
        play.LoadScene("Main");
        game.Run(0.5);
        Assert.Equal(("There", 1, 0), (Scenes.Active.Name, sceneLoads, game.Problems.Count));
    }

    /// <summary>
    /// With 0 the activation is requested in the same frame as the load; with 10 the load has had
    /// time to finish and wait. Both have to end in There.
    /// </summary>
    [Theory]
    [InlineData(0)]
    [InlineData(10)]
    public void A_scene_without_automatic_activation_waits_for_ActivateScene(int framesBefore)
    {
        var later = game.Get<SceneNavigator>("Later");
        later.LoadNextScene();
        game.RunFrames(framesBefore);
        Assert.Equal("Here", Scenes.Active.Name);
        later.ActivateScene();
        game.RunFrames(3);
        Assert.Equal("There", Scenes.Active.Name);
    }

    [Fact]
    public void A_link_to_a_missing_scene_keeps_the_current_scene_playable()
    {
        var links = ProcessDeepLinkManager.Instance!;
        var curtain = game.Get<LoadingScreen>();
        var failures = 0;
        links.Get<SceneNavigator>()!.OnNavigationFailedEvent += () => failures++;
        // Puts the game into the state of a running scene change, with the curtain up and input
        // off. The failed navigation has to undo both, or the player would be stuck.
        curtain.StartAnimation();
        InputHandler.Instance!.EnableInputs = false;
        links.OpenDeepLink("brisklet://vessasworld?Serialized_Nowhere/");
        links.LoadDeepLinkedScene();
        game.Run(2);
        Assert.Equal((1, false, true), (failures, curtain.Object.Active, InputHandler.Instance.EnableInputs));
        game.Play("tap Play, expect scene There");
    }

    [Theory]
    [InlineData(false, "", "Main_Lite")]
    [InlineData(true, "", "Main")]
    [InlineData(true, "Serialized_Attic", "Serialized_Attic")]
    [InlineData(true, "Serialized_Gone", "Main")] // this place no longer exists
    public void The_play_button_opens_the_last_visited_place_if_there_is_one(bool hasPlayed, string lastRoom, string scene)
    {
        Settings.SetFlag(StorageKeys.HAS_PRESSED_PLAY_BEFORE_STORAGE_KEY, hasPlayed);
        Settings.SetText(StorageKeys.LAST_SCENE_KEY, lastRoom);
        // The settings have to be in place before the scene starts, so the game begins anew.
        game.Restart();
        game.Play($"tap Resume, expect scene {scene}");
    }

    /// <summary>
    /// A position needs exactly two finite numbers. Three numbers, NaN or 1e99, which is beyond the
    /// range of a float, leave the scene valid but drop the position. Without a scene name the link
    /// isn't active at all.
    /// </summary>
    [Theory]
    [InlineData("brisklet://vessasworld?Main/3.5,-2", "Main", 3.5f, -2)]
    [InlineData("brisklet://vessasworld?Main/3.5,-2/", "Main", 3.5f, -2)]
    [InlineData("brisklet://vessasworld?Main/", "Main", 0, 0)]
    [InlineData("brisklet://vessasworld?Main/1,2,3/", "Main", 0, 0)]
    [InlineData("brisklet://vessasworld?Main/NaN,2/", "Main", 0, 0)]
    [InlineData("brisklet://vessasworld?Main/1e99,2/", "Main", 0, 0)]
    [InlineData("brisklet://vessasworld", "", 0, 0)]
    [InlineData("", "", 0, 0)]
    public void A_link_contains_a_scene_and_optionally_a_camera_position(string link, string scene, float x, float y)
    {
        var links = ProcessDeepLinkManager.Instance!;
        links.OpenDeepLink(link);
        Assert.Equal((scene, scene != ""), (links.SceneName, links.IsDeepLinkActive));
        // An x of 0 marks the rows in which no position is expected. A real position gets -10 as
        // its z.
        Assert.Equal(x == 0 ? default : new Vector3(x, y, -10), links.GetCamerPosToSet());
        // Reading the position uses it up, so the second call returns the default.
        Assert.Equal(default, links.GetCamerPosToSet());
    }

    [Theory]
    [InlineData("Serialized_Home", true)]
    [InlineData("Main", true)]
    [InlineData("Sample", false)]
    [InlineData("Start", false)]
    public void A_link_opens_only_scenes_that_players_can_reach(string scene, bool isOpened)
    {
        ProcessDeepLinkManager.Instance!.OpenDeepLink($"brisklet://vessasworld?{scene}/");
        Assert.Equal(isOpened, ProcessDeepLinkManager.Instance.IsDeepLinkActive);
    }

    [Fact]
    public void Links_do_not_depend_on_the_regional_settings()
    {
        var previousCulture = CultureInfo.CurrentCulture;
        // German computers write 3.5 as 3,5.
        CultureInfo.CurrentCulture = new CultureInfo("") { NumberFormat = { NumberDecimalSeparator = "," } };
        try
        {
            var link = ProcessDeepLinkManager.CreateDeepLink("Main", new Vector2(3.5f, -2));
            Assert.Equal("brisklet://vessasworld?Main/3.5,-2/", link);
            ProcessDeepLinkManager.Instance!.OpenDeepLink(link);
            Assert.Equal(new Vector3(3.5f, -2, -10), ProcessDeepLinkManager.Instance.GetCamerPosToSet());
        }
        finally { CultureInfo.CurrentCulture = previousCulture; }
    }

    [Fact]
    public void A_scene_can_react_to_the_type_of_the_previous_scene()
    {
        game.Play("tap Play, expect scene There");
        // Scenes.Named doesn't find inactive objects, so a result other than null means that the
        // check has activated it.
        Assert.Equal((true, false), (Scenes.Named("Learnt") is not null, Scenes.Named("Travelled") is not null));
        // The type is back to None after There has reacted, so it doesn't carry over to a later
        // scene change.
        Assert.Equal(PreviousSceneType.PreviousSceneTypes.None, PreviousSceneContext.Type);
    }

    [Fact]
    public void Scenes_can_be_garbage_collected_after_the_player_has_left()
    {
        var oldObject = FindObjectOfFirstScene();
        // Here is left, loaded anew and left again, so a static that remembers just the latest
        // Here no longer refers to the first one.
        game.Play("scene There, scene Here, scene There");
        GC.Collect();
        GC.WaitForPendingFinalizers();
        GC.Collect();
        Assert.False(oldObject.TryGetTarget(out _));
        // Keeps the game itself reachable during the collection. Otherwise the object could vanish
        // merely because the whole game did.
        GC.KeepAlive(game);

        // A function of its own keeps the strong reference out of the test's local variables,
        // where it could keep the object alive.
        WeakReference<SceneObject> FindObjectOfFirstScene() => new(game.Get<PreviousSceneContextSetter>().Object);
    }
}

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
    private const string Here = """
        {
          "extends": "stage",
          "#Links": { "SceneNavigator": {}, "ProcessDeepLinkManager": {} },
          "#Input": { "InputHandler": { "enableInputs": true } },
          "#Context": { "PreviousSceneContextSetter": { "type": "Learn" } },
          "#Screen": {
            "#Play": { "extends": "button", "SceneNavigator": { "nextScene": "There" }, "SceneLoadDelegate": {} },
            "#Resume": { "extends": "button", "at": [200, 0], "SceneNavigator": {}, "MainMenuSceneSetter": {}, "MainMenuSceneNavigator": {} },
            "#Later": { "SceneNavigator": { "nextScene": "There", "shouldAutoActivate": false } },
            "#Curtain": { "active": false, "anchor": "fill", "Image": {}, "Animator": { "controllers": ["Curtain"] }, "LoadingScreen": {} }
          }
        }
        """;

    private const string There = """
        {
          "extends": "stage",
          "#Check": { "PreviousSceneContextCheck": { "ifLearnContext": ["#Learnt Activate"], "ifMapContext": ["#Travelled Activate"] } },
          "#Learnt": { "active": false }, "#Travelled": { "active": false }
        }
        """;

    private readonly SmallGame game = new(Here, others: [("There", There), ("Main", There), ("Main_Lite", There), ("Serialized_Attic", There)]);

    public void Dispose() => game.Dispose();

    [Fact]
    public void Whoever_hears_of_a_journey_last_decides_where_it_goes()
    {
        var play = game.Get<SceneNavigator>("Play");
        play.OnGoingToNavigateSceneEvent += () => play.nextScene = "Main_Lite";
        play.OnGoingToNavigateSceneEvent += () => play.nextScene = "Main";
        game.Play("tap Play, expect scene Main");
        Assert.Equal("Here", SceneNavigator.lastLoadedScene);
    }

    [Fact]
    public void A_double_tap_is_one_journey()
    {
        var journeys = 0;
        SceneLoadDelegate.OnSceneLoadEvent += () => journeys++;
        var play = game.Get<SceneNavigator>("Play");
        play.LoadNextScene();
        play.LoadScene("Main");
        game.Run(0.5);
        Assert.Equal(("There", 1, 0), (Scenes.Active.Name, journeys, game.Complaints.Count));
    }

    [Theory]
    [InlineData(0)]
    [InlineData(10)]
    public void A_scene_that_is_held_back_comes_when_it_is_let(int framesBefore)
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
    public void A_link_to_nowhere_leaves_the_player_where_they_are()
    {
        var (links, curtain, failures) = (ProcessDeepLinkManager.Instance!, game.Get<LoadingScreen>(), 0);
        links.Get<SceneNavigator>()!.OnNavigationFailedEvent += () => failures++;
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
    public void Play_leads_back_to_the_last_room(bool hasPlayed, string lastRoom, string scene)
    {
        Settings.SetFlag(StorageKeys.HAS_PRESSED_PLAY_BEFORE_STORAGE_KEY, hasPlayed);
        Settings.SetText(StorageKeys.LAST_SCENE_KEY, lastRoom);
        game.Restart();
        game.Play($"tap Resume, expect scene {scene}");
    }

    [Theory]
    [InlineData("brisklet://vessasworld?Main/3.5,-2", "Main", 3.5f, -2)]
    [InlineData("brisklet://vessasworld?Main/3.5,-2/", "Main", 3.5f, -2)]
    [InlineData("brisklet://vessasworld?Main/", "Main", 0, 0)]
    [InlineData("brisklet://vessasworld?Main/1,2,3/", "Main", 0, 0)]
    [InlineData("brisklet://vessasworld?Main/NaN,2/", "Main", 0, 0)]
    [InlineData("brisklet://vessasworld?Main/1e99,2/", "Main", 0, 0)]
    [InlineData("brisklet://vessasworld", "", 0, 0)]
    [InlineData("", "", 0, 0)]
    public void A_link_names_a_scene_and_perhaps_a_place(string link, string scene, float x, float y)
    {
        var links = ProcessDeepLinkManager.Instance!;
        links.OpenDeepLink(link);
        Assert.Equal((scene, scene != ""), (links.SceneName, links.IsDeepLinkActive));
        Assert.Equal(x == 0 ? default : new Vector3(x, y, -10), links.GetCamerPosToSet());
        Assert.Equal(default, links.GetCamerPosToSet());
    }

    [Theory]
    [InlineData("Serialized_Home", true)]
    [InlineData("Main", true)]
    [InlineData("Sample", false)]
    [InlineData("Start", false)]
    public void A_link_opens_only_what_players_can_reach(string scene, bool isOpened)
    {
        ProcessDeepLinkManager.Instance!.OpenDeepLink($"brisklet://vessasworld?{scene}/");
        Assert.Equal(isOpened, ProcessDeepLinkManager.Instance.IsDeepLinkActive);
    }

    [Fact]
    public void A_link_is_the_same_on_every_computer()
    {
        var usual = CultureInfo.CurrentCulture;
        // German computers write 3.5 as 3,5.
        CultureInfo.CurrentCulture = new CultureInfo("") { NumberFormat = { NumberDecimalSeparator = "," } };
        try
        {
            var link = ProcessDeepLinkManager.CreateDeepLink("Main", new Vector2(3.5f, -2));
            Assert.Equal("brisklet://vessasworld?Main/3.5,-2/", link);
            ProcessDeepLinkManager.Instance!.OpenDeepLink(link);
            Assert.Equal(new Vector3(3.5f, -2, -10), ProcessDeepLinkManager.Instance.GetCamerPosToSet());
        }
        finally { CultureInfo.CurrentCulture = usual; }
    }

    [Fact]
    public void A_scene_knows_what_kind_of_place_the_player_comes_from()
    {
        game.Play("tap Play, expect scene There");
        Assert.Equal((true, false), (Scenes.Named("Learnt") is not null, Scenes.Named("Travelled") is not null));
        Assert.Equal(PreviousSceneType.PreviousSceneTypes.None, PreviousSceneContext.Type);
    }

    [Fact]
    public void Scenes_that_were_left_are_forgotten()
    {
        var old = Visit();
        game.Play("scene There, scene Here, scene There");
        GC.Collect();
        GC.WaitForPendingFinalizers();
        GC.Collect();
        Assert.False(old.TryGetTarget(out _));
        GC.KeepAlive(game);

        WeakReference<SceneObject> Visit() => new(game.Get<PreviousSceneContextSetter>().Object);
    }
}

/*
 * Tests which analytics events the game reports, and with which text, by playing a small scene and
 * reading Reports.Events. Events count only once PlatformServicesInit has found the services
 * available, so the constructor starts them before each test, and tests that call game.Restart
 * have to start them again. The events come from three sides: taps on the scene's buttons, direct
 * calls to AnalyticsLogger and FlowTracker, and game code that announces what was created or
 * uploaded. Errors end up in game.Problems instead of being thrown.
 */
using Analytics;
using Engine.Content;
using Engine.Objects;
using Engine.Storage;
using Game.App.Services;
using Game.App.Storing;
using Game.Diy.Imaging;
using Game.Gallery;
using Game.GalleryClient;
using Game.UserScenes;
using Game.WorldModel.DiyObjects;

namespace Game.Tests.App;

public sealed class AnalyticsTests : IDisposable
{
    /// <summary>
    /// Play reports through ButtonPressEvent as well as MainMenuAnalyticsHelper, so its first tap
    /// gives two events and a later one just "button_press". Home calls its helper from onClick.
    /// The DiyEventsLogger reports scenes of other players.
    /// </summary>
    private const string Scene = """
        {
          "extends": "stage",
          "#Listener": { "DiyEventsLogger": {} },
          "#Screen": {
            "#Play": {
              "extends": "button", "MainMenuAnalyticsHelper": { "playButton": "#" }, "ButtonPressEvent": { "buttonNameParamValue": "Play" }
            },
            "#Home": {
              "extends": "button", "at": [200, 0], "Button": { "onClick": ["AnalyticsHelper.OnHomeButtonPressed"] }, "AnalyticsHelper": {}
            },
            "#Grandma": { "extends": "button", "at": [400, 0], "MainMenuAnalyticsHelper": { "grandmaHouseMapButton": "#" } }
          }
        }
        """;

    /// <summary>
    /// "Nameless" has a blank name and not an empty one, so a check for an empty string alone would
    /// miss it.
    /// </summary>
    private const string Events = """
        {
          "CustomAnalyticsEvent": {
            "Greeted": {
              "eventName": "greeted",
              "parameters": [{ "paramName": "who", "textValue": "Ro" }, { "paramType": "Int", "paramName": "times", "intValue": 2 }]
            },
            "Nameless": { "eventName": " " }
          }
        }
        """;

    private readonly SmallGame game = new(Scene, assets: Events);

    public AnalyticsTests() => StartServices();

    public void Dispose() => game.Dispose();

    [Fact]
    public void Analytics_events_before_the_services_are_ready_are_dropped()
    {
        // The restart ends the services that the constructor started, so the events up to
        // StartServices have no receiver. They must be lost, not kept and sent later.
        game.Restart();
        AnalyticsLogger.LogEvent("early");
        game.Play("tap Play");
        StartServices();
        game.Play("tap Play"); // the first tap wasn't reported, but still counts as the first
        Assert.Equal(["button_press button_name=\"Play\""], Reports.Events);
    }

    [Fact]
    public void Events_are_logged_on_one_line_with_their_text_and_number_parameters()
    {
        AnalyticsLogger.LogEvent("plain");
        AnalyticsLogger.LogEvent(
            "full", new AnalyticsLogger.Parameter("a", "x\n\"y\""), new AnalyticsLogger.Parameter("b", 3),
            new AnalyticsLogger.Parameter("c", 1.5f));
        // The parameter types differ: "who" has no paramType and is logged as quoted text, "times"
        // is an Int and is logged without quotes.
        Assets.Get<CustomAnalyticsEvent>("Greeted").LogEvent();
        Assets.Get<CustomAnalyticsEvent>("Nameless").LogEvent();
        Assert.Equal(["plain", """full a="x\n\"y\"" b=3 c=1.5""", """greeted who="Ro" times=2"""], Reports.Events);
        Assert.Equal(["Nameless - Custom Analytics Event - name is empty!"], game.Problems);
    }

    [Fact]
    public void An_exception_in_the_analytics_service_is_logged_and_not_thrown()
    {
        ExternalServices.Analytics = new BrokenAnalytics();
        AnalyticsLogger.LogEvent("lost", new AnalyticsLogger.Parameter("a", 1));
        // Null for the parameters must not throw either; it adds the second of the two problems
        // counted below.
        AnalyticsLogger.LogEvent("lost too", null!);
        Assert.Equal(2, game.Problems.Count);
        Assert.Contains("lost: no network", game.Problems[0]);
    }

    [Fact]
    public void Unavailable_services_are_checked_again_in_the_next_scene()
    {
        game.Restart();
        var platform = new LatePlatform();
        ExternalServices.Platform = platform;
        StartServices();
        AnalyticsLogger.LogEvent("lost");
        // The change alone has no effect, as the first check is over. The next scene makes the
        // game ask again, and the frames after it let that check finish. "lost" isn't sent
        // afterwards.
        platform.Status = DependencyStatus.Available;
        game.Play("scene Here");
        game.RunFrames(3);
        AnalyticsLogger.LogEvent("heard");
        Assert.Equal(["heard"], Reports.Events);
        Assert.Equal(["PlatformServicesInit: the services can't be used: Unavailable"], game.Problems);
    }

    [Fact]
    public void First_time_events_are_logged_only_once()
    {
        game.Play("tap Play, tap Play, tap Home, tap Home, tap Grandma, tap Grandma");
        game.Get<MainMenuAnalyticsHelper>().OnMainMenuLoaded();
        game.Get<MainMenuAnalyticsHelper>().OnMainMenuLoaded();
        // The filter leaves out the "button_press" events, which Play sends at both taps. Each of
        // the four events appears once although its cause happened twice.
        Assert.Equal(
            ["first_time_play_pressed", "first_time_home_button_pressed scene_name=\"Here\"", "grandma_house_first_tap",
                "first_time_main_menu"],
            Reports.Events.Where(static line => line.Contains("first")));
    }

    [Fact]
    public void The_steps_of_a_flow_are_logged_as_one_event_when_the_flow_ends()
    {
        // Just one event may result. "before" belongs to no flow. The second start discards the
        // flow "dropped" with its step "forgotten". Setting "from" again replaces "picker" by
        // "menu", the blank value is left out, and the second end finds no flow to log.
        FlowTracker.AddEvent("before");
        FlowTracker.StartFlowTracking("dropped");
        FlowTracker.AddEvent("forgotten");
        FlowTracker.StartFlowTracking("camera", "from", "picker");
        FlowTracker.AddEvent("photo");
        FlowTracker.AddEvent("name");
        FlowTracker.AddOptionalParameters("from", "menu");
        FlowTracker.AddOptionalParameters("blank", " ");
        FlowTracker.EndFlowTracking();
        FlowTracker.EndFlowTracking();
        Assert.Equal(["camera from=\"menu\" flow=\"photo->name\""], Reports.Events);
    }

    [Fact]
    public void Entering_and_leaving_another_players_scene_logs_one_event_each()
    {
        // The flag and the scene's name and id must be set before the scene loads, because the
        // load event reports them.
        Settings.SetFlag("came_from_online_gallery", true);
        PlayedScene.Name = "Moon base";
        PlayedScene.Id = "17";
        // The second tap on Home must not log another exit. The filter keeps the events starting
        // with "diy", since Home also logs its own first-time event.
        game.Play("scene Here, tap Home, tap Home");
        Assert.Equal(
            ["diy_online_scene_loaded diy_scene_name=\"Moon base\" diy_scene_ID=\"17\"",
                "diy_online_scene_exit diy_scene_name=\"Moon base\" diy_scene_ID=\"17\""],
            Reports.Events.Where(static line => line.StartsWith("diy")));
        // Leaving also clears the name and id, so that a scene of the player's own isn't reported
        // under them.
        Assert.Equal(("", ""), (PlayedScene.Name, PlayedScene.Id));
    }

    [Fact]
    public void Leaving_the_cozy_home_logs_the_number_of_placed_items()
    {
        // The helper takes the number from the settings when the scene is left, which is why no
        // item has to be placed here. It is logged as text, hence the quotes around 12.
        Settings.SetInt(StorageKeys.ITEMS_IN_COZY_HOME, 12);
        var house = new SceneObject("House").Add<CozyHomeAnalyticsHelper>();
        house.OnObjectPickerFirstOpened();
        house.OnObjectPickerFirstOpened();
        game.Play("scene Here");
        Assert.Equal(["cozy_home_object_picker_open_first_time", "cozy_home_items_placed number_of_items=\"12\""], Reports.Events);
    }

    /// <summary>
    /// The logged type isn't always the name of the enum value: Edible is reported as "Food", while
    /// PresetCharacter keeps its name. Split('"')[1] takes the first quoted value of each line.
    /// </summary>
    [Fact]
    public void Creating_an_object_character_or_scene_logs_its_type()
    {
        var made = new SceneObject("Made");
        made.Add<DIYObject>(item => item.Initialize("Cat#1", DiyObjectType.Edible, []));
        ObjectCreator.Announce(made);
        BGPicker.AnnounceCreated(null!, DiyObjectType.PresetCharacter);
        DIYSceneCoordinator.AnnounceCreated("Moon base");
        Assert.Equal(["Food", "PresetCharacter", "Scene"], Reports.Events.Select(static line => line.Split('"')[1]));
    }

    /// <summary>
    /// `kind` is the sub_type of the last uploaded object, and null means that a scene was uploaded
    /// instead. For a scene, the id in the answer must equal the scene_id 17, so 18 logs nothing. A
    /// failed transfer logs nothing even if the type is known.
    /// </summary>
    [Theory]
    [InlineData(false, "Holdable", "17", "SmallObject")]
    [InlineData(false, "Nonsense", "17", null)]
    [InlineData(false, null, "17", "Scene")]
    [InlineData(false, null, "18", null)] // the answer belongs to another scene
    [InlineData(true, "Holdable", "17", null)]
    public void Only_successful_uploads_of_known_types_are_logged(bool hasFailed, string? kind, string answeredId, string? expectedType)
    {
        // Both records are static and keep what an earlier case left, so each case sets both.
        CreateObjectUploadData.LastObjectUploadedData = kind is null ? null : new DIYObjectUploadData { sub_type = kind };
        GenerateSceneUploadData.LastuploadedSceneData = new GenerateSceneUploadData.SceneData { scene_id = "17" };
        DIYObjectUploader.Announce(new TransferResult($$"""{ "status": "ok", "diy_object_id": "{{answeredId}}" }""", hasFailed));
        Assert.Equal(expectedType is null ? [] : [$"diy_object_uploaded diy_type=\"{expectedType}\""], Reports.Events);
    }

    /// <summary>
    /// The services become ready only some frames after the component is added; an event logged
    /// straight away would be dropped.
    /// </summary>
    private void StartServices()
    {
        new SceneObject("Services").Add<PlatformServicesInit>();
        game.RunFrames(3);
    }

    /// <summary>
    /// Collecting starts normally, so the service counts as ready and the failure comes from
    /// LogEvent itself.
    /// </summary>
    private sealed class BrokenAnalytics : IAnalytics
    {
        public void StartCollecting() { }

        public void LogEvent(string name, IReadOnlyList<KeyValuePair<string, object>> parameters) => throw new IOException("no network");
    }

    /// <summary>
    /// Each check returns the status of that moment. Changing Status later doesn't alter a result
    /// already given, so the game must check again to notice.
    /// </summary>
    private sealed class LatePlatform : IPlatformServices
    {
        public DependencyStatus Status { get; set; } = DependencyStatus.Unavailable;

        public Load<DependencyStatus> CheckDependencies() => Loads.FromResult(Status);

        public Load<string> RequestInstallationToken() => Loads.FromException<string>(new IOException("no network"));
    }
}

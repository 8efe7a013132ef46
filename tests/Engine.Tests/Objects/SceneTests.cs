/*
 * Checks how scenes replace, join and leave each other by comparing the lines that recorder
 * components and scene events write to one static log. xUnit creates a new instance for each test,
 * so the constructor resets the log and registers the test scenes before any of them is loaded. A
 * test then loads scenes, runs frames by hand and takes the lines. Taking them empties the log, so
 * a later comparison sees only what has happened since.
 */
using Engine.Drawing;
using Engine.Objects;
using Engine.Platform;
using Engine.Storage;
using Engine.Tests.Platform;

namespace Engine.Tests.Objects;

public sealed class SceneTests : IDisposable
{
    private readonly HeadlessGame game = new();
    /// <summary>
    /// Maps a scene's name to the delegate that fills it. Some tests append a creator with +=,
    /// which runs after the ones given here, so Door and Lamp still come first.
    /// </summary>
    private readonly TestScenes scenes = new()
    {
        ["Home"] = scene =>
        {
            new SceneObject("Door", scene).Add<Recorder>();
            new SceneObject("Lamp", scene).Add<Recorder>();
        },
        ["Garden"] = scene => new SceneObject("Tree", scene).Add<Recorder>(),
    };

    public SceneTests()
    {
        Recorder.Reset();
        Scenes.Source = scenes;
        Scenes.ActiveChanged += scene => Recorder.Record($"{scene} is active");
        Scenes.Loaded += scene => Recorder.Record($"{scene} is loaded");
    }

    public void Dispose() => game.Dispose();

    [Fact]
    public void The_old_scene_is_gone_before_the_new_one_is_created()
    {
        // The scene is built in passes: both objects are created before either is enabled, and
        // they start only after the scene has become active and loaded.
        Open("Home");
        Assert.Equal(
            ["Door created", "Lamp created", "Door enabled", "Lamp enabled", "Home is active", "Home is loaded", "Door started",
                "Lamp started"], Recorder.TakeLines());

        // Leaving a scene works object by object instead: Door is disabled and destroyed before
        // Lamp is disabled.
        Open("Garden");
        Assert.Equal(
            ["Door disabled", "Door destroyed", "Lamp disabled", "Lamp destroyed", "Tree created", "Tree enabled", "Garden is active",
                "Garden is loaded", "Tree started"],
            Recorder.TakeLines());
        Assert.Equal((null, "Garden"), (Scenes.Named("Door"), Scenes.Active.Name));
    }

    [Fact]
    public void All_objects_of_a_new_scene_can_be_found_when_the_first_is_created()
    {
        // The camera is appended, so it is the last object built. Finding it while Door reports
        // its creation proves that these reports wait until the whole scene exists.
        scenes["Home"] += scene => new SceneObject("Camera", scene).Add<Camera>();
        Recorder.Recorded += (line, _) =>
        {
            if (line == "Door created") Recorder.Record($"finds {Camera.Main?.Name} and {Scenes.All<Recorder>().Count} recorders");
        };

        Open("Home");

        Assert.Equal(["Door created", "finds Camera and 2 recorders"], Recorder.TakeLines()[..2]);
    }

    [Fact]
    public void A_kept_object_survives_a_scene_change_at_its_position()
    {
        Open("Home");
        // The radio begins as a child of an object that the scene change destroys, so keeping it
        // must also detach it from Door without losing the world position it got from there.
        var radio = new SceneObject("Radio", Scenes.Named("Door"));
        radio.Parent!.Position = new(3, 4, 5);
        radio.Add<Recorder>();
        radio.KeepAcrossScenes();
        Recorder.TakeLines();

        Open("Garden");

        // The radio was added after the last frame, so its start is still due and is the one line
        // allowed. A disabled or destroyed line would mean that it was torn down with Home.
        Assert.DoesNotContain(Recorder.TakeLines(), line => line.StartsWith("Radio") && line != "Radio started");
        Assert.Same(radio, Scenes.Named("Radio"));
        Assert.Equal(new(3, 4, 5), radio.Position);
    }

    [Fact]
    public void An_added_scene_exists_beside_the_active_scene_until_unloaded()
    {
        Open("Home");
        Recorder.TakeLines();
        Scenes.Load("Garden", add: true);
        game.Run(0.1);
        // There is no "Garden is active" line, because an added scene leaves the active one in
        // place.
        Assert.Equal(["Tree created", "Tree enabled", "Garden is loaded", "Tree started"], Recorder.TakeLines());
        Assert.Equal("Home", Scenes.Active.Name);

        Scenes.Unload(Scenes.Live.Single(scene => scene.Name == "Garden"));
        Assert.NotNull(Scenes.Named("Tree")); // the object exists until the frame ends
        game.RunFrame();

        Assert.Equal(["Tree disabled", "Tree destroyed"], Recorder.TakeLines());
        Assert.Null(Scenes.Named("Tree"));
        // Kept is listed as a live scene even though this test keeps no object.
        Assert.Equal(["Home", "Kept"], Scenes.Live.Select(scene => scene.Name));
    }

    [Fact]
    public void Settings_are_saved_when_the_scene_changes()
    {
        Settings.SetInt("Stars", 12);
        Open("Home");
        Assert.Contains("Stars", File.ReadAllText(Path.Combine(game.DataFolder, Settings.FolderName, "settings.json")));
    }

    [Fact]
    public void A_loaded_scene_waits_until_its_activation_is_allowed()
    {
        var load = Scenes.Load("Home", canActivate: false);
        // A whole second of frames produces no line, so even the creation of the objects waits for
        // the permission, not just their start.
        game.Run(1);
        Assert.False(load.IsDone);
        Assert.Empty(Recorder.TakeLines());

        load.CanActivate = true;
        game.RunFrame();
        Assert.True(load.IsDone);
        Assert.Equal("Home", Scenes.Active.Name);
    }

    [Fact]
    public void A_scene_replaced_during_its_creation_still_runs_one_frame()
    {
        scenes["Home"] += scene => new SceneObject("Busy", scene).Add<UpdateRecorder>();
        Recorder.Recorded += (line, _) =>
        {
            // Requests the next scene while Home is still reporting its creation, the earliest
            // moment at which one of its objects can do so.
            if (line == "Door created") Scenes.Load("Garden");
        };

        Scenes.Load("Home");
        game.Run(0.2);

        var lines = Recorder.TakeLines();
        // IndexOf gives -1 for a missing line. The first condition therefore fails if Busy had no
        // frame, and the second fails if Tree was not created.
        Assert.True(Array.IndexOf(lines, "Busy frame") is > 0 and var frameIndex && frameIndex < Array.IndexOf(lines, "Tree created"));
    }

    [Fact]
    public void Loading_a_scene_fails_during_another_change_or_if_the_scene_is_missing()
    {
        var first = Scenes.Load("Home");
        // The first load is still pending here, so this one is refused. The refusal is reported in
        // a later frame through HasFailed and Completed, not by an exception.
        var second = Scenes.Load("Garden");
        Assert.False(second.IsDone); // a load never ends before its caller could subscribe to it
        second.Completed += _ => Recorder.Record("answered");
        game.Run(0.1);
        Assert.Equal((false, true), (first.HasFailed, second.HasFailed));
        Assert.Contains("answered", Recorder.TakeLines());

        var third = Scenes.Load("Nowhere");
        game.Run(0.1);
        Assert.True(third.HasFailed);
        Assert.Equal("Home", Scenes.Active.Name);

        Open("Garden"); // loading works after a failure
        Assert.Equal("Garden", Scenes.Active.Name);
    }

    [Fact]
    public void Objects_created_during_scene_destruction_do_not_reach_the_next_scene()
    {
        Open("Home");
        Recorder.Recorded += (line, writer) =>
        {
            // Dust goes into the scene that is being destroyed, and Bulb becomes a child of Lamp,
            // which has just reported its own destruction. Neither may outlive the change.
            if (line == "Door destroyed") new SceneObject("Dust").Add<UpdateRecorder>();
            if (line == "Lamp destroyed") new SceneObject("Bulb", writer.Object).Add<UpdateRecorder>();
        };
        // Stands behind Door and Lamp, so the scene still has an object to destroy when the
        // handler adds the new ones.
        new SceneObject("Last").Add<Recorder>();
        Recorder.TakeLines();

        Open("Garden");
        // One more frame gives a survivor the chance to betray itself with a frame line.
        game.RunFrame();

        Assert.Empty(Scenes.All<UpdateRecorder>(inactiveToo: true));
        Assert.DoesNotContain(Recorder.TakeLines(), line => line.EndsWith("frame"));
    }

    /// <summary>
    /// Loads a scene and runs frames until it is the active one. It doesn't suit added scenes,
    /// which don't become active.
    /// </summary>
    private void Open(string name)
    {
        Scenes.Load(name);
        game.RunUntil(() => Scenes.Active.Name == name);
    }
}

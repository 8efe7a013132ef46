using Engine.Drawing;
using Engine.Objects;
using Engine.Platform;
using Engine.Storage;
using Engine.Tests.Platform;

namespace Engine.Tests.Objects;

public sealed class SceneTests : IDisposable
{
    private readonly HeadlessGame game = new();
    private readonly MadeScenes made = new()
    {
        ["Home"] = scene =>
        {
            new SceneObject("Door", scene).Add<Diary>();
            new SceneObject("Lamp", scene).Add<Diary>();
        },
        ["Garden"] = scene => new SceneObject("Tree", scene).Add<Diary>(),
    };

    public SceneTests()
    {
        Diary.Begin();
        Scenes.Source = made;
        Scenes.ActiveChanged += scene => Diary.Note($"{scene} is active");
        Scenes.Loaded += scene => Diary.Note($"{scene} is loaded");
    }

    public void Dispose() => game.Dispose();

    [Fact]
    public void The_old_scene_is_gone_before_the_new_one_is_created()
    {
        Open("Home");
        Assert.Equal(["Door created", "Lamp created", "Door enabled", "Lamp enabled", "Home is active", "Home is loaded", "Door started", "Lamp started"], Diary.Read());

        Open("Garden");
        Assert.Equal(
            ["Door disabled", "Door destroyed", "Lamp disabled", "Lamp destroyed", "Tree created", "Tree enabled", "Garden is active", "Garden is loaded", "Tree started"],
            Diary.Read());
        Assert.Equal((null, "Garden"), (Scenes.Named("Door"), Scenes.Active.Name));
    }

    [Fact]
    public void A_new_scene_finds_all_of_itself_in_its_first_creation_step()
    {
        made["Home"] += scene => new SceneObject("Camera", scene).Add<Camera>();
        Diary.Written += (line, _) =>
        {
            if (line == "Door created") Diary.Note($"finds {Camera.Main?.Name} and {Scenes.All<Diary>().Count} diaries");
        };

        Open("Home");

        Assert.Equal(["Door created", "finds Camera and 2 diaries"], Diary.Read()[..2]);
    }

    [Fact]
    public void Some_things_outlast_their_scene()
    {
        Open("Home");
        var radio = new SceneObject("Radio", Scenes.Named("Door"));
        radio.Parent!.Position = new(3, 4, 5);
        radio.Add<Diary>();
        radio.KeepAcrossScenes();
        Diary.Read();

        Open("Garden");

        Assert.DoesNotContain(Diary.Read(), line => line.StartsWith("Radio") && line != "Radio started");
        Assert.Same(radio, Scenes.Named("Radio"));
        Assert.Equal(new(3, 4, 5), radio.Position);
    }

    [Fact]
    public void Added_scenes_stand_beside_the_others_until_they_are_unloaded()
    {
        Open("Home");
        Diary.Read();
        Scenes.Load("Garden", add: true);
        game.Run(0.1);
        Assert.Equal(["Tree created", "Tree enabled", "Garden is loaded", "Tree started"], Diary.Read());
        Assert.Equal("Home", Scenes.Active.Name);

        Scenes.Unload(Scenes.Live.Single(scene => scene.Name == "Garden"));
        Assert.NotNull(Scenes.Named("Tree")); // the object exists until the frame ends
        game.RunFrame();

        Assert.Equal(["Tree disabled", "Tree destroyed"], Diary.Read());
        Assert.Null(Scenes.Named("Tree"));
        Assert.Equal(["Home", "Kept"], Scenes.Live.Select(scene => scene.Name));
    }

    [Fact]
    public void What_the_game_noted_is_written_between_scenes()
    {
        Settings.SetInt("Stars", 12);
        Open("Home");
        Assert.Contains("Stars", File.ReadAllText(Path.Combine(game.DataFolder, Settings.FolderName, "settings.json")));
    }

    [Fact]
    public void A_change_can_be_held_back()
    {
        var load = Scenes.Load("Home", mayActivate: false);
        game.Run(1);
        Assert.False(load.IsDone);
        Assert.Empty(Diary.Read());

        load.MayActivate = true;
        game.RunFrame();
        Assert.True(load.IsDone);
        Assert.Equal("Home", Scenes.Active.Name);
    }

    [Fact]
    public void Every_scene_lives_at_least_one_frame()
    {
        made["Home"] += scene => new SceneObject("Busy", scene).Add<Busy>();
        Diary.Written += (line, _) =>
        {
            if (line == "Door created") Scenes.Load("Garden");
        };

        Scenes.Load("Home");
        game.Run(0.2);

        var lines = Diary.Read();
        Assert.True(Array.IndexOf(lines, "Busy frame") is > 0 and var lived && lived < Array.IndexOf(lines, "Tree created"));
    }

    [Fact]
    public void One_change_runs_at_a_time_and_a_failure_is_told()
    {
        var first = Scenes.Load("Home");
        var second = Scenes.Load("Garden");
        Assert.False(second.IsDone); // a load never ends before its caller could subscribe to it
        second.Completed += _ => Diary.Note("answered");
        game.Run(0.1);
        Assert.Equal((false, true), (first.HasFailed, second.HasFailed));
        Assert.Contains("answered", Diary.Read());

        var third = Scenes.Load("Nowhere");
        game.Run(0.1);
        Assert.True(third.HasFailed);
        Assert.Equal("Home", Scenes.Active.Name);

        Open("Garden"); // loading works after a failure
        Assert.Equal("Garden", Scenes.Active.Name);
    }

    [Fact]
    public void Nothing_that_dying_things_leave_behind_reaches_the_next_scene()
    {
        Open("Home");
        Diary.Written += (line, writer) =>
        {
            if (line == "Door destroyed") new SceneObject("Dust").Add<Busy>();
            if (line == "Lamp destroyed") new SceneObject("Bulb", writer.Object).Add<Busy>();
        };
        new SceneObject("Last").Add<Diary>();
        Diary.Read();

        Open("Garden");
        game.RunFrame();

        Assert.Empty(Scenes.All<Busy>(inactiveToo: true));
        Assert.DoesNotContain(Diary.Read(), line => line.EndsWith("frame"));
    }

    private void Open(string name)
    {
        Scenes.Load(name);
        game.RunUntil(() => Scenes.Active.Name == name);
    }
}

using Engine.Content;
using Engine.Objects;
using Engine.Platform;
using Engine.Storage;

namespace Engine.Tests.Platform;

public sealed class HeadlessGameTests
{
    [Fact]
    public void The_next_game_finds_nothing_of_the_last_one()
    {
        int firstId;
        using (var first = new HeadlessGame())
        {
            firstId = new SceneObject("Toy").Id;
            new SceneObject("Ghost").KeepAcrossScenes();
            Scenes.Loaded += _ => throw new InvalidOperationException("I should be gone");
            Time.Scale = 0;
            Settings.SetInt("Left", 1);
            first.RunFrame();
        }
        using var second = new HeadlessGame();
        Assert.Equal(firstId, new SceneObject("Toy").Id);
        Assert.Empty(Scenes.Kept.Roots);
        Assert.False(Settings.Has("Left"));
        Scenes.Source = new MadeScenes { ["Next"] = _ => { } };
        var load = Scenes.Load("Next");
        second.RunUntil(() => load.IsDone);
        Assert.Equal(Time.Real, Time.Now, 5);
        Assert.Empty(second.Complaints);
    }

    [Fact]
    public void A_game_that_was_left_behind_ends_when_the_next_one_begins()
    {
        var forgotten = new HeadlessGame();
        using var next = new HeadlessGame();
        next.RunFrame();
        Assert.Throws<ObjectDisposedException>(forgotten.RunFrame);
        Assert.False(Directory.Exists(forgotten.DataFolder));
    }

    [Fact]
    public void A_slow_load_takes_no_time_but_one_that_the_game_holds_back_does()
    {
        using var game = new HeadlessGame();
        Scenes.Source = new MadeScenes { ["Next"] = _ => { } };
        var load = Loads.Start(() =>
        {
            Thread.Sleep(300);
            return 1;
        });
        var before = Time.Real;
        game.RunFrame();
        Assert.True(load.IsDone);
        Assert.Equal(before + 1.0 / 30, Time.Real, 5);

        Scenes.Load("Next", mayActivate: false);
        game.Run(1);
        Assert.Equal(before + 31.0 / 30, Time.Real, 5);
        Assert.True(Scenes.IsChanging);
    }

    [Fact]
    public void A_pack_that_was_downloaded_is_there_from_the_next_start_on()
    {
        using var game = new HeadlessGame();
        var assets = Directory.CreateDirectory(Path.Combine(game.DataFolder, "Packs", "Tea", "assets"));
        File.WriteAllText(Path.Combine(assets.FullName, "tea.json"), """{ "Blend": { "Rose": { "taste": "sweet" } } }""");
        game.Restart();
        Assert.Equal("sweet", Assets.Get<Content.Blend>("Rose").Taste);
    }

    [Fact]
    public void What_comes_from_afar_takes_its_time_and_can_be_cancelled()
    {
        using var game = new HeadlessGame();
        using var cancellation = new CancellationTokenSource();
        var (reply, answer) = (new TaskCompletionSource<int>(), new TaskCompletionSource<int>());
        var asked = Loads.Follow(reply.Task, cancellation: cancellation.Token, isLong: true);
        var other = Loads.Follow(answer.Task, isLong: true);
        game.Run(0.2);
        Assert.False(asked.IsDone);
        cancellation.Cancel();
        answer.SetResult(7);
        game.RunFrame();
        Assert.Equal((true, 7), (asked.HasFailed, other.Result));
    }

    [Fact]
    public void Whoever_follows_a_link_begins_where_it_leads()
    {
        using var game = new HeadlessGame(new MadeGame(new MadeScenes { ["Home"] = _ => { }, ["Garden"] = _ => { } }, "Home", linked: "Garden"));
        game.Run(0.2);
        Assert.Equal("Garden", Scenes.Active.Name);
        Assert.Empty(game.Complaints);
    }

    [Fact]
    public void A_scene_that_no_longer_exists_gives_way_to_the_usual_one()
    {
        using var game = new HeadlessGame(new MadeGame(new MadeScenes { ["Home"] = _ => { } }, "Home"), new GameOptions { Scene = "Burnt down" });
        game.Run(0.2);
        Assert.Equal("Home", Scenes.Active.Name);
    }
}

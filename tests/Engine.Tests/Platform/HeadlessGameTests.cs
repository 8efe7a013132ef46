/*
 * Pins down what other tests rely on when they run a game without a window: a clean start, game
 * time that doesn't depend on the computer's speed, and proper handling of loads, restarts and
 * start scenes. Much of the engine's state is static (scenes, time, settings), so only one game
 * can run at a time and a new one has to reset what the last one left. Tests advance the game
 * themselves, by single frames, by seconds or until a condition holds.
 */
using Engine.Content;
using Engine.Objects;
using Engine.Platform;
using Engine.Storage;

namespace Engine.Tests.Platform;

public sealed class HeadlessGameTests
{
    [Fact]
    public void A_new_headless_game_starts_without_any_state_of_the_last_game()
    {
        new HeadlessGame().Dispose(); // resets the ids, which tests without a game may have used
        int firstId;
        using (var first = new HeadlessGame())
        {
            // Made first in both games, so equal ids show that counting starts over.
            firstId = new SceneObject("Toy").Id;
            new SceneObject("Ghost").KeepAcrossScenes();
            Scenes.Loaded += _ => throw new InvalidOperationException("I should be gone");
            // If this scale outlived the game, Time.Now would stand still in the second one and
            // fall behind Time.Real.
            Time.Scale = 0;
            Settings.SetInt("Left", 1);
            first.RunFrame();
        }

        using var second = new HeadlessGame();
        Assert.Equal(firstId, new SceneObject("Toy").Id);
        Assert.Empty(Scenes.Kept.Roots);
        Assert.False(Settings.Has("Left"));

        Scenes.Source = new TestScenes { ["Next"] = _ => { } };
        // Loading a scene would call the throwing handler if it were still attached.
        var load = Scenes.Load("Next");
        second.RunUntil(() => load.IsDone);
        Assert.Equal(Time.Real, Time.Now, 5);
        Assert.Empty(second.Problems);
    }

    [Fact]
    public void Starting_a_headless_game_ends_a_game_that_was_not_disposed()
    {
        // Deliberately left undisposed: starting the next game has to end it and delete its data
        // folder.
        var forgotten = new HeadlessGame();
        using var next = new HeadlessGame();
        next.RunFrame();
        Assert.Throws<ObjectDisposedException>(forgotten.RunFrame);
        Assert.False(Directory.Exists(forgotten.DataFolder));
    }

    [Fact]
    public void A_frame_waits_for_slow_loads_but_not_for_a_scene_that_is_held_back()
    {
        using var game = new HeadlessGame();
        Scenes.Source = new TestScenes { ["Next"] = _ => { } };
        var load = Loads.Start(() =>
        {
            // Far longer than a frame of 1/30 second, yet the game's clock may advance by just one
            // frame while RunFrame waits for the load.
            Thread.Sleep(300);
            return 1;
        });
        var before = Time.Real;
        game.RunFrame();
        Assert.True(load.IsDone);
        Assert.Equal(before + 1.0 / 30, Time.Real, 5);

        // This load can't finish until it is allowed to activate, so waiting for it would hang the
        // frame. One second adds 30 frames to the one above, which makes 31/30.
        Scenes.Load("Next", canActivate: false);
        game.Run(1);
        Assert.Equal(before + 31.0 / 30, Time.Real, 5);
        Assert.True(Scenes.IsChanging);
    }

    [Fact]
    public void A_downloaded_pack_is_available_after_a_restart()
    {
        using var game = new HeadlessGame();
        // The pack is written while the game runs and is looked up only after the restart. In the
        // JSON, the outer key names the asset's type and the next one the asset.
        var assets = Directory.CreateDirectory(Path.Combine(game.DataFolder, "Packs", "Tea", "assets"));
        File.WriteAllText(Path.Combine(assets.FullName, "tea.json"), """{ "Blend": { "Rose": { "taste": "sweet" } } }""");
        game.Restart();
        Assert.Equal("sweet", Assets.Get<Content.Blend>("Rose").Taste);
    }

    [Fact]
    public void Long_loads_do_not_block_frames_and_can_be_cancelled()
    {
        using var game = new HeadlessGame();
        using var cancellation = new CancellationTokenSource();
        // Never completed, so only the token can end the load that follows it.
        var endless = new TaskCompletionSource<int>();
        var finite = new TaskCompletionSource<int>();
        var cancelledLoad = Loads.Follow(endless.Task, cancellation: cancellation.Token, isLong: true);
        var finishedLoad = Loads.Follow(finite.Task, isLong: true);

        // Frames go on although both loads are pending, because they are marked as long. An
        // ordinary load would hold up the first frame.
        game.Run(0.2);
        Assert.False(cancelledLoad.IsDone);

        cancellation.Cancel();
        finite.SetResult(7);
        game.RunFrame();
        Assert.Equal((true, 7), (cancelledLoad.HasFailed, finishedLoad.Result));
    }

    [Fact]
    public void A_game_started_with_a_link_opens_the_linked_scene()
    {
        // TestGame loads the linked scene itself when it starts, and that has to win over the
        // first scene, Home.
        using var game = new HeadlessGame(new TestGame(
            new TestScenes { ["Home"] = _ => { }, ["Garden"] = _ => { } }, "Home", linked: "Garden"));
        game.Run(0.2);
        Assert.Equal("Garden", Scenes.Active.Name);
        Assert.Empty(game.Problems);
    }

    [Fact]
    public void A_missing_start_scene_is_replaced_by_the_default_scene()
    {
        // The options ask for a scene that the source doesn't have, so the game has to fall back
        // on its own first scene.
        using var game = new HeadlessGame(
            new TestGame(new TestScenes { ["Home"] = _ => { } }, "Home"), new GameOptions { Scene = "Burnt down" });
        game.Run(0.2);
        Assert.Equal("Home", Scenes.Active.Name);
    }
}

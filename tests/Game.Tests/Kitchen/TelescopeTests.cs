/*
 * Plays one scene in a headless game and checks its telescope view: which birds count as found,
 * when they are replaced, where the camera looks, and what happens to input when the view opens,
 * closes or loses its telescope. The constructor loads the scene and collects the names of
 * unlocked items in a set, then each test drives the game with scripted taps and drags. xUnit
 * creates a new instance for each test, so game, clock and set start fresh, and Dispose fails a
 * test whose game has reported problems.
 */
using System.Numerics;
using Engine.Animation;
using Engine.Drawing;
using Engine.Objects;
using Engine.Platform;
using Game.App.Touch;
using Game.Kitchen.Collections;
using Game.Kitchen.FullScreen;
using Game.Tests.App;
using Game.Tests.Behaviours;

namespace Game.Tests.Kitchen;

public sealed class TelescopeTests : IDisposable
{
    private const double Second = 1 / 60.0; // in minutes, for TestClock.Advance

    private readonly HeadlessGame game = new(
        new DollsHouse(), new GameOptions { Scene = "Serialized_GrandmaDownstairs", ContentFolders = [Playroom.GameContent] });
    private readonly TestClock clock = new();
    private readonly HashSet<string> found = [];

    public TelescopeTests()
    {
        game.Play("scene Serialized_GrandmaDownstairs");
        CollectionsListOverlay.Instance!.onItemUnlockedEvent += (name, _, _) => found.Add(name);
    }

    /// <summary>
    /// Searches the scene again on each access, so a list kept in a variable is a snapshot to
    /// compare with later ones.
    /// </summary>
    private static List<SceneObject> Birds =>
    [
        .. Scenes.All<Animator>(inactiveToo: true).Where(animator => animator.Name.StartsWith("Bird_", StringComparison.Ordinal))
            .Select(animator => animator.Object)
    ];

    public void Dispose()
    {
        Assert.Empty(game.Problems);
        game.Dispose();
    }

    [Fact]
    public void Birds_are_found_only_when_they_are_visible_in_the_telescope()
    {
        Open();
        Assert.Equal(6, Birds.Count);
        Assert.Empty(found);
        game.Run(1.2); // two of the birds have landed
        Assert.InRange(found.Count, 1, 2);
        // Kept to show that drags with the view closed unlock nothing more.
        var seen = found.Count;
        Close();
        // Dragging in the room must not move the landscape.
        game.Play("drag WoolBall to 12 -4.5, wait 0.5, drag WoolBall to 21 -4.5, wait 0.5");
        Assert.Equal(seen, found.Count);
        Open();
        // Sweeps the landscape both ways: the pointer covers 4 × 4 = 16 units to the right, then 8
        // × 4 = 32 to the left.
        for (var i = 0; i < 4; i++) game.Play("press at 13 0, move 17 1, release, wait 0.1");
        for (var i = 0; i < 8; i++) game.Play("press at 17 0, move 13 0, release, wait 0.1");
        game.Run(0.5);
        Assert.Equal(Birds.Select(bird => bird.Name["Bird_".Length..]).ToHashSet(), found);
    }

    [Fact]
    public void Birds_leave_after_two_minutes_and_new_birds_come_after_a_pause()
    {
        Open();
        var first = Birds;
        Close();
        // 60 seconds keep the first birds, 60 + 61 = 121 pass the two minutes, and another 31
        // outlast the pause.
        clock.Advance(60 * Second);
        Open();
        Assert.Equal(first, Birds);
        Close();
        clock.Advance(61 * Second);
        Open();
        Assert.Empty(Birds);
        Close();
        clock.Advance(31 * Second);
        Open();
        Assert.Equal(6, Birds.Count);
    }

    [Fact]
    public void The_telescope_view_stays_in_the_middle_when_the_window_is_resized()
    {
        Open();
        game.Resize(new Vector2(1700, 720));
        game.Run(0.1);
        Assert.Equal(Camera.Main!.View.Center, Scenes.First<TelescopeFullScreenController>()!.Object.Position.Flat());
    }

    [Fact]
    public void Items_in_the_place_cannot_be_dragged_while_the_telescope_view_is_open()
    {
        Open();
        var ball = Scenes.Named("WoolBall")!;
        var before = ball.Position;
        game.Play("press at 14.4 -4.4, move 17 -2, release, wait 0.5");
        Assert.Equal(before, ball.Position);
        Close();
        // The same ball moves once the view is closed, so it was the view that held it in place
        // before.
        game.Play("drag WoolBall to 17 -4.5, wait 0.5");
        Assert.NotEqual(before, ball.Position);
    }

    [Fact]
    public void The_telescope_view_closes_if_the_telescope_is_destroyed_or_the_place_changes()
    {
        var dismissals = 0;
        FullScreenInteractionCoordinator.OnFullScreenInteractionDismissedEvent += () => dismissals++;
        Open();
        Scenes.Named("Telescope")!.Destroy();
        game.Run(0.1);
        Assert.Equal(
            (false, 1, true),
            (FullScreenInteractionCoordinator.IsShowingInteraction, dismissals, InputHandler.Instance!.EnableInputs));
        // The telescope is gone and can't be tapped, so the first trigger left in the scene opens
        // a view.
        Scenes.First<FullScreenTrigger>()!.Show();
        Assert.True(FullScreenInteractionCoordinator.IsShowingInteraction);
        game.Play("scene Serialized_Cafe");
        Assert.Equal((false, true), (FullScreenInteractionCoordinator.IsShowingInteraction, InputHandler.Instance!.EnableInputs));
    }

    private void Open() => game.Play("tap Telescope, wait 0.1");

    private void Close() => game.Play("tap FullScreen/Away, wait 0.1");
}

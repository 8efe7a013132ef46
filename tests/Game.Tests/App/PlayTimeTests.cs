/*
 * Measures play time per visit, in total and for the review prompt. Two kinds of time are
 * involved: clock.Advance moves the clock by minutes, while game.Run lets the game itself run for
 * seconds. The trackers write their results to Settings when a scene is left or the game restarts,
 * so tests do one of these before they read a value.
 */
using Engine.Storage;
using Game.App.Services;

namespace Game.Tests.App;

public sealed class PlayTimeTests : IDisposable
{
    private const string Scene = """
        {
          "extends": "stage",
          "#Services": {
            "PlatformServicesInit": {}, "SceneChangeEvents": {}, "GamePlayTimeTracker": { "scenesToPauseTimerIn": ["Workshop"] }
          }
        }
        """;

    /// <summary>
    /// Workshop has the same services as Here, so it can bring a tracker of its own; There is a
    /// bare stage.
    /// </summary>
    private readonly SmallGame game = new(Scene, otherScenes: [("There", "{ \"extends\": \"stage\" }"), ("Workshop", Scene)]);
    private readonly TestClock clock = new();

    public void Dispose() => game.Dispose();

    [Fact]
    public void The_play_time_of_a_visit_excludes_its_last_pause()
    {
        game.Play("scene There");
        clock.Advance(2);
        TakeBreak(7); // only the last break of a visit is subtracted
        clock.Advance(1.5);
        TakeBreak(30);
        game.Play("scene Here");
        // The visit lasts 2 + 7 + 1.5 + 30 = 40.5 minutes. Without the last break of 30 that
        // leaves 10.5 minutes, which the event below reports as 630 seconds.
        Assert.Equal("00:10:30", Settings.GetText("TIME_PLAYED_There"));
        Assert.Equal(
            ["scene_change scene_name=\"There\"", "scene_played_event scene_name=\"There\" time_played_in_scene=630",
                "scene_change scene_name=\"Here\""], Reports.Events.TakeLast(3));
        game.Play("scene There");
        clock.Advance(1);
        game.Play("scene There"); // loading the same scene again restarts its time without an event
        clock.Advance(4);
        game.Play("scene Here");
        // The minute before the reload is dropped, and the 4 minutes replace the 10:30 of the
        // earlier visit instead of being added to it.
        Assert.Equal("00:04:00", Settings.GetText("TIME_PLAYED_There"));
    }

    [Fact]
    public void The_total_play_time_continues_after_a_restart()
    {
        Settings.SetText("TOTAL_TIME_PLAYED", "1.02:00:00");
        game.Restart(); // the timer was never started, so the total stays
        Assert.Equal("1.02:00:00", Settings.GetText("TOTAL_TIME_PLAYED"));
        GamePlayTimeTracker.Instance!.StartMainGameTimer();
        game.Run(2);
        // A second start must not begin the count again. Both runs of 2 seconds are added to the
        // stored day and 2 hours, which gives just under 4 seconds more.
        GamePlayTimeTracker.Instance.StartMainGameTimer();
        game.Run(2);
        game.Restart();
        Assert.StartsWith("1.02:00:03.9", Settings.GetText("TOTAL_TIME_PLAYED"));
    }

    [Theory]
    [InlineData("Here", "00:00:07")]
    [InlineData("Workshop", "00:00:00")] // time in the workshop doesn't count as playing
    public void Only_play_time_in_the_foreground_counts_towards_the_review_prompt(string scene, string time)
    {
        if (scene != "Here")
        {
            // Removes the tracker that came with Here, so that the one in Workshop takes over. The
            // stored time is then deleted, so nothing counted before the second load remains.
            GamePlayTimeTracker.Instance!.Object.Destroy();
            game.Play($"scene {scene}");
            Settings.Delete(GamePlayTimeTracker.GAMEPLAY_TIME_STORED_SETTING_KEY);
            game.Play($"scene {scene}");
        }
        else game.Restart();
        game.Run(3.5);
        TakeBreak(5);
        game.Run(4.5);
        // The restart makes the game store its time. In Here, the two runs of 3.5 and 4.5 seconds
        // are stored as 7 seconds, and the break of 5 minutes adds nothing.
        game.Restart();
        Assert.Equal(time, Settings.GetText(GamePlayTimeTracker.GAMEPLAY_TIME_STORED_SETTING_KEY));
    }

    /// <summary>
    /// The clock moves while the game is paused and no frame runs, so the minutes belong entirely
    /// to the break.
    /// </summary>
    private void TakeBreak(double minutes)
    {
        game.Pause();
        clock.Advance(minutes);
        game.Resume();
    }
}

/*
 * Checks that loads and queued actions are handed over in the next frame, whether the result was
 * known at once, worked out elsewhere or is an exception. Completion handlers write to the static
 * Recorder, and RunFrame is the point at which they are called.
 */
using Engine.Objects;
using Engine.Platform;

namespace Engine.Tests.Objects;

public sealed class LoadTests : IDisposable
{
    private readonly HeadlessGame game = new();

    public LoadTests() => Recorder.Reset();

    public void Dispose() => game.Dispose();

    [Fact]
    public void Loads_complete_in_the_next_frame_and_never_within_the_call()
    {
        var known = Loads.FromResult("known");
        var worked = Loads.Start(() => "worked out");
        var failed = Loads.FromException<string>(new FileNotFoundException("no such thing"));
        Thread.Sleep(20); // the work is done, but its result is only handed over in the next frame
        foreach (var load in new[] { known, worked, failed })
        {
            Assert.False(load.IsDone);
            // A failed load has no result, so its line is the message of the exception. Handlers
            // added after the work is done are still called, because completion waits for the
            // frame.
            load.Completed += _ => Recorder.Record(load.Result ?? load.Failure!.Message);
        }

        game.RunFrame();

        Assert.Equal(["known", "worked out", "no such thing"], Recorder.TakeLines());
        Assert.Equal((false, true, null), (known.HasFailed, failed.HasFailed, failed.Result));
    }

    [Fact]
    public void An_exception_in_a_queued_action_does_not_keep_the_next_one_from_running()
    {
        // Both actions run in the same frame; the exception of the first ends up in the game's
        // problems.
        Loads.RunNextFrame(() => throw new InvalidOperationException("broken"));
        Loads.RunNextFrame(() => Recorder.Record("next"));

        game.RunFrame();

        Assert.Equal(["next"], Recorder.TakeLines());
        Assert.Contains("broken", Assert.Single(game.Problems));
    }

    [Fact]
    public void A_load_started_in_a_completion_handler_completes_a_frame_later()
    {
        var first = Loads.FromResult(1);
        Load? second = null;
        // This load is made while the frame is completing others, and it has to wait for the next
        // one. Otherwise a chain of such handlers could hold up a single frame.
        first.Completed += _ => second = Loads.FromResult(2);

        game.RunFrame();
        Assert.False(second!.IsDone);
        game.RunFrame();
        Assert.True(second.IsDone);
    }
}

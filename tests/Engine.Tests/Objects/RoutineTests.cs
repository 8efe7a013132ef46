/*
 * Checks when routines run, how long each kind of wait lasts and how a routine ends. A routine is
 * an iterator that runs within StartRoutine up to its first wait and is then resumed by the frames
 * and steps of the game. Most waits are measured by what the iterator records once it goes on. The
 * tests on endings check that its finally block runs, whether it is stopped, fails or loses its
 * object.
 */
using Engine.Objects;
using Engine.Platform;

namespace Engine.Tests.Objects;

public sealed class RoutineTests : IDisposable
{
    private readonly HeadlessGame game = new();
    private readonly Worker worker;

    public RoutineTests()
    {
        Recorder.Reset();
        worker = new SceneObject("Worker").Add<Worker>();
    }

    public void Dispose() => game.Dispose();

    [Fact]
    public void Starting_a_routine_runs_it_up_to_its_first_wait()
    {
        // StartRoutine returns the handle only after the first part of Work has run, so Work still
        // sees null there and the real handle after its wait.
        Routine? handle = null;

        handle = worker.StartRoutine(Work());
        Assert.Equal(["begins without a handle"], Recorder.TakeLines());
        game.RunFrame();
        Assert.Equal(["goes on with one"], Recorder.TakeLines());
        Assert.True(handle.IsDone);

        IEnumerator<Wait> Work()
        {
            Recorder.Record(handle is null ? "begins without a handle" : "too late");
            yield return Wait.Frame;
            Recorder.Record(handle is null ? "too early" : "goes on with one");
        }
    }

    [Theory]
    [InlineData("frame", 1)]
    [InlineData("end of frame", 1)]
    [InlineData("no seconds", 0)]
    [InlineData("a tenth of a second", 3)]
    [InlineData("a tenth of a real second", 3)]
    [InlineData("something true", 0)]
    [InlineData("two frames", 2)]
    [InlineData("something that ended", 0)]
    [InlineData("a load", 1)]
    public void Each_kind_of_wait_takes_the_expected_number_of_frames(string kind, int frames)
    {
        // A wait of zero seconds is over at once, so this routine has already ended when Work
        // waits for it.
        var ended = worker.StartRoutine(WaitOnce(Wait.Seconds(0)));
        var startFrame = Time.Frame;
        // If Work never got past its wait, the difference below would be negative and fit no case.
        long endFrame = -1;
        worker.StartRoutine(Work());

        // One second is more than the longest of the waits needs.
        game.Run(1);

        Assert.Equal(frames, endFrame - startFrame);

        IEnumerator<Wait> Work()
        {
            // The wait begins between two frames, so the next frame is one away.
            yield return kind switch
            {
                "frame" => Wait.Frame,
                "end of frame" => Wait.EndOfFrame,
                "no seconds" => Wait.Seconds(0),
                "a tenth of a second" => Wait.Seconds(0.1),
                "a tenth of a real second" => Wait.RealSeconds(0.1),
                "something true" => Wait.Until(() => true),
                "two frames" => Wait.While(() => Time.Frame < startFrame + 2),
                "something that ended" => ended,
                _ => Loads.FromResult(1),
            };
            // For "two frames" started in frame 5, the condition first fails in frame 7, which
            // gives 7 - 5 = 2.
            endFrame = Time.Frame;
        }
    }

    [Fact]
    public void A_wait_started_in_a_step_ends_in_the_next_frame_or_step()
    {
        // The action runs in the first of the frame's two steps. The step wait therefore ends in
        // the second step of the same frame, while the frame wait does not count the frame it
        // began in.
        new SceneObject("Starter").Add<NextStepAction>().Run = () =>
        {
            var startFrame = Time.Frame;
            var startStep = Time.StepCount;
            worker.StartRoutine(RecordAfter(Wait.Frame, () => $"frame +{Time.Frame - startFrame}"));
            worker.StartRoutine(RecordAfter(Wait.Step, () => $"step +{Time.StepCount - startStep}"));
        };

        game.RunFrame();
        Assert.Equal(["step +1"], Recorder.TakeLines());
        game.RunFrame();
        Assert.Equal(["frame +1"], Recorder.TakeLines());
    }

    [Fact]
    public void Only_real_time_waits_end_while_game_time_is_stopped()
    {
        Time.Scale = 0;
        worker.StartRoutine(RecordAfter(Wait.Seconds(0.1), () => "game"));
        worker.StartRoutine(RecordAfter(Wait.RealSeconds(0.1), () => "real"));

        // Real time goes on here although the scale is 0, so only the second wait can end.
        game.Run(1);

        Assert.Equal(["real"], Recorder.TakeLines());
    }

    [Theory]
    [InlineData("stopped")]
    [InlineData("all stopped")]
    [InlineData("failed")]
    [InlineData("owner destroyed")]
    [InlineData("component destroyed")]
    [InlineData("object deactivated")]
    [InlineData("parent deactivated")]
    public void Any_end_of_a_routine_runs_its_finally_block_and_resumes_waiting_routines(string way)
    {
        var parent = new SceneObject("Parent");
        var owner = new SceneObject("Owner", parent).Add<Worker>();
        var routine = owner.StartRoutine(Work());
        // The waiting routine belongs to another object, so it outlives whatever happens to the
        // owner.
        worker.StartRoutine(RecordAfter(routine, () => "went on"));
        // Brings Work to its second wait, still inside the try block. "failed" has no branch
        // below, because Work then throws by itself in the next frame.
        game.RunFrame();
        Assert.Empty(Recorder.TakeLines());

        if (way == "stopped") owner.StopRoutine(routine);
        else if (way == "all stopped") owner.StopAllRoutines();
        else if (way == "owner destroyed") owner.Object.Destroy();
        else if (way == "component destroyed") owner.Destroy();
        else if (way == "object deactivated") owner.Object.Active = false;
        else if (way == "parent deactivated") parent.Active = false;
        game.Run(0.1);

        // The finally block runs before the waiting routine is resumed. The wait of 100 seconds is
        // far longer than this run, so only a real end can give these lines.
        Assert.Equal(["answered", "went on"], Recorder.TakeLines());
        Assert.True(routine.IsDone);

        IEnumerator<Wait> Work()
        {
            try
            {
                yield return Wait.Frame;
                yield return Wait.Frame;
                if (way == "failed") throw new InvalidOperationException("as planned");
                yield return Wait.Seconds(100);
                Recorder.Record("never");
            }
            finally { Recorder.Record("answered"); }
        }
    }

    [Fact]
    public void Disabling_a_component_keeps_its_routines_but_hiding_its_object_ends_them()
    {
        // Enabled stops the updates of the component but not its routines, unlike the Active of
        // its object.
        worker.StartRoutine(RecordAfter(Wait.Frame, () => "goes on"));
        worker.Enabled = false;
        game.RunFrame();
        Assert.Equal(["goes on"], Recorder.TakeLines());

        worker.StartRoutine(RecordAfter(Wait.Frame, () => "never"));
        worker.Object.Active = false;
        // Switched on again at once, before any frame, to show that the routine ended with the
        // hiding itself and is not picked up again.
        worker.Object.Active = true;
        game.Run(0.2);
        Assert.Empty(Recorder.TakeLines());
    }

    [Fact]
    public void A_routine_started_in_OnDisabled_survives_if_the_object_is_reactivated()
    {
        // The new routine starts while the deactivation is still under way, and must not be ended
        // along with the older ones.
        worker.Object.Add<Reactivator>();
        worker.Object.Active = false;
        game.RunFrame();
        Assert.Equal(["still here"], Recorder.TakeLines());
    }

    [Fact]
    public void A_routine_that_deactivates_its_own_object_ends_at_its_next_wait()
    {
        worker.StartRoutine(Work());
        game.Run(0.2);

        Assert.Equal(["switches off", "cleans up"], Recorder.TakeLines());

        IEnumerator<Wait> Work()
        {
            try
            {
                yield return Wait.Frame;
                // The code is running at this moment, so it goes on to the next yield. There the
                // routine ends, and its finally block runs.
                worker.Object.Active = false;
                Recorder.Record("switches off");
                yield return Wait.Frame;
                Recorder.Record("never");
            }
            finally { Recorder.Record("cleans up"); }
        }
    }

    [Fact]
    public void A_wait_condition_can_stop_its_own_routine()
    {
        var checks = 0;
        var waiting = worker.StartRoutine(Work());
        game.Run(0.2);

        // The condition is checked once within StartRoutine and once in the first frame. The
        // second check stops the routine, so there is no third.
        Assert.Equal((2, true), (checks, waiting.IsDone));
        Assert.Equal(["cleans up"], Recorder.TakeLines());
        Assert.Empty(game.Problems);

        IEnumerator<Wait> Work()
        {
            try
            {
                yield return Wait.Until(() =>
                {
                    if (++checks == 2) worker.StopAllRoutines();
                    // Returns true in the very check that stops the routine. The stop has to win,
                    // or "never" would be recorded.
                    return checks == 2;
                });
                Recorder.Record("never");
            }
            finally { Recorder.Record("cleans up"); }
        }
    }

    [Fact]
    public void Starting_a_routine_on_an_inactive_object_is_reported_and_does_nothing()
    {
        worker.Object.Active = false;

        // The iterator is not even begun, and the caller gets a routine that is already done
        // instead of null.
        var routine = worker.StartRoutine(RecordAfter(Wait.Frame, () => "never"));

        Assert.True(routine.IsDone);
        Assert.Contains("Worker.Worker", Assert.Single(game.Problems));
    }

    private static IEnumerator<Wait> WaitOnce(Wait wait)
    {
        yield return wait;
    }

    /// <summary>
    /// The line comes from a function that is called after the wait, so it can show the frame or
    /// step in which the routine went on.
    /// </summary>
    private static IEnumerator<Wait> RecordAfter(Wait wait, Func<string> line)
    {
        yield return wait;
        Recorder.Record(line());
    }

    private sealed class Reactivator : Component
    {
        protected override void OnDisabled()
        {
            // Has to come first, as a routine cannot be started on an inactive object.
            Object.Active = true;
            StartRoutine(RecordAfter(Wait.Frame, () => "still here"));
        }
    }
}

/*
 * Checks the order of work within a frame, the game and real clocks, and that a running game
 * allocates no memory. The tests drive frames by hand, and the private components write to the
 * shared log or keep the engine busy. The expected numbers rest on frames of 1/30 second and steps
 * of 1/60 second, which makes two steps a frame.
 */
using System.Numerics;
using Engine.Drawing;
using Engine.Objects;
using Engine.Physics;
using Engine.Platform;
using Engine.Tests.Physics;

namespace Engine.Tests.Objects;

public sealed class TimeTests : IDisposable
{
    private readonly HeadlessGame game = new();

    public TimeTests() => Recorder.Reset();

    public void Dispose() => game.Dispose();

    [Fact]
    public void The_phases_of_a_frame_run_in_a_fixed_order()
    {
        Boxes.Add(0, 0, isTrigger: true).Object.Add<PhaseRecorder>();
        // The second trigger overlaps the first, which gives the recorder a contact to report.
        Boxes.Add(0, 0, isTrigger: true);
        GameLoop.Drawing = () => Recorder.Record("drawing");
        // The first frame starts the component and its routines and enters the contact. Only from
        // the second frame on does each phase repeat, so the lines of the first are dropped.
        game.RunFrame();
        Recorder.TakeLines();

        game.RunFrame();

        string[] step = ["step", "contact", "routine after the step"];
        // Contacts and step routines belong to each step and so appear twice, while the other
        // phases run once for the frame.
        Assert.Equal([.. step, .. step, "frame", "routine after the frame", "late", "drawing", "routine at the end"], Recorder.TakeLines());
    }

    [Fact]
    public void Components_are_updated_by_frame_order_and_then_by_order_of_creation()
    {
        new SceneObject("A").Add<NameRecorder>();
        new SceneObject("B").Add<DragNameRecorder>();
        new SceneObject("C").Add<InputNameRecorder>();
        new SceneObject("D").Add<NameRecorder>();
        new SceneObject("E").Add<InterfaceNameRecorder>();
        new SceneObject("F").Add<InputNameRecorder>();

        game.RunFrame();

        // The order is Interface, Input, Drag and then components without an attribute. C and F
        // share a place, as do A and D, so the earlier created one goes first.
        Assert.Equal(["E", "C", "F", "B", "A", "D"], Recorder.TakeLines());
    }

    [Fact]
    public void Game_time_follows_the_scale_and_real_time_does_not()
    {
        var now = Time.Now;
        var real = Time.Real;
        var steps = Time.StepCount;
        game.Run(1);
        Assert.Equal((1, 1, 60), (Time.Now - now, Time.Real - real, Time.StepCount - steps), AreClose);

        now = Time.Now;
        real = Time.Real;
        steps = Time.StepCount;
        Time.Scale = 0.5f;
        game.Run(1);
        // At half speed, one real second holds half a second of game time and so 30 steps of 1/60
        // second.
        Assert.Equal((0.5, 1, 30), (Time.Now - now, Time.Real - real, Time.StepCount - steps), AreClose);

        now = Time.Now;
        steps = Time.StepCount;
        Time.Scale = 0;
        game.Run(1);
        // Exact equality is right here, since a stopped clock adds nothing that could be rounded.
        Assert.Equal((now, steps), (Time.Now, Time.StepCount));
        Assert.Equal((0, 1f / 30), (Time.Delta, Time.RealDelta));
    }

    [Theory]
    [InlineData(3600)]
    [InlineData(0)]
    [InlineData(-5)]
    [InlineData(float.NaN)]
    public void An_implausible_frame_length_counts_as_one_ordinary_frame(float seconds)
    {
        var now = Time.Now;
        var steps = Time.StepCount;

        // Calls the loop directly to choose the frame length. NaN is a case of its own because
        // each ordered comparison with it is false, so a plain limit check could let it through.
        GameLoop.RunFrame(seconds);

        Assert.Equal(1.0 / 30, Time.Now - now, 1e-6);
        Assert.Equal(2, Time.StepCount - steps);
    }

    [Fact]
    public void A_frame_with_moving_objects_allocates_no_memory()
    {
        new SceneObject("Camera").Add<Camera>();
        // Boxes one unit wide and 0.6 apart overlap their neighbours. Two solid boxes have no
        // contact, so each fifth one is a trigger.
        for (var i = 0; i < 50; i++) Boxes.Add(i * 0.6f, 0, isTrigger: i % 5 == 0).Object.Add<Swing>();
        // Lets buffers and other one-time allocations settle before the measurement.
        game.Run(10);

        // Counts only this thread's allocations, but to the byte, so a single small object per
        // frame would fail the test.
        var before = GC.GetAllocatedBytesForCurrentThread();
        game.Run(10);

        Assert.Equal(before, GC.GetAllocatedBytesForCurrentThread());
    }

    /// <summary>
    /// Times may differ by rounding, but the number of steps must match exactly.
    /// </summary>
    private static bool AreClose((double, double, long) one, (double, double, long) other) =>
        Math.Abs(one.Item1 - other.Item1) < 1e-4 && Math.Abs(one.Item2 - other.Item2) < 1e-4 && one.Item3 == other.Item3;

    private sealed class PhaseRecorder : Component
    {
        protected override void OnStarted()
        {
            StartRoutine(Repeat(Wait.Step, "routine after the step"));
            StartRoutine(Repeat(Wait.Frame, "routine after the frame"));
            StartRoutine(Repeat(Wait.EndOfFrame, "routine at the end"));
        }

        protected override void OnPhysicsStep() => Recorder.Record("step");

        protected override void OnContactStay(Collider other) => Recorder.Record("contact");

        protected override void OnFrame() => Recorder.Record("frame");

        protected override void OnLateFrame() => Recorder.Record("late");

        /// <summary>
        /// Waits before it records, so the line marks the moment at which the loop resumes this
        /// kind of wait.
        /// </summary>
        private static IEnumerator<Wait> Repeat(Wait wait, string line)
        {
            while (true)
            {
                yield return wait;
                Recorder.Record(line);
            }
        }
    }

    private sealed class Swing : Component
    {
        public int Touching;

        protected override void OnStarted() => StartRoutine(Turn());

        /// <summary>
        /// At most 1/60 unit a step, the same for each box, so the spacing and the overlaps last
        /// while the search has to follow moving colliders.
        /// </summary>
        protected override void OnPhysicsStep() => Object.LocalPosition += new Vector3(MathF.Sin((float)Time.Now) / 60, 0, 0);

        protected override void OnContactEnter(Collider other) => Touching++;

        protected override void OnContactStay(Collider other) => Object.LocalAngle += 0.1f;

        /// <summary>
        /// Alternates a timed wait with a wait for a frame, so both kinds are covered by the
        /// allocation check.
        /// </summary>
        private IEnumerator<Wait> Turn()
        {
            while (true)
            {
                yield return Wait.Seconds(0.1);
                yield return Wait.Frame;
                Object.LocalAngle += 1;
            }
        }
    }

    /// <summary>
    /// Has no frame order of its own and so runs after the derived classes, which differ from it
    /// only in their attribute.
    /// </summary>
    private class NameRecorder : Component
    {
        protected override void OnFrame() => Recorder.Record(Name);
    }

    [FrameOrder(FrameOrderAttribute.Interface)]
    private sealed class InterfaceNameRecorder : NameRecorder;

    [FrameOrder(FrameOrderAttribute.Input)]
    private sealed class InputNameRecorder : NameRecorder;

    [FrameOrder(FrameOrderAttribute.Drag)]
    private sealed class DragNameRecorder : NameRecorder;
}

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

    public TimeTests() => Diary.Begin();

    public void Dispose() => game.Dispose();

    [Fact]
    public void The_phases_of_a_frame_run_in_a_fixed_order()
    {
        Things.Box(0, 0, isTrigger: true).Object.Add<Everything>();
        Things.Box(0, 0, isTrigger: true);
        GameLoop.Drawing = () => Diary.Note("drawing");
        game.RunFrame();
        Diary.Read();

        game.RunFrame();

        string[] step = ["step", "contact", "routine after the step"];
        Assert.Equal([.. step, .. step, "frame", "routine after the frame", "late", "drawing", "routine at the end"], Diary.Read());
    }

    [Fact]
    public void Components_are_updated_by_frame_order_and_then_by_order_of_creation()
    {
        new SceneObject("A").Add<Noter>();
        new SceneObject("B").Add<DraggingNoter>();
        new SceneObject("C").Add<InputNoter>();
        new SceneObject("D").Add<Noter>();
        new SceneObject("E").Add<InterfaceNoter>();
        new SceneObject("F").Add<InputNoter>();

        game.RunFrame();

        Assert.Equal(["E", "C", "F", "B", "A", "D"], Diary.Read());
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
        Assert.Equal((0.5, 1, 30), (Time.Now - now, Time.Real - real, Time.StepCount - steps), AreClose);

        now = Time.Now;
        steps = Time.StepCount;
        Time.Scale = 0;
        game.Run(1);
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

        GameLoop.RunFrame(seconds);

        Assert.Equal(1.0 / 30, Time.Now - now, 1e-6);
        Assert.Equal(2, Time.StepCount - steps);
    }

    [Fact]
    public void A_frame_with_moving_objects_allocates_no_memory()
    {
        new SceneObject("Camera").Add<Camera>();
        for (var i = 0; i < 50; i++) Things.Box(i * 0.6f, 0, isTrigger: i % 5 == 0).Object.Add<Swing>();
        game.Run(10);

        var before = GC.GetAllocatedBytesForCurrentThread();
        game.Run(10);

        Assert.Equal(before, GC.GetAllocatedBytesForCurrentThread());
    }

    private static bool AreClose((double, double, long) one, (double, double, long) other) =>
        Math.Abs(one.Item1 - other.Item1) < 1e-4 && Math.Abs(one.Item2 - other.Item2) < 1e-4 && one.Item3 == other.Item3;

    private sealed class Everything : Component
    {
        protected override void OnStarted()
        {
            StartRoutine(Repeat(Wait.Step, "routine after the step"));
            StartRoutine(Repeat(Wait.Frame, "routine after the frame"));
            StartRoutine(Repeat(Wait.EndOfFrame, "routine at the end"));
        }

        protected override void OnPhysicsStep() => Diary.Note("step");

        protected override void OnContactStay(Collider other) => Diary.Note("contact");

        protected override void OnFrame() => Diary.Note("frame");

        protected override void OnLateFrame() => Diary.Note("late");

        private static IEnumerator<Wait> Repeat(Wait wait, string line)
        {
            while (true)
            {
                yield return wait;
                Diary.Note(line);
            }
        }
    }

    private sealed class Swing : Component
    {
        public int Touching;

        protected override void OnStarted() => StartRoutine(Turn());

        protected override void OnPhysicsStep() => Object.LocalPosition += new Vector3(MathF.Sin((float)Time.Now) / 60, 0, 0);

        protected override void OnContactEnter(Collider other) => Touching++;

        protected override void OnContactStay(Collider other) => Object.LocalAngle += 0.1f;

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

    private class Noter : Component
    {
        protected override void OnFrame() => Diary.Note(Name);
    }

    [FrameOrder(FrameOrderAttribute.Interface)]
    private sealed class InterfaceNoter : Noter;

    [FrameOrder(FrameOrderAttribute.Input)]
    private sealed class InputNoter : Noter;

    [FrameOrder(FrameOrderAttribute.Drag)]
    private sealed class DraggingNoter : Noter;
}

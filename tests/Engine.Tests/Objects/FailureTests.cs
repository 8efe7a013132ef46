/*
 * Checks that the game catches an exception from any of nine component callbacks, reports it and
 * goes on. A Brittle component on the cup throws in the callback named by the test case, while the
 * plate beside it records its own life. That record must be the same in each case.
 */
using Engine.Objects;
using Engine.Physics;
using Engine.Platform;
using Engine.Tests.Physics;

namespace Engine.Tests.Objects;

public sealed class FailureTests : IDisposable
{
    private readonly HeadlessGame game = new();

    public FailureTests() => Recorder.Reset();

    public void Dispose() => game.Dispose();

    [Theory]
    [InlineData("created")]
    [InlineData("enabled")]
    [InlineData("started")]
    [InlineData("step")]
    [InlineData("contact")]
    [InlineData("frame")]
    [InlineData("late")]
    [InlineData("disabled")]
    [InlineData("destroyed")]
    public void An_exception_in_one_component_does_not_affect_the_others(string call)
    {
        // The shelf stays inactive while it is filled, so both objects come to life together when
        // it is activated.
        var shelf = new SceneObject("Shelf") { Active = false };
        // The cup is a trigger at the same place as the plate, so that they touch and the
        // "contact" case has a callback to break in.
        var cup = Boxes.Add(0, 0, name: "Cup", isTrigger: true, on: shelf);
        cup.Object.Add<Brittle>(brittle => brittle.BreaksAt = call);
        var plate = Boxes.Add(0, 0, name: "Plate", on: shelf).Object.Add<UpdateRecorder>();

        shelf.Active = true;
        game.RunFrame();
        shelf.Destroy();
        game.RunFrame();

        // Assert.All also passes for an empty list, so the next line has to check that something
        // was reported.
        Assert.All(game.Problems, line => Assert.Contains("Shelf/Cup.Brittle", line));
        Assert.NotEmpty(game.Problems);
        // Two frames with two steps each, the second one ending in the destruction. Brittle writes
        // no lines, so these are the plate's alone.
        Assert.Equal(
            ["created", "enabled", "started", "step", "step", "frame", "late", "step", "step", "frame", "late", "disabled", "destroyed"],
            Recorder.TakeLines().Select(line => line.Replace("Plate ", "")));
        Assert.True(plate.IsDestroyed && cup.IsDestroyed);
    }

    private sealed class Brittle : Component
    {
        [Setup] public string BreaksAt = "";

        protected override void OnCreated() => Break("created");

        protected override void OnEnabled() => Break("enabled");

        protected override void OnStarted() => Break("started");

        protected override void OnPhysicsStep() => Break("step");

        protected override void OnContactEnter(Collider other) => Break("contact");

        protected override void OnFrame() => Break("frame");

        protected override void OnLateFrame() => Break("late");

        protected override void OnDisabled() => Break("disabled");

        protected override void OnDestroyed() => Break("destroyed");

        private void Break(string call)
        {
            if (call == BreaksAt) throw new InvalidOperationException(call);
        }
    }
}

/*
 * Pins down the order in which a component is created, enabled, started and updated, and what
 * happens when its object or the component itself is switched on or off in between. The tests read
 * the lines of static recorders after each action, which separates what happens within a call from
 * what waits for the next frame.
 */
using Engine.Objects;
using Engine.Platform;

namespace Engine.Tests.Objects;

public sealed class LifeTests : IDisposable
{
    private readonly HeadlessGame game = new();

    public LifeTests() => Recorder.Reset();

    public void Dispose() => game.Dispose();

    [Fact]
    public void A_component_is_created_and_enabled_at_once_and_started_before_its_first_step()
    {
        new SceneObject("Cup").Add<UpdateRecorder>();
        Assert.Equal(["Cup created", "Cup enabled"], Recorder.TakeLines());

        game.RunFrame();
        Assert.Equal(["Cup started", "Cup step", "Cup step", "Cup frame", "Cup late"], Recorder.TakeLines());
    }

    [Fact]
    public void Components_of_an_object_that_was_never_active_are_never_created()
    {
        // Creation waits for the first activation, and a component that was never created is not
        // told of its destruction either.
        var cup = new SceneObject("Cup") { Active = false };
        cup.Add<Recorder>();
        game.RunFrame();
        cup.Destroy();
        game.RunFrame();

        Assert.Empty(Recorder.TakeLines());
    }

    [Fact]
    public void Activating_an_object_creates_its_components_at_once_and_only_once()
    {
        var shelf = new SceneObject("Shelf") { Active = false };
        new SceneObject("Cup", shelf).Add<Recorder>();
        // The lid is inactive itself, so activating the shelf does not reach its component.
        new SceneObject("Lid", shelf) { Active = false }.Add<Recorder>();
        shelf.Add<Recorder>();

        shelf.Active = true;
        // All components are created before the first is enabled, so each can rely on the others
        // in OnEnabled. Parents come before children, even though the shelf's recorder was added
        // last.
        Assert.Equal(["Shelf created", "Cup created", "Shelf enabled", "Cup enabled"], Recorder.TakeLines());
        game.RunFrame();
        Assert.Equal(["Shelf started", "Cup started"], Recorder.TakeLines());

        shelf.Active = false;
        Assert.Equal(["Shelf disabled", "Cup disabled"], Recorder.TakeLines());
        shelf.Active = true;
        game.RunFrame();
        // Creating and starting happen once in a lifetime; only enabling is repeated.
        Assert.Equal(["Shelf enabled", "Cup enabled"], Recorder.TakeLines());
    }

    [Fact]
    public void Activating_an_object_creates_but_does_not_enable_a_disabled_component()
    {
        var cup = new SceneObject("Cup") { Active = false };
        // Added while the object is inactive, so that the component can be disabled before it is
        // created.
        var recorder = cup.Add<UpdateRecorder>();
        recorder.Enabled = false;

        cup.Active = true;
        game.RunFrame();
        Assert.Equal(["Cup created"], Recorder.TakeLines());

        recorder.Enabled = true;
        Assert.Equal(["Cup enabled"], Recorder.TakeLines());
        game.RunFrame();
        Assert.Equal("Cup started", Recorder.TakeLines()[0]);
    }

    [Fact]
    public void A_component_enabled_during_a_step_is_started_before_its_first_step()
    {
        var waker = new SceneObject("Waker").Add<UpdateRecorder>();
        var sleeper = new SceneObject("Sleeper").Add<UpdateRecorder>();
        sleeper.Enabled = false;
        game.RunFrame();
        Recorder.TakeLines();
        // The |= leaves the sleeper as it is for other lines and switches it on at "Waker step".
        // The sleeper was disabled before its first frame, so it has not been started yet.
        Recorder.Recorded += (line, _) => sleeper.Enabled |= line == "Waker step";

        game.RunFrame();

        var sleeperLines = Recorder.TakeLines().Where(line => line.StartsWith("Sleeper")).ToList();
        Assert.Equal(["Sleeper enabled", "Sleeper started"], sleeperLines.Take(2));
        Assert.Contains("Sleeper step", sleeperLines);
        Assert.NotNull(waker);
    }

    [Fact]
    public void Deactivating_an_object_during_a_frame_skips_its_remaining_updates()
    {
        new SceneObject("First").Add<UpdateRecorder>();
        var second = new SceneObject("Second");
        second.Add<UpdateRecorder>();
        // The &= switches the second object off at "First frame" and cannot switch it on again.
        // Its steps have already run by then, so only its later updates are left to skip.
        Recorder.Recorded += (line, _) => second.Active &= line != "First frame";

        game.RunFrame();

        Assert.DoesNotContain("Second frame", Recorder.TakeLines());
    }
}

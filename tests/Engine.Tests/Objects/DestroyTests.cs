/*
 * Follows scene objects and components from the call of Destroy, which only marks them, to the end
 * of the frame, where they are disabled and destroyed. The tests build small hierarchies, run
 * frames by hand and compare the lines that recorders have written to a static list. Handlers of
 * Recorder.Recorded run in the middle of a destruction, which lets a test step in at an exact
 * moment. The last test goes further and checks that the garbage collector can reclaim what was
 * destroyed.
 */
using System.Numerics;
using System.Runtime.CompilerServices;
using Engine.Objects;
using Engine.Physics;
using Engine.Platform;
using Engine.Tests.Physics;

namespace Engine.Tests.Objects;

public sealed class DestroyTests : IDisposable
{
    /// <summary>
    /// xUnit creates a new instance of the class for each test, so each one has its own game. The
    /// lines in Recorder are static and outlive it, which is why the constructor clears them.
    /// </summary>
    private readonly HeadlessGame game = new();

    public DestroyTests() => Recorder.Reset();

    public void Dispose() => game.Dispose();

    [Fact]
    public void Destroying_takes_effect_at_the_end_of_the_frame()
    {
        var table = new SceneObject("Table");
        var cup = new SceneObject("Cup", table);
        var recorder = cup.Add<UpdateRecorder>();
        game.RunFrame();
        Recorder.TakeLines();

        // The second call must change nothing: the cup is still disabled and destroyed just once
        // below.
        table.Destroy();
        table.Destroy();
        // Until the frame ends, the marked objects can still be found and count as alive.
        Assert.Same(recorder, table.FindBelow<UpdateRecorder>());
        Assert.Same(cup, cup.Alive());
        game.RunFrame();

        // The cup gets its whole last frame, two steps included, before it is disabled. "Cup
        // started" is missing because it came in the first frame.
        Assert.Equal(["Cup step", "Cup step", "Cup frame", "Cup late", "Cup disabled", "Cup destroyed"], Recorder.TakeLines());
        Assert.Null(cup.Alive());
        Assert.Null(recorder.Alive());
        Assert.Null(cup.Get<UpdateRecorder>());
        Assert.DoesNotContain(table, Scenes.Active.Roots);
        game.RunFrame();
        Assert.Empty(Recorder.TakeLines());
    }

    [Fact]
    public void Objects_being_destroyed_can_still_access_their_parent_and_children()
    {
        var table = new SceneObject("Table");
        table.Add<Recorder>();
        new SceneObject("Cup", table).Add<Recorder>();
        // The handler runs inside the recording of a step, so a line it adds comes right after the
        // one that caused it. Record does not raise the event, so the handler cannot call itself.
        Recorder.Recorded += (line, writer) =>
        {
            if (line == "Cup destroyed") Recorder.Record($"stood on {writer.Object.Parent!.Get<Recorder>()?.Name}");
            // The parent is destroyed before its children, so the cup's recorder still passes
            // Alive() here. When it is the cup's turn, the table's recorder is already destroyed,
            // and only its name is read.
            if (line == "Table destroyed") Recorder.Record($"held {writer.Object.Child("Cup")!.Get<Recorder>().Alive()?.Name}");
        };
        Recorder.TakeLines();

        table.Destroy();
        game.RunFrame();

        Assert.Equal(
            ["Table started", "Cup started", "Table disabled", "Table destroyed", "held Cup", "Cup disabled", "Cup destroyed",
                "stood on Table"], Recorder.TakeLines());
    }

    [Fact]
    public void A_child_moved_to_another_parent_during_destruction_survives()
    {
        var panel = new SceneObject("Panel");
        panel.Add<Recorder>();
        var cell = new SceneObject("Cell", new SceneObject("List", panel));
        cell.Add<Recorder>();
        var shelf = new SceneObject("Shelf");
        // The panel's own component hears of the destruction before the objects below it are
        // touched. That leaves time to move the cell out, although it sits two levels down.
        Recorder.Recorded += (line, _) =>
        {
            if (line == "Panel destroyed") cell.SetParent(shelf);
        };

        panel.Destroy();
        game.RunFrame();

        Assert.Same(cell, cell.Alive());
        Assert.True(cell is { IsActive: true, IsBeingDestroyed: false });
        Assert.DoesNotContain("Cell disabled", Recorder.TakeLines());
    }

    [Fact]
    public void An_object_destroyed_during_another_destruction_is_gone_in_the_same_frame()
    {
        var cup = new SceneObject("Cup");
        cup.Add<Recorder>();
        var shadow = new SceneObject("Shadow");
        // The shadow is marked while the destructions of this frame are already under way, and the
        // single RunFrame below must still finish it.
        Recorder.Recorded += (line, _) =>
        {
            if (line == "Cup destroyed") shadow.Destroy();
        };

        cup.Destroy();
        game.RunFrame();

        Assert.True(shadow.IsDestroyed);
    }

    [Fact]
    public void A_component_can_be_destroyed_without_its_object()
    {
        var cup = new SceneObject("Cup");
        var recorder = cup.Add<Recorder>();
        var updateRecorder = cup.Add<UpdateRecorder>();
        game.RunFrame();
        Recorder.TakeLines();

        updateRecorder.Destroy();
        updateRecorder.Destroy();
        game.RunFrame();

        // Both components write lines that begin with "Cup", but only the last two matter here:
        // the updates of the final frame come before them.
        Assert.Equal(["Cup disabled", "Cup destroyed"], Recorder.TakeLines()[^2..]);
        Assert.Equal((null, recorder, cup), (updateRecorder.Alive(), recorder.Alive(), cup.Alive()));
        Assert.Equal([recorder], cup.Components);
    }

    [Fact]
    public void Destroyed_objects_can_be_removed_from_collections()
    {
        SceneObject cup = new("Cup"), plate = new("Plate"), spoon = new("Spoon");
        List<SceneObject> list = [cup, plate, spoon];
        HashSet<SceneObject> set = [cup, plate, spoon];
        plate.Destroy();
        game.RunFrame();

        // The plate counts as destroyed only since the frame has ended; before that, it would have
        // stayed in both collections.
        list.RemoveDestroyed();
        set.RemoveDestroyed();

        Assert.Equal([cup, spoon], list);
        Assert.Equal([cup, spoon], set);
    }

    [Fact]
    public void A_destroyed_object_cannot_be_activated_or_attached_again()
    {
        var shelf = new SceneObject("Shelf");
        var cup = new SceneObject("Cup", shelf);
        cup.Add<Recorder>();
        cup.Destroy();
        game.RunFrame();
        Recorder.TakeLines();

        // Active is switched off first, so that switching it on is a real change. The earlier
        // lines are already taken, so any line found below would come from these calls.
        cup.Active = false;
        cup.Active = true;
        cup.SetParent(null);
        cup.SetParent(shelf);
        cup.KeepAcrossScenes();
        cup.Add<Recorder>();
        game.RunFrame();

        Assert.False(cup.IsActive);
        Assert.Empty(shelf.Children);
        Assert.DoesNotContain(cup, Scenes.Kept.Roots);
        Assert.Empty(Recorder.TakeLines());
    }

    /// <summary>
    /// Each object refers to the whole scene around it, so a single one that
    /// is kept would keep a scene in memory that the player left long ago.
    /// </summary>
    [Fact]
    public void Physics_and_routines_do_not_keep_destroyed_objects_in_memory()
    {
        // The array stays reachable until the end of the test, so a collider left in it would keep
        // the cup in memory. The query that finds 0 colliders must therefore leave no old ones
        // behind.
        var found = new Collider[4];
        var worker = new SceneObject("Worker").Add<Worker>();
        var (cup, routine) = TouchAndDestroy();
        // The objects are destroyed at the end of the first of these frames, and the routine needs
        // a later check to notice it and finish.
        game.Run(0.1);
        Assert.Equal((0, true), (Space.TouchingBox(default, Vector2.One, found), routine.IsDone));
        GC.Collect();
        // Objects with finalizers survive the first collection, so the second one takes them and
        // what they refer to.
        GC.WaitForPendingFinalizers();
        GC.Collect();
        Assert.False(cup.TryGetTarget(out _));
        // Without this, the runtime could treat the three as unused earlier, and the test would no
        // longer show that they let go of the cup.
        GC.KeepAlive((found, routine, game));

        // Inlined, the locals for the colliders could live on in the stack frame of the test and
        // keep the cup reachable. Only a weak reference leaves this method.
        [MethodImpl(MethodImplOptions.NoInlining)]
        (WeakReference<SceneObject> Cup, Routine Routine) TouchAndDestroy()
        {
            var trigger = Boxes.Add(0, 0, isTrigger: true);
            var box = Boxes.Add(0, 0, name: "Cup");
            var waiting = worker.StartRoutine(WaitUntilDestroyed(box));
            game.Run(0.1); // now they touch
            Assert.Equal(2, Space.TouchingBox(default, Vector2.One, found));
            trigger.Object.Destroy();
            box.Object.Destroy();
            return (new(box.Object), waiting);
        }

        static IEnumerator<Wait> WaitUntilDestroyed(Component component)
        {
            while (!component.IsDestroyed) yield return Wait.Frame;
        }
    }
}

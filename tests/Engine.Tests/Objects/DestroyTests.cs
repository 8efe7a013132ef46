using System.Numerics;
using System.Runtime.CompilerServices;
using Engine.Objects;
using Engine.Physics;
using Engine.Platform;
using Engine.Tests.Physics;

namespace Engine.Tests.Objects;

public sealed class DestroyTests : IDisposable
{
    private readonly HeadlessGame game = new();

    public DestroyTests() => Diary.Begin();

    public void Dispose() => game.Dispose();

    [Fact]
    public void Destroying_takes_effect_at_the_end_of_the_frame()
    {
        var table = new SceneObject("Table");
        var cup = new SceneObject("Cup", table);
        var diary = cup.Add<Busy>();
        game.RunFrame();
        Diary.Read();

        table.Destroy();
        table.Destroy();
        Assert.Same(diary, table.FindBelow<Busy>());
        Assert.Same(cup, cup.Alive());
        game.RunFrame();

        Assert.Equal(["Cup step", "Cup step", "Cup frame", "Cup late", "Cup disabled", "Cup destroyed"], Diary.Read());
        Assert.Null(cup.Alive());
        Assert.Null(diary.Alive());
        Assert.Null(cup.Get<Busy>());
        Assert.DoesNotContain(table, Scenes.Active.Roots);
        game.RunFrame();
        Assert.Empty(Diary.Read());
    }

    [Fact]
    public void Objects_being_destroyed_can_still_access_their_parent_and_children()
    {
        var table = new SceneObject("Table");
        table.Add<Diary>();
        new SceneObject("Cup", table).Add<Diary>();
        Diary.Written += (line, writer) =>
        {
            if (line == "Cup destroyed") Diary.Note($"stood on {writer.Object.Parent!.Get<Diary>()?.Name}");
            if (line == "Table destroyed") Diary.Note($"held {writer.Object.Child("Cup")!.Get<Diary>().Alive()?.Name}");
        };
        Diary.Read();

        table.Destroy();
        game.RunFrame();

        Assert.Equal(
            ["Table started", "Cup started", "Table disabled", "Table destroyed", "held Cup", "Cup disabled", "Cup destroyed",
                "stood on Table"], Diary.Read());
    }

    [Fact]
    public void A_child_moved_to_another_parent_during_destruction_survives()
    {
        var panel = new SceneObject("Panel");
        panel.Add<Diary>();
        var cell = new SceneObject("Cell", new SceneObject("List", panel));
        cell.Add<Diary>();
        var shelf = new SceneObject("Shelf");
        Diary.Written += (line, _) =>
        {
            if (line == "Panel destroyed") cell.SetParent(shelf);
        };

        panel.Destroy();
        game.RunFrame();

        Assert.Same(cell, cell.Alive());
        Assert.True(cell is { IsActive: true, IsBeingDestroyed: false });
        Assert.DoesNotContain("Cell disabled", Diary.Read());
    }

    [Fact]
    public void An_object_destroyed_during_another_destruction_is_gone_in_the_same_frame()
    {
        var cup = new SceneObject("Cup");
        cup.Add<Diary>();
        var shadow = new SceneObject("Shadow");
        Diary.Written += (line, _) =>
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
        var diary = cup.Add<Diary>();
        var busy = cup.Add<Busy>();
        game.RunFrame();
        Diary.Read();

        busy.Destroy();
        busy.Destroy();
        game.RunFrame();

        Assert.Equal(["Cup disabled", "Cup destroyed"], Diary.Read()[^2..]);
        Assert.Equal((null, diary, cup), (busy.Alive(), diary.Alive(), cup.Alive()));
        Assert.Equal([diary], cup.Components);
    }

    [Fact]
    public void Destroyed_objects_can_be_removed_from_collections()
    {
        SceneObject cup = new("Cup"), plate = new("Plate"), spoon = new("Spoon");
        List<SceneObject> list = [cup, plate, spoon];
        HashSet<SceneObject> set = [cup, plate, spoon];
        plate.Destroy();
        game.RunFrame();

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
        cup.Add<Diary>();
        cup.Destroy();
        game.RunFrame();
        Diary.Read();

        cup.Active = false;
        cup.Active = true;
        cup.SetParent(null);
        cup.SetParent(shelf);
        cup.KeepAcrossScenes();
        cup.Add<Diary>();
        game.RunFrame();

        Assert.False(cup.IsActive);
        Assert.Empty(shelf.Children);
        Assert.DoesNotContain(cup, Scenes.Kept.Roots);
        Assert.Empty(Diary.Read());
    }

    /// <summary>
    /// Each object refers to the whole scene around it, so a single one that
    /// is kept would keep a scene in memory that the player left long ago.
    /// </summary>
    [Fact]
    public void Physics_and_routines_do_not_keep_destroyed_objects_in_memory()
    {
        var near = new Collider[4];
        var worker = new SceneObject("Worker").Add<Worker>();
        var (cup, washing) = Wash();
        game.Run(0.1);
        Assert.Equal((0, true), (Space.TouchingBox(default, Vector2.One, near), washing.IsDone));
        GC.Collect();
        GC.WaitForPendingFinalizers();
        GC.Collect();
        Assert.False(cup.TryGetTarget(out _));
        GC.KeepAlive((near, washing, game));

        [MethodImpl(MethodImplOptions.NoInlining)]
        (WeakReference<SceneObject> Cup, Routine Washing) Wash()
        {
            var sink = Things.Box(0, 0, isTrigger: true);
            var wet = Things.Box(0, 0, name: "Cup");
            var routine = worker.StartRoutine(Dry(wet));
            game.Run(0.1); // now they touch
            Assert.Equal(2, Space.TouchingBox(default, Vector2.One, near));
            sink.Object.Destroy();
            wet.Object.Destroy();
            return (new(wet.Object), routine);
        }

        static IEnumerator<Wait> Dry(Component wet)
        {
            while (!wet.IsDestroyed) yield return Wait.Frame;
        }
    }
}

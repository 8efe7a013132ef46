/*
 * Plays quests and draggable items in a simulated room: a test puts objects at fixed positions,
 * taps or drags there as a player would, and lets time pass with `Run` where a result needs it.
 * Quest progress is read from bells, counted by the name of the child that rings, so a tuple such
 * as (1, 1, 0) shows how far a quest has come. The snapping tests look at the item's final
 * position and at what its spot or plate reports.
 */
using System.Numerics;
using Engine.Objects;
using Game.App.Touch;
using Game.PlaceTutorials.Quests;
using Game.PlaceTutorials.Snapping;
using Game.Tests.Behaviours;
using Game.WorldModel;
using Game.WorldModel.Snapping;

namespace Game.Tests.PlaceTutorials;

public sealed class QuestTests : IDisposable
{
    /// <summary>
    /// xUnit creates a new instance for each test and each theory case, so no objects or bell
    /// counts carry over.
    /// </summary>
    private readonly Playroom room = new();

    public void Dispose() => room.Dispose();

    [Fact]
    public void Quest_tasks_run_in_order_and_only_the_current_one_can_be_completed()
    {
        var quest = room.Put("Errands", 0, 0);
        Assert.Equal((1, 0, 0), CountInstructions(quest));
        room.Tap(new Vector2(0, 0)); // too early
        Assert.Equal((1, 0, 0), CountInstructions(quest));
        room.Tap(new Vector2(-4, 0));
        Assert.Equal((1, 1, 0), CountInstructions(quest));
        // The same tap that was ignored above counts now, because the first task is done and the
        // second is current.
        room.Tap(new Vector2(0, 0));
        Assert.Equal((1, 1, 1), CountInstructions(quest));
        Assert.Equal(0, Bell.CountRings(quest, "All"));
        // The third task needs no tap, only time: "All" is still silent right after its
        // instruction and has rung 1.1 seconds later.
        room.Run(1.1);
        Assert.Equal(1, Bell.CountRings(quest, "All"));
        room.Tap(new Vector2(-4, 0));
        Assert.Equal((1, 1, 1), CountInstructions(quest));
        Assert.Empty(room.Problems);
    }

    [Fact]
    public void An_object_still_reacts_to_taps_after_its_task_was_completed()
    {
        var taps = 0;
        room.Put("Strolls", 0, 0).Child("First")!.Get<Tappable>()!.OnTapEvent += () => taps++;
        for (var i = 0; i < 2; i++)
        {
            room.Tap(new Vector2(-4, 0));
            room.Run(1);
        }
        Assert.Equal(2, taps);
    }

    /// <summary>Children touch what they like, long before a quest asks for it.</summary>
    [Fact]
    public void Tasks_completed_before_the_quest_starts_count()
    {
        var quest = room.Put("Strolls", 0, 0);
        // Taps in reverse order, second task first, so that neither the order nor the missing
        // start may matter.
        room.Tap(new Vector2(0, 0));
        room.Tap(new Vector2(-4, 0));
        Assert.Equal((0, 0, 0), (Bell.CountRings(quest, "First"), Bell.CountRings(quest, "Second"), Bell.CountRings(quest, "All")));
        quest.Get<Quest>()!.StartQuest();
        // There is no `Run` before this check: `StartQuest` itself has to run through the finished
        // tasks and ring "All".
        Assert.Equal(1, Bell.CountRings(quest, "All"));
    }

    [Fact]
    public void A_quest_can_ask_for_an_item_to_be_put_somewhere_and_then_taken_away()
    {
        var tidying = room.Put("Tidying", 2, -1);
        var cup = room.Put("Cup", -3, -2);
        Assert.Equal((0, 0, 0), CountRings());
        room.Drag(cup, new Vector2(2, -0.8f));
        room.Run(1);
        Assert.Equal((1, 0, 0), CountRings());
        room.Drag(cup, new Vector2(-3, -2));
        room.Run(1);
        Assert.Equal((1, 1, 1), CountRings());
        Assert.Empty(room.Problems);

        (int In, int Out, int All) CountRings() =>
            (Bell.CountRings(tidying, "In"), Bell.CountRings(tidying, "Out"), Bell.CountRings(tidying, "All"));
    }

    [Theory]
    [InlineData(2.6f, -3.2f, true)] // beside it
    [InlineData(3, -1.2f, true)] // above it, so the cake falls there
    [InlineData(0, -3, false)]
    public void An_item_released_near_its_spot_moves_onto_the_spot_only_once(float x, float y, bool isNear)
    {
        var other = room.Put("OtherSpot", 3, -2.6f);
        // Both spots share one position, so only the matching can decide between them. They must
        // be there before the cake, which loses its `TutorialSnappable` if it finds no matching
        // spot when it is put into the room.
        var spot = room.Put("Spot", 3, -2.6f);
        var cake = room.Put("Cake", -3, -3);
        room.Drag(cake, new Vector2(x, y));
        room.Run(2.5);
        Assert.Equal((isNear, isNear ? 1 : 0, 0, true), (!spot.Active, spot.Get<Bell>()!.Rings, other.Get<Bell>()!.Rings, other.Active));
        Assert.Equal(isNear ? 3 : x, cake.Position.X, 0.01f);
        // Reaching the spot has deactivated it. Reactivating it ensures that a second snap fails
        // to happen because of the cake, not because the spot is gone.
        spot.Active = true;
        room.Drag(cake, new Vector2(-3, -3), new Vector2(2.8f, -3));
        room.Run(2.5);
        // The outcome is reversed: a cake that snapped from 2.6 to 3 now stays at 2.8, while the
        // one left at 0 still has its single move and goes from 2.8 to 3.
        Assert.Equal(isNear ? 2.8f : 3, cake.Position.X, 0.01f);
        Assert.True(cake.Get<Draggable>()!.CanBePickedUp);
        Assert.Empty(room.Problems);
    }

    [Fact]
    public void An_item_moves_onto_its_spot_rather_than_onto_a_plate_beside_the_spot()
    {
        var plate = room.Put("Plate", 3.3f, -2.6f);
        var spot = room.Put("Spot", 3, -2.6f);
        var cake = room.Put("Cake", -3, -3);
        // Released exactly on the plate, 0.3 from the spot, so the plate would win if the nearest
        // place counted.
        room.Drag(cake, new Vector2(3.3f, -2.6f));
        room.Run(2.5);
        Assert.Equal(
            (1, 3, false), (spot.Get<Bell>()!.Rings, MathF.Round(cake.Position.X, 1), plate.FindBelow<SnapPoint>()!.HasSnappables));
        // The move to the spot is used up, so the same release now leaves the cake on the plate.
        room.Drag(cake, new Vector2(-3, -3), new Vector2(3.3f, -2.6f));
        Assert.True(plate.FindBelow<SnapPoint>()!.HasSnappables);
        Assert.Empty(room.Problems);
    }

    [Fact]
    public void An_item_without_a_matching_spot_loses_its_TutorialSnappable()
    {
        var cake = room.Put("Cake", 0, -3);
        Assert.Null(cake.Get<TutorialSnappable>());
    }

    /// <summary>Returns how often each task has told the player what to do, for which it rings its bell.</summary>
    private static (int First, int Second, int Third) CountInstructions(SceneObject quest) =>
        (Bell.CountRings(quest, "First"), Bell.CountRings(quest, "Second"), Bell.CountRings(quest, "Third"));
}

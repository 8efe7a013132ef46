/*
 * Checks the components that react to taps, snapping, conditions, timers and tutorial events. Each
 * test case gets its own instance of the class and so a fresh Playroom, which Dispose closes. A
 * test puts a template into the room, drives it through the pointer or by calling a component
 * directly, and then reads what ran, mostly from the Rings counters of the bells in the template.
 */
using System.Numerics;
using Engine.Objects;
using Game.Behaviours.Reactions;
using Game.Characters;
using Game.Guided;
using Game.WorldModel;
using Game.WorldModel.Snapping;
using Timer = Game.Behaviours.Reactions.Timer;

namespace Game.Tests.Behaviours;

public sealed class ReactionTests : IDisposable
{
    private readonly Playroom room = new();

    public void Dispose() => room.Dispose();

    [Theory]
    [InlineData("Lamp", "1 2 3 1 2")]
    [InlineData("Once", "1 2 3 - -")]
    [InlineData("Cracker", "1 2 3 gone gone")]
    public void Each_tap_runs_the_next_reactions(string template, string expected)
    {
        var item = room.Put(template, 0, -3);
        var bells = item.Children.Select(child => child.Get<Bell>()).OfType<Bell>().ToList();
        var received = new List<string>();
        for (var tap = 0; tap < 5; tap++)
        {
            // Rings adds up over all taps, so a tap is judged by the increase since this snapshot.
            var before = bells.Select(bell => bell.Rings).ToList();
            room.Play("tap at 0 -2.5");
            // This finds the first bell whose count rose. On the fourth tap of the Lamp, the first
            // bell goes from 1 to 2, which gives "1" again. A destroyed item gives "gone" whatever
            // its bells did.
            var rung = bells.FindIndex(bell => bell.Rings > before[bells.IndexOf(bell)]);
            received.Add(item.IsDestroyed ? "gone" : rung < 0 ? "-" : $"{rung + 1}");
        }
        Assert.Equal(expected, string.Join(' ', received));
    }

    [Fact]
    public void Destroying_a_pressed_object_causes_no_errors()
    {
        var lamp = room.Put("Lamp", 0, -3);
        room.Play("press at 0 -2.5");
        lamp.Destroy();
        room.Play("move to 3 0, release, wait 0.1");
        Assert.Empty(room.Problems);
    }

    [Fact]
    public void Snapping_runs_the_interactions_of_the_items_channel_until_disabled()
    {
        var bowl = room.Put("Bowl", 0, -3);
        int[] Rings() => [.. bowl.AllBelow<Bell>().Select(bell => bell.Rings)];
        var cup = room.Put("Cup", 5, -3);
        room.Drag(cup, new Vector2(0, -3));
        // The first bell rings when the cup snaps and the third when it leaves. The second must
        // stay at 0 throughout.
        Assert.Equal([1, 0, 0], Rings());
        room.Drag(cup, new Vector2(5, -3));
        Assert.Equal([1, 0, 1], Rings());
        bowl.FindBelow<SnapEventDispatcher>()!.DisableTarget();
        room.Run(1);
        room.Drag(cup, new Vector2(0, -3));
        Assert.Equal([1, 0, 1], Rings());
    }

    [Theory]
    [InlineData(true, false, false, 0)]
    [InlineData(true, false, true, 1)]
    [InlineData(false, true, true, 1)]
    [InlineData(false, false, true, 0)]
    public void Conditions_are_joined_from_left_to_right(bool first, bool or, bool and, int rings)
    {
        // The row true, false, false tells the orders apart: (true or false) and false gives no
        // ring, whereas true or (false and false) would give one.
        var riddle = room.Put("Riddle", 0, 0);
        var before = riddle.Get<Bell>()!.Rings;
        var conditions = riddle.AllBelow<Condition>();
        conditions[0].Result = first;
        conditions[1].Result = or;
        conditions[2].Result = and;
        // All three results are in place before the change is announced, so the bell answers to
        // the final combination.
        conditions[1].ConditionChanged();
        Assert.Equal((0, rings), (before, riddle.Get<Bell>()!.Rings));
    }

    [Fact]
    public void Instructions_run_in_order_and_a_stopped_set_does_not_start_again()
    {
        var tutorial = room.Put("Tutorial", 0, 0);
        var set = tutorial.Get<InstructionSet>()!;
        var steps = tutorial.AllBelow<Step>();
        var ends = 0;
        set.OnCompletedEvent += () => ends++;
        steps[1].Complete(); // this step hasn't begun yet
        set.StartRunning();
        Assert.Equal([true, false], steps.Select(step => step.isInProgress));
        steps[0].Complete();
        Assert.Equal([false, true], steps.Select(step => step.isInProgress));
        set.StopRunning();
        steps[1].Complete();
        set.StartRunning();
        // Stopping, completing the last step and starting again must raise the completion event
        // once in total.
        Assert.Equal(1, ends);
    }

    [Fact]
    public void A_timer_runs_once_at_a_time_and_can_start_again()
    {
        var oven = room.Put("Oven", 0, 0);
        var timer = oven.Get<Timer>()!;
        var bell = oven.Get<Bell>()!;
        timer.StartTimer();
        room.Run(0.5);
        // This start falls into the running time and must have no effect. A second timer begun
        // here would add a ring to one of the two counts below.
        timer.StartTimer();
        room.Run(0.6);
        Assert.Equal(1, bell.Rings);
        timer.StartTimer();
        oven.Active = false; // hiding the oven stops its timer
        oven.Active = true;
        timer.StartTimer();
        room.Run(1.1);
        Assert.Equal(2, bell.Rings);
    }

    [Theory]
    [InlineData(CustomEventType.ObjectHeld, "", "Cup", true)]
    [InlineData(CustomEventType.ObjectHeld, "Fruit", "Apple", true)]
    [InlineData(CustomEventType.ObjectHeld, "Fruit", "Cup", false)]
    [InlineData(CustomEventType.EdibleConsumed, "", "Apple", false)]
    [InlineData(CustomEventType.CreatedObjectHeld, "", "Apple", false)]
    public void A_tutorial_event_is_raised_only_for_the_expected_action_and_item(
        CustomEventType type, string kind, string held, bool isRaised)
    {
        var count = 0;
        CustomEventDispatcher.OnTriggeredEvent += () => count++;
        var character = new SceneObject("Somebody");
        character.Add<Base>();
        // The expected event must be set before the character takes the item. "Fruit" accepts the
        // Apple but not the Cup, and the last two rows expect other actions than holding.
        CustomEventDispatcher.SetEventData(new CustomEventData { eventType = type, objectType = kind, gameObject = character });
        character.Add<Character>().HoldObject(room.Put(held, 0, -3).Get<Snappable>()!, HoldPoint.Hand.Left, shouldPlayAnimation: true);
        Assert.Equal(isRaised ? 1 : 0, count);
    }
}

/*
 * Holds items over a sink in a playroom and counts how often its hover interaction begins,
 * completes and ends. Hold brings an item to the sink and lets a moment pass; the tests then run
 * the room for part of a second or longer and compare the bells that CountRings reads from the
 * sink.
 */
using Engine.Objects;
using Game.Tests.Behaviours;
using Game.WorldModel;
using Game.WorldModel.Hovering;

namespace Game.Tests.WorldModel;

/// <summary>Tests a sponge that is held over a sink. The hover interaction takes a second.</summary>
public sealed class HoverTests : IDisposable
{
    private readonly Playroom room = new();
    private readonly SceneObject sink;
    private readonly Draggable sponge;

    public HoverTests()
    {
        sink = room.Put("Sink", 4, 1);
        sponge = room.Put("Sponge", 0, -4).Get<Draggable>()!;
    }

    public void Dispose() => room.Dispose();

    [Fact]
    public void A_hover_interaction_completes_after_a_second_and_starts_again()
    {
        Hold(sponge);
        // With the 0.1 seconds from Hold, the counts are taken about 1.0 and 1.3 seconds after the
        // pick-up. By the second one the first round has completed and ended and a new one has
        // begun; the drop then ends that one without completing it.
        room.Run(0.9);
        Assert.Equal((1, 0, 0), CountRings());
        room.Run(0.3);
        Assert.Equal((2, 1, 1), CountRings());
        sponge.Drop();
        Assert.Equal((2, 1, 2), CountRings());
    }

    [Fact]
    public void Two_hovering_items_complete_the_interaction_twice_as_fast()
    {
        var other = room.Put("Sponge", 2, -4).Get<Draggable>()!;
        Hold(sponge);
        Hold(other);
        // The sponge has been held for about 0.8 seconds by the end, too short to complete alone.
        // With the second item counting for 0.7 of them, the progress is about 1.5, enough for one
        // completion and not for two.
        room.Run(0.6);
        Assert.Equal(1, CountRings().Done);
    }

    [Fact]
    public void An_item_without_a_matching_channel_starts_no_hover_interaction()
    {
        Hold(room.Put("Cup", 0, -4).Get<Draggable>()!);
        room.Run(0.2);
        Assert.Equal((0, 0, 0), CountRings());
    }

    [Fact]
    public void Destroying_the_hovering_item_ends_the_hover_interaction()
    {
        Hold(sponge);
        room.Run(0.5);
        sponge.Object.Destroy();
        // The long wait shows that nothing goes on counting for the destroyed item: one end, no
        // completion.
        room.Run(2);
        Assert.Equal((1, 0, 1), CountRings());
    }

    [Fact]
    public void A_hover_interaction_added_to_an_item_runs_only_while_active()
    {
        var cup = room.Put("Cup", 0, -4);
        var bell = cup.Add<Bell>();
        var item = cup.Get<Draggable>()!;
        var reaction = item.AddHoverInteraction(
            sink.Get<HoverPoint>()!.hoverChannel!, HoverInteractionType.OnHoverComplete,
            new Interaction(bell, ComponentType.Of(typeof(Bell)).Operations["Ring"]));
        // Switched off before the item reaches the sink, so a hold of 1.3 seconds must not ring
        // the bell. The same hold after switching it on rings once.
        item.SetHoverInteractionInactive(reaction);
        Hold(item);
        room.Run(1.2);
        Assert.Equal(0, bell.Rings);
        item.Drop();
        room.Run(1.5);

        item.SetHoverInteractionActive(reaction);
        Hold(item);
        room.Run(1.2);

        Assert.Equal(1, bell.Rings);
    }

    /// <summary>
    /// The place is half a unit above the sink's centre. The run of 0.1 seconds lets the hover be
    /// noticed and counts towards its duration.
    /// </summary>
    private void Hold(Draggable item)
    {
        item.PickUp();
        item.SetPosition(new(4, 1.5f));
        room.Run(0.1);
    }

    private (int Enter, int Done, int Exit) CountRings() =>
        (Bell.CountRings(sink, "Enter"), Bell.CountRings(sink, "Done"), Bell.CountRings(sink, "Exit"));
}

/*
 * Plays out drags in a Playroom and checks where the items end up. A test puts templates into the
 * room, drags an item to a point, lets time pass with Run, and then reads the snap state or the
 * position. State that has to change at the drop itself is checked before the next Run, and
 * gliding and falling after it. Items start at a height of -3, and one that falls has to end up
 * below -1.
 */
using System.Numerics;
using Engine.Drawing;
using Engine.Objects;
using Game.Tests.Behaviours;
using Game.WorldModel;
using Game.WorldModel.Snapping;

namespace Game.Tests.WorldModel;

public sealed class SnappingTests : IDisposable
{
    private readonly Playroom room = new();

    public void Dispose() => room.Dispose();

    /// <summary>
    /// Here x and y are offsets from the point (0, 0.5) on the shelf, so the last case drops the
    /// cup at (0, 1.4), out of reach of the snap points, and expects none.
    /// </summary>
    [Theory]
    [InlineData("near a free place it glides there", 0.3f, 0.2f, "Middle")]
    [InlineData("the nearest one takes it", 0.9f, 0, "Right")]
    [InlineData("further away it falls", 0, 0.9f, null)]
    public void A_dropped_item_snaps_to_the_nearest_snap_point_in_reach(string _, float x, float y, string? point)
    {
        room.Put("Shelf", 0, 0);
        var cup = room.Put("Cup", 5, -3).Get<Snappable>()!;
        room.Drag(cup, new Vector2(x, 0.5f + y));
        room.Run(1.5);
        Assert.Equal(point, cup.CurrentSnapPoint?.Name);
        // After 1.5 seconds the glide has to be over, so the cup may be 0.011 at most from its
        // point. Only X is compared.
        if (cup.CurrentSnapPoint is { } taken) Assert.Equal(taken.Object.Position.X, cup.Object.Position.X, 0.011f);
        else Assert.True(cup.Object.Position.Y < -1);
        // Dragging a snapped cup away has to release it, and no snap point is near the place where
        // it is dropped now.
        room.Drag(cup, new Vector2(5, -3));
        Assert.False(cup.IsSnapped);
    }

    [Fact]
    public void The_list_of_snap_channels_can_be_read_from_JSON()
    {
        var channels = new SnapChannelList();
        // The JSON has its keys in lower case, and they have to fill Name all the same, in the
        // order of the array.
        channels.UpdateSnapChannels("""{ "dataArray": [{ "name": "Seat" }, { "name": "Hook" }] }""");
        Assert.Equal(["Seat", "Hook"], channels.dataArray.Select(static channel => channel.Name));
    }

    [Fact]
    public void An_item_swapped_in_while_no_finger_is_down_falls()
    {
        var cup = room.Put("Cup", 0, 0).Get<Draggable>()!;
        // Setting the position directly lifts the cup without a drag, so no finger holds it when
        // Swap runs. Unless the swapped item falls by itself, it can't be ready for picking up two
        // seconds later.
        cup.Object.Position += new Vector3(0, 3, 0);
        DraggableSwapper.Swap(cup);
        room.Run(2);
        Assert.True(cup.CanBePickedUp);
    }

    [Fact]
    public void The_second_item_on_a_plate_pushes_the_first_off()
    {
        var plate = room.Put("Plate", 0, 0).FindBelow<SnapPoint>()!;
        var first = room.Put("Cup", 5, -3);
        var second = room.Put("Apple", -5, -3);
        room.Drag(first, new Vector2(0, 0));
        room.Drag(second, new Vector2(0, 0));
        // Both cups of time are spent together: the room runs on only after the second drop, so
        // the plate has to settle which item it keeps and let the other one fall to the floor.
        room.Run(1.5);
        Assert.Equal([second.Get<Snappable>()!], plate.CurrentSnappables);
        Assert.True(first.Position.Y < -1);
        Assert.True(first.Get<Draggable>()!.CanBePickedUp);
    }

    /// <summary>
    /// The number held is counted after two drops, and isFreeAgain tells whether the point takes
    /// the cup once more after UnsnapAll. A plate swaps the first item for the second and a vase
    /// keeps both, while a stamp stays closed once it has been used.
    /// </summary>
    [Theory]
    [InlineData("Plate", 1, true)]
    [InlineData("Vase", 2, true)]
    [InlineData("Stamp", 1, false)]
    public void A_snap_point_can_hold_one_item_or_several_or_work_only_once(string template, int held, bool isFreeAgain)
    {
        var point = room.Put(template, 0, 0).FindBelow<SnapPoint>()!;
        var cup = room.Put("Cup", 5, -3);
        var apple = room.Put("Apple", -5, -3);
        room.Drag(cup, default(Vector2));
        room.Drag(apple, default(Vector2));
        room.Run(1.5);
        Assert.Equal(held, point.CurrentSnappables.Count);

        point.UnsnapAll();
        // The released items need this time to fall before the cup is dragged back.
        room.Run(1.5);
        room.Drag(cup, default(Vector2));
        room.Run(1.5);

        Assert.Equal(isFreeAgain, point.HasSnappables);
        point.DestroyAll();
        room.Run(0.1);
        // Two items exist. Where the cup snapped again, DestroyAll removes it and one is left; the
        // used stamp holds nothing, so both remain. Run comes first so that the destruction has
        // taken effect when the items are counted.
        Assert.Equal((isFreeAgain ? 1 : 2, false), (Scenes.All<Snappable>().Count, point.HasSnappables));
    }

    [Fact]
    public void A_boomerang_dropped_away_from_snap_points_returns_to_its_last_one()
    {
        var plate = room.Put("Vase", 0, 0).FindBelow<SnapPoint>();
        var boomerang = room.Put("Boomerang", 5, -3).Get<Snappable>()!;
        room.Drag(boomerang, default(Vector2));
        // The first drop gives the boomerang a last snap point, and this one is far from it, so
        // nearness can't explain the return.
        room.Drag(boomerang, new Vector2(-5, 2));
        room.Run(0.5);
        Assert.Equal(plate, boomerang.CurrentSnapPoint);
    }

    /// <summary>
    /// The shelf stands at 0 and the cup is dropped at 6. A fence at -3 has both on its right side,
    /// so the cup finds the shelf from afar; a fence at 3 stands between them, and it finds
    /// nothing.
    /// </summary>
    [Theory]
    [InlineData(-3, true)]
    [InlineData(3, false)]
    public void An_item_snaps_from_any_distance_on_its_side_of_the_divider(float fence, bool isFound)
    {
        room.Put("Shelf", 0, 0);
        room.Put("Fence", fence, 0);
        var cup = room.Put("Cup", 5, -3).Get<Snappable>()!;
        room.Drag(cup, new Vector2(6, 3));
        Assert.Equal(isFound ? "Right" : null, cup.CurrentSnapPoint?.Name);
    }

    [Fact]
    public void An_item_with_a_parent_shim_falls_and_snaps_like_any_other_item()
    {
        var plate = room.Put("Plate", 0, 0).FindBelow<SnapPoint>()!;
        var cup = room.Put("Cup", 5, -3);
        var itemBase = cup.Get<Base>()!;
        itemBase.CreateParentShim();
        // The second call must not wrap the shim in another one, which is why the shim is expected
        // to have no parent.
        itemBase.CreateParentShim();
        var shim = itemBase.BaseTransform;
        Assert.Equal((shim, null), (cup.Parent, shim.Parent));

        room.Drag(cup, default(Vector2));
        room.Run(0.5);
        Assert.Equal(cup.Get<Snappable>(), plate.CurrentSnappables.Single());
        room.Drag(cup, new Vector2(-5, 1));
        room.Run(1.5);
        // The item must not drift away from its shim: after the fall both have to be at the same
        // place, near -5.
        Assert.Equal((-5, shim.Position.Flat()), (MathF.Round(cup.Position.X), cup.Position.Flat()));

        cup.Destroy();
        room.Run(0.1);
        Assert.True(shim.IsDestroyed);
    }

    [Fact]
    public void An_item_gliding_onto_a_tray_is_in_place_when_the_tray_is_picked_up()
    {
        var apple = room.Put("Apple", 0, -3);
        var tray = room.Put("Tray", 1, -3);
        // With false the apple glides to the tray instead of being there at once, as the next
        // check shows.
        apple.Get<Snappable>()!.SetSnapPoint(tray.FindBelow<SnapPoint>(), false);
        Assert.True(apple.Get<Base>()!.IsLerping);
        tray.Get<Draggable>()!.PickUp();
        // No time passes after PickUp, so picking up the tray itself has to end the glide and put
        // the apple in its place. Otherwise the apple would head for where the tray used to be.
        Assert.Equal((false, tray.Child("On")!.Position.Flat()), (apple.Get<Base>()!.IsLerping, apple.Position.Flat()));
    }

    [Fact]
    public void An_item_dropped_on_a_falling_tray_snaps_into_place()
    {
        var apple = room.Put("Apple", 0, -3);
        var tray = room.Put("Tray", 5, -3);
        room.Drag(tray, new Vector2(5, 3));
        // The place is read after the drag, as the tray is in the air now, and no Run follows
        // until the apple is dropped. That keeps the tray falling, which the check after the drop
        // confirms.
        var place = tray.Child("On")!;
        room.Drag(apple, new Vector2(place.Position.X, place.Position.Y - 0.8f));
        Assert.True(tray.Get<Draggable>()!.IsFalling);
        room.Run(1.5);
        // The place has moved down with the tray in the meantime, so equal heights show that the
        // apple followed it.
        Assert.Equal(place.Position.Y, apple.Position.Y, 0.011f);
    }

    [Fact]
    public void A_dropped_phone_returns_to_its_own_snap_point_unless_occupied()
    {
        var home = room.Put("Shelf", 0, 0).Child("Left")!.Get<SnapPoint>()!;
        // The callback snaps the phone to the left place of the shelf, which thereby becomes its
        // own point.
        var phone = room.Put("Phone", 5, -3, phone => home.Snap(phone.Get<Snappable>())).Get<Snappable>()!;
        room.Drag(phone, new Vector2(6, 2));
        room.Run(1.5);
        Assert.Equal(home, phone.CurrentSnapPoint);

        // The phone has to leave its point first, so that the cup can take it. Then the phone is
        // dropped at the same spot as before, but now it has to fall, and the one item left at
        // home is the cup.
        room.Drag(phone, new Vector2(0, 0.5f));
        room.Drag(room.Put("Cup", -6, -3), new Vector2(-1.4f, 0.5f));
        room.Drag(phone, new Vector2(6, 2));
        room.Run(1.5);
        Assert.False(phone.IsSnapped);
        Assert.True(phone.Object.Position.Y < -1);
        Assert.Single(home.CurrentSnappables);
    }

    [Fact]
    public void A_nest_changes_its_drawing_order_only_while_an_egg_is_inside()
    {
        var nest = room.Put("Nest", 0, 0);
        var straw = nest.Child("Straw")!.Get<Sprite>()!;
        var egg = nest.Child("Egg")!;
        // The egg is inside from the start, so the order has to be -3 before anything is dragged.
        Assert.Equal((-3, true), (straw.Order, egg.Get<Snappable>()!.IsSnapped));
        room.Drag(egg, new Vector2(5, -3));
        Assert.Equal(0, straw.Order);
        room.Run(1.5);
        room.Drag(egg, new Vector2(0, 0));
        room.Run(0.5);
        Assert.Equal(-3, straw.Order);
        // An egg that is destroyed inside the nest has to count as one that left, or the straw
        // would keep the order -3.
        egg.Destroy();
        room.Run(0.1);
        Assert.Equal(0, straw.Order);
    }
}

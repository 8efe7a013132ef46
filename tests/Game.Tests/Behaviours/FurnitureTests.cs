/*
 * Plays with furniture that holds, hides, gives out or destroys items, and checks where the items
 * end up. The usual course is to put furniture and items into the Playroom, drag or tap with a
 * simulated finger, run about 1.5 seconds so that whatever was let go can land, and then look at
 * the result. The parent of an item tells what it landed on or in, and is null on the floor. The
 * sorting layer and order tell what is drawn in front. Waiting matters: an item that is still
 * falling has no final parent or position yet.
 */
using System.Numerics;
using Engine.Drawing;
using Engine.Objects;
using Engine.Physics;
using Game.App.Touch;
using Game.Behaviours.Furniture;
using Game.Behaviours.Supplies;
using Game.WorldModel;
using Game.WorldModel.Snapping;

namespace Game.Tests.Behaviours;

public sealed class FurnitureTests : IDisposable
{
    private readonly Playroom room = new();

    public void Dispose() => room.Dispose();

    [Fact]
    public void Items_cannot_be_taken_out_of_a_closed_fridge()
    {
        room.Put("Fridge", 0, -3);
        // The parts are named after the state they show, so a tap on Closed opens the fridge and a
        // tap on Open closes it.
        room.Play("tap Closed");
        room.Put("Cup", 0, 0);
        // The fridge is closed before the drag, which must therefore have no effect. The same drag
        // works in the next script, once the fridge is open again.
        room.Play("tap Open, drag Cup to 5 -3, wait 1.5, expect Cup on Fridge");
        room.Play("tap Closed, drag Cup to 5 -3, wait 1.5, expect Cup at 5 -3.4");
    }

    [Fact]
    public void An_item_that_falls_while_the_fridge_closes_lands_outside()
    {
        var fridge = room.Put("Fridge", 0, -3);
        room.Play("tap Closed");
        var cup = room.Put("Cup", 0, 0);
        // Lifts the cup by one unit and lets it fall again, so that the door closes 0.3 seconds
        // later while the cup is in the air.
        cup.Position += Vector3.UnitY;
        cup.Get<Draggable>()!.Fall();
        room.Run(0.3);
        fridge.Get<Door>()!.Close();
        room.Run(2);
        Assert.True(cup.Get<Draggable>()!.CanBePickedUp);
        Assert.Null(cup.Parent);
        // Asks the container as well as the cup: an item without a parent that was still listed
        // here would be saved as part of the fridge.
        Assert.Empty(fridge.Get<Container>()!.Serialize(item => item.SerializeData()).objects!);
    }

    /// <summary>
    /// From the front edge to the back, 0.4 units higher, the depth goes evenly from -0.005 to
    /// -0.001 and the order from -1 to -49. Half way, at 0.2, both are in the middle: -0.003 and
    /// -25. The text only names the case.
    /// </summary>
    [Theory]
    [InlineData("at the front edge", 0, -0.005f, -1)]
    [InlineData("half way", 0.2f, -0.003f, -25)]
    [InlineData("at the back edge", 0.4f, -0.001f, -49)]
    public void In_a_basket_the_nearer_item_is_drawn_in_front(string _, float height, float depth, int order)
    {
        room.Put("Basket", 0, -4);
        var cup = room.Put("Cup", 6, -3);
        room.Drag(cup, new Vector2(0, -3.9f + height));
        room.Run(1.5);
        Assert.Equal("Inside", cup.Parent?.Name);
        Assert.Equal(depth, cup.LocalPosition.Z, 0.00001f);
        Assert.Equal(order, cup.Get<SortingGroup>()!.Order, 1f);
    }

    [Theory]
    [InlineData(-3)]
    [InlineData(-3.9f)] // already inside
    public void An_item_that_falls_into_a_basket_stays_visible_in_front_of_it(float y)
    {
        var basket = room.Put("Basket", 0, -4);
        var cup = room.Put("Cup", 6, -3);
        room.Drag(cup, new Vector2(0, y));
        // Checks before every single frame until the cup has a parent, since a cup hidden behind
        // the basket for just one frame would flicker. A smaller Z is nearer to the viewer.
        for (; cup.Parent is null; room.RunFrame())
            Assert.True(cup.Position.Z < basket.Position.Z, $"{cup.Get<Draggable>()!.CurrentState} at {cup.Position}");
        Assert.Equal("Inside", cup.Parent.Name);
    }

    [Theory]
    [InlineData("Cup", "Top")]
    [InlineData("Anchor", null)]
    public void An_anchor_falls_past_all_tables(string template, string? expected)
    {
        room.Put("Table", 0, -3);
        var item = room.Put(template, 5, -3);
        room.Drag(item, new Vector2(0, 1));
        room.Run(1.5);
        Assert.Equal(expected, item.Parent?.Name);
    }

    /// <summary>
    /// The donkey turns to the side it is dragged to. The crab does so too but is mirrored when
    /// going right, and the cup never flips.
    /// </summary>
    [Theory]
    [InlineData("Cup", 1, 1)]
    [InlineData("Donkey", 1, -1)]
    [InlineData("Crab", -1, 1)]
    public void Items_flip_with_the_drag_direction_only_if_set_up_to(string template, float toTheRight, float toTheLeft)
    {
        var item = room.Put(template, 0, -3);
        room.Drag(item, new Vector2(4, -3));
        Assert.Equal(toTheRight, item.LocalScale.X);
        // Lets the item land, so that it can be picked up for the way back.
        room.Run(1.5);
        room.Drag(item, new Vector2(-4, -3));
        Assert.Equal(toTheLeft, item.LocalScale.X);
    }

    [Fact]
    public void An_item_on_a_surface_without_height_is_placed_at_the_front()
    {
        var basket = room.Put("Basket", 0, -4);
        var cup = room.Put("Cup", 6, -3);
        // The height within a surface normally decides the depth, but with a height of zero there
        // is no share to work out. The result must be the depth of the front edge, -0.005, and not
        // an invalid number.
        var flat = new SceneObject("Flat", basket);
        flat.Add<Box>(static box => box.Size = new Vector2(2, 0));
        basket.Get<Container>()!.SetZPosition(cup.Get<Base>()!, flat.Add<Surface>());
        Assert.Equal(-0.005f, cup.LocalPosition.Z, 0.00001f);
    }

    [Fact]
    public void Items_move_with_a_basket_and_can_be_taken_out_again()
    {
        var basket = room.Put("Basket", 0, -4);
        var cup = room.Put("Cup", 6, -3);
        room.Drag(cup, new Vector2(0.5f, -3.4f));
        room.Run(1.5);
        room.Drag(basket, new Vector2(-5, -4.5f));
        room.Run(1.5);
        // The basket moves by -5, from X = 0 to X = -5, and takes the cup along from 0.5 to -4.5.
        Assert.Equal(-4.5f, cup.Position.X, 0.01f);
        room.Drag(cup, new Vector2(5, -3));
        room.Run(1.5);
        // Outside, the order must be back at 0; one left over from the basket would draw the cup
        // behind other items.
        Assert.Equal((5, 0), (cup.Position.X, cup.Get<SortingGroup>()!.Order));
        Assert.Empty(basket.Get<Container>()!.Serialize(item => item.SerializeData()).objects!);
    }

    [Fact]
    public void An_item_pulled_out_of_a_crate_follows_the_finger()
    {
        room.Put("Crate", 0, -3);
        // Noted beforehand to show that this finger pulls only the apple and doesn't move the view
        // as well.
        var view = Camera.Main!.Object.Position;
        room.Play("press Crate, wait 0.5, move 2 0, wait 0.1, move 4 1, wait 0.2");
        var apple = Scenes.Named("Apple")!;
        Assert.True(
            apple.Get<Draggable>()!.IsBeingDragged && Vector2.Distance(apple.Position.Flat(), new Vector2(4, 1)) < 0.8f,
            $"The apple is at {apple.Position}");
        Assert.Equal(view, Camera.Main.Object.Position);
        room.Play("release, wait 1, expect Apple on Floor");
    }

    [Fact]
    public void A_crate_gives_items_up_to_its_limit_and_replaces_destroyed_ones()
    {
        room.Put("Crate", 0, -3);
        room.Put("Bin", 6, -3);
        // The crate's limit is two, so the third tap must yield nothing.
        for (var touch = 0; touch < 3; touch++)
        {
            room.Play("tap Crate");
            room.Run(2);
        }
        var apples = Scenes.All<Generated>();
        Assert.Equal(2, apples.Count);
        Assert.All(apples, apple => Assert.True(apple.Get<Draggable>() is { CanBePickedUp: true, LandedSurface: not null }));

        // The bin destroys one apple, which brings the count below the limit, and the next tap
        // fills it up to two again.
        room.Drag(apples[1], new Vector2(6, -3));
        room.Run(1.5);
        room.Play("tap Crate");
        Assert.Equal(2, Scenes.All<Generated>().Count);
    }

    [Fact]
    public void An_apple_picked_up_while_leaving_the_crate_stays_at_the_finger()
    {
        room.Put("Crate", 0, -3);
        room.Play("tap Crate");
        var apple = Scenes.All<Generated>()[0].Get<Draggable>()!;
        // The apple is still on its way out of the crate. Picking it up must end that movement, or
        // it would pull the apple away from the finger during the next second.
        apple.PickUp();
        apple.SetPosition(new Vector2(-5, 3));
        room.Run(1);
        Assert.Equal((true, -5f, 3f), (apple.CanBeDragged, apple.Object.Position.X, apple.Object.Position.Y));
    }

    [Fact]
    public void A_bin_destroys_only_items_that_are_dropped_into_the_bin()
    {
        room.Put("Bin", 0, -3);
        var basket = room.Put("Basket", -5, -4);
        var carried = room.Put("Cup", 4, -3);
        var dropped = room.Put("Apple", 6, -3);
        var passenger = room.Put("Cup", 2, -3);
        var ends = 0;
        dropped.Get<Destroyable>()!.onDestroyedEvent += () => ends++;

        room.Drag(passenger, new Vector2(-5, -3.4f));
        room.Run(1.5);
        // Three things pass over the bin, but only the last is let go there: the carried cup and
        // the basket with its passenger are released elsewhere.
        room.Drag(carried, new Vector2(0, -3), new Vector2(3, -3));
        room.Drag(basket, new Vector2(0, -3), new Vector2(-5, -4));
        room.Drag(dropped, new Vector2(0, -3));
        room.Run(1.5);
        Assert.Equal((false, false, false, true), (carried.IsDestroyed, basket.IsDestroyed, passenger.IsDestroyed, dropped.IsDestroyed));
        Assert.Equal(1, ends);
    }

    /// <summary>
    /// A player who takes down a shelf, or pushes a toy out of a hand, doesn't mean to throw away what falls into the bin below.
    /// </summary>
    [Fact]
    public void An_item_that_falls_into_a_bin_unintentionally_can_be_taken_out()
    {
        room.Put("Bin", 0, -3);
        var shelf = room.Put("Shelf", 0, 1);
        var cup = room.Put("Cup", 4, -3);
        room.Drag(cup, new Vector2(0, 1.5f));
        room.Run(1);
        Assert.True(cup.Get<Snappable>()!.IsSnapped);

        // The cup hangs right above the bin and falls into it without having been thrown in by a
        // finger.
        HeldItems.DropAll(shelf);
        room.Play("wait 1.5, press Cup, wait 0.5, release, wait 1.5"); // a touch without a movement doesn't throw it away either
        Assert.False(cup.IsDestroyed);

        // The finger isn't lifted in this script, so the cup is still held above the bin when the
        // focus is lost.
        room.Play("press Cup, move 4 -2, move 0 -2");
        room.LoseFocusBriefly(); // the game loses the focus, as when a system message appears, and drops the cup
        room.Run(1.5);
        Assert.False(cup.IsDestroyed);

        room.Play("press Cup, move 4 -2, move 0 -2");
        Scenes.First<DragCoordinator>()!.DropObject(); // pages of the game drop it as well
        room.Play("release, wait 1.5");
        Assert.False(cup.IsDestroyed);

        // The counterpart to the cases above: the same cup in the same bin is destroyed once a
        // finger drags it there and lets go.
        room.Drag(cup, new Vector2(4, -3), new Vector2(0, -3));
        room.Run(1.5);
        Assert.True(cup.IsDestroyed);
    }

    /// <summary>The finger reaches its goal before the cup has begun to follow it.</summary>
    [Theory]
    [InlineData("flung", 0.1)]
    [InlineData("and held there for a while", 1)]
    public void A_flung_item_falls_where_the_finger_is_released(string _, double seconds)
    {
        var cup = room.Put("Cup", -4, -3);
        room.Fling(cup, new Vector2(3, 0), seconds);
        room.Run(1.5);
        // Falling changes only the height, so X = 3 shows that the cup still reached the finger's
        // last place, not where it was itself on release.
        Assert.Equal(3, cup.Position.X, 0.01f);
    }

    [Fact]
    public void A_held_item_stays_in_place_when_the_finger_moves_on_a_newly_opened_page()
    {
        var cup = room.Put("Cup", -4, -3);
        room.Play("press Cup, wait 0.5");
        // With an entry in Holds, the finger's movement and release no longer carry the cup along.
        InputHandler.Holds.Add(cup.Get<Draggable>()!);
        room.MoveTo(Camera.Main!.WorldToScreen(new Vector2(3, 0)));
        room.Run(0.1);
        room.Release();
        room.Run(1.5);
        Assert.Equal(-4, cup.Position.X, 0.01f);
    }

    [Fact]
    public void The_contents_of_a_drawer_slow_down_and_stop_at_their_end()
    {
        var furniture = room.Put("LongDrawer", 0, 0);
        var drawer = furniture.Get<Drawer>()!;
        var content = furniture.Child("Content")!;
        drawer.AddVelocity(0.25f);
        room.Run(2);
        // Steps that shrink by a tenth add up to 0.25 / 0.1 = 2.5 at most. The contents stop when
        // a step gets down to about 0.01, which leaves out the last 0.1.
        Assert.Equal(2.4f, content.Position.X, 0.01f); // each step is a tenth shorter than the last
        // A second push of the same strength would lead to 4.8, but the contents stop at their
        // end, just before 3.
        drawer.AddVelocity(0.25f);
        room.Run(2);
        Assert.InRange(content.Position.X, 2.7f, 3);

        room.Play("press at 0 0, move 0 3, release, wait 1");
        Assert.InRange(content.Position.X, 2.7f, 3); // drawers only move sideways
        // The finger goes 2.5 to the left and takes the contents along, from nearly 3 to below 1.
        room.Play("press at 2 0, move -0.5 0, wait 0.1, release, wait 1");
        Assert.True(content.Position.X < 1);

        // In a turned drawer the contents must slide along its own axis, so local coordinates are
        // checked: X near the end, Y unchanged.
        furniture.Angle = 60;
        drawer.AddVelocity(0.4f);
        room.Run(2);
        Assert.InRange(content.LocalPosition.X, 2.6f, 3);
        Assert.Equal(0, content.LocalPosition.Y, 0.01f);
    }

    [Fact]
    public void Opening_an_open_drawer_runs_no_interactions_but_closing_a_closed_one_does()
    {
        var furniture = room.Put("LongDrawer", 0, 0);
        var drawer = furniture.Get<Drawer>()!;
        var bell = furniture.Get<Bell>()!;
        var rings = new List<int>();
        foreach (var act in new[] { drawer.Toggle, drawer.Open, drawer.Close, drawer.Close, drawer.Open, drawer.Hide, drawer.Toggle })
        {
            act();
            rings.Add(bell.Rings);
        }
        // Toggle opens and rings, Open then adds nothing, and both calls of Close ring, giving 2
        // and 3. Open rings again, Hide doesn't, and the last Toggle makes it 5.
        Assert.Equal([1, 1, 2, 3, 4, 4, 5], rings);
    }

    [Fact]
    public void Items_in_a_closed_cupboard_are_drawn_behind_the_doors()
    {
        var cabinet = room.Put("Cabinet", 0, 0);
        cabinet.Get<Cupboard>()!.Open();
        var cup = room.Put("Cup", 0, 0.5f);
        // Returns the layer of the cup followed by the names of the door pictures that are
        // visible, so one comparison covers both.
        string[] GetLook() => [cup.Get<SortingGroup>()!.Layer, .. new[] { "Open", "Closed" }.Where(door => cabinet.Child(door)!.Active)];
        Assert.Equal(["Foreground", "Open"], GetLook());
        cabinet.Get<Cupboard>()!.Close();
        Assert.Equal(["StaticBackground", "Closed"], GetLook());
        // The doors are closed, so this drag must leave the cup inside. The same drag succeeds
        // below, after they have been opened.
        room.Drag(cup, new Vector2(6, -3));
        Assert.Equal("Inside", cup.Parent?.Name);
        cabinet.Get<Cupboard>()!.Open();
        Assert.Equal(["Foreground", "Open"], GetLook());
        room.Drag(cup, new Vector2(6, -3));
        room.Run(1.5);
        cabinet.Get<Cupboard>()!.Close();
        // The cup has left the cupboard, so closing the doors must no longer move it to the
        // background layer.
        Assert.Equal(["Foreground", "Closed"], GetLook());
    }

    [Fact]
    public void An_item_that_falls_past_a_closed_cupboard_is_drawn_in_front()
    {
        room.Put("Cabinet", 0, -3);
        var cup = room.Put("Cup", 4, -3);
        // The cupboard is closed from the start, and the cup falls from above across its front. It
        // must not be taken for an item inside and drawn behind the doors.
        room.Drag(cup, new Vector2(0, 3));
        room.Run(2);
        Assert.Equal("Foreground", cup.Get<SortingGroup>()!.Layer);
    }
}

/*
 * Drives a headless game in steps and checks where dropped items come to rest, what holds them and
 * which item is drawn in front. The constructor builds floor, table and cup and lets the cup
 * settle; a test then adds its own objects, usually sends the cup off with DropCupAt, runs the
 * game for a while and reads state, parent and position. The test runner makes a new instance per
 * test, so game, table and cup are shared only within one test. Positions are centres, so an item
 * one unit high has its lower edge 0.5 below its Y, and a smaller Z is nearer to the viewer.
 */
using System.Numerics;
using Engine.Animation;
using Engine.Drawing;
using Engine.Objects;
using Engine.Physics;
using Engine.Platform;
using Game.App.Touch;
using Game.WorldModel;

namespace Game.Tests.WorldModel;

/// <summary>
/// Tests dragging in a room of 20 by 10 units with a floor (y -5 to -2),
/// a fixed table (body y -4 to -1, top from -1.3) and a cup of one unit.
/// </summary>
public sealed class DraggableTests : IDisposable
{
    /// <summary>The distance of resting items below the upper edge of their surface.</summary>
    private const float RestingDepth = 0.1f;

    /// <summary>
    /// Field initialisers run before the constructor body, so the game exists before the first
    /// scene object is made. The empty scene name leaves the room to the constructor.
    /// </summary>
    private readonly HeadlessGame game = new(new DollsHouse(), new GameOptions { Scene = "" });
    private readonly SceneObject table;
    private readonly Draggable cup;

    public DraggableTests()
    {
        var floors = LayerMask.Of("Floor");
        var surfaces = LayerMask.Of("Surface");
        World.Initialize(
            floors, surfaces, new Vector3(-10, -5, -3), new Vector3(10, 5, 4), new Vector3(-10, -5, -3), new Vector3(10, 5, 4));
        new SceneObject("Rules").Add<Configuration>();
        var floor = CreateObject("Floor", new Vector2(0, -3.5f), new Vector2(20, 3));
        floor.Add<Floor>();
        table = CreateObject("Table", new Vector2(0, -2.5f), new Vector2(4, 3));
        table.Add<Base>();
        // The top spans y -1.3 to -1 and so shares its upper edge with the table's body. An item
        // on it rests with its centre at -1 - 0.1 + 0.5 = -0.6.
        CreateObject("Top", new Vector2(0, -1.15f), new Vector2(4, 0.3f), table).Add<Surface>();
        cup = CreateItem("Cup", new Vector2(5, 1));
        game.RunFrame();
        // The cup begins in the air at (5, 1). The two seconds that follow let it come down to the
        // floor, so that the tests start with an item at rest.
        cup.Spawned();
        game.Run(2);
    }

    public void Dispose() => game.Dispose();

    /// <summary>
    /// The cup falls from y 4 to -2 - 0.1 + 0.5 = -1.6. The two checks enclose the landing: still
    /// falling after 0.9 seconds, at rest after 1.2.
    /// </summary>
    [Fact]
    public void A_fall_takes_a_second_and_ends_just_below_the_upper_edge_of_the_floor()
    {
        DropCupAt(new Vector2(6, 4));
        game.Run(0.9);
        Assert.True(cup.IsFalling);
        game.Run(0.3);
        Assert.True(cup.CanBePickedUp);
        Assert.Equal(-2 - RestingDepth + 0.5f, cup.Object.Position.Y, 3);
    }

    /// <summary>
    /// The table reaches from x -2 to 2, so a cup with a half width of 0.5 lies completely on it up
    /// to x 1.5; dropped at 1.8, it is moved there. In the fourth row the cup's lower edge starts
    /// at -2.9, below the top, and has to end below the table's lower edge at -4, by twice the
    /// resting depth. In the last row the world's edges at x 10 and y -5, less half a cup, give
    /// (9.5, -4.5).
    /// </summary>
    [Theory]
    [InlineData("on the floor it stays where it is", 6, -3, 6, -3)]
    [InlineData("above the table it lands on the top", 1, 2, 1, -1 - RestingDepth + 0.5f)]
    [InlineData("0.3 beyond the edge of the table it is moved onto it", 1.8f, 2, 1.5f, -1 - RestingDepth + 0.5f)]
    [InlineData("in front of the table's legs it lands on the floor before it", 0, -2.4f, 0, -4 - 2 * RestingDepth + 0.5f)]
    [InlineData("outside the world it is moved to the edge", 30, -30, 9.5f, -4.5f)]
    public void A_dropped_item_lands_completely_on_the_table_or_the_floor(string _, float x, float y, float landsX, float landsY)
    {
        DropCupAt(new Vector2(x, y));
        game.Run(2);
        Assert.Equal(Draggable.State.Stable, cup.CurrentState);
        Assert.Equal(landsX, cup.Object.Position.X, 3);
        Assert.Equal(landsY, cup.Object.Position.Y, 3);
    }

    /// <summary>Otherwise the cup would hang in the air, and fall from there at the next visit.</summary>
    [Theory]
    [InlineData("beside the slope, at the height of its upper end", -1.3f, -0.2f)]
    [InlineData("near the upper end, from where it is moved down the slope", 1.3f, 2)]
    [InlineData("with a handle on one side, like a pan", 0, 2, -0.6f)]
    public void An_item_dropped_over_a_turned_table_lies_on_its_slope(string _, float x, float y, float handle = 0)
    {
        table.Angle = 20;
        cup.Shape.Offset = new Vector2(handle, 0);
        DropCupAt(new Vector2(x, y));
        game.Run(2);
        Assert.Equal("Top", cup.LandedSurface?.Name);
        // FindCurrent searches again from the place where the cup now lies. If it found another
        // surface or none, the resting place would not survive the next load.
        Assert.Equal(cup.LandedSurface, LandingPlaceFinder.FindCurrent(cup, container: null)?.Surface); // as at the next visit
    }

    /// <summary>Otherwise the cup would hang in the air, and lie lower after a restart.</summary>
    [Fact]
    public void An_item_in_front_of_an_obstacle_lands_on_the_floor_beside_a_lift()
    {
        // The lift spans x -8 to -6 and the crate x -7 to -5. The cup dropped at x -5.5 covers -6
        // to -5, so it only touches the end of the lift while the crate is right behind it. The
        // lift cannot hold it, and the floor has to.
        CreateObject("Lift", new Vector2(-7, -1.65f), new Vector2(2, 0.3f)).Add<MovableFloor>();
        CreateObject("Crate", new Vector2(-6, -0.7f), new Vector2(2, 2)).Add<Obstacle>();
        DropCupAt(new Vector2(-5.5f, 0));
        game.Run(2);
        Assert.Equal(("Floor", -2 - RestingDepth + 0.5f), (cup.LandedSurface?.Name, cup.Object.Position.Y));
    }

    [Fact]
    public void An_item_in_front_of_a_vase_at_the_edge_of_a_lift_lands_on_the_lift()
    {
        CreateObject("Lift", new Vector2(-7, -1.65f), new Vector2(4, 0.3f)).Add<MovableFloor>();
        // The vase's lower edge is at -1.79, only 0.01 above the lift's lower edge at -1.8. That
        // leaves hardly any room to stand lower than the vase and still be on the lift, which is
        // why the test also asks IsInSurface.
        var vase = CreateItem("Vase", new Vector2(-7, -1.79f + 0.5f), width: 1.4f);
        game.RunFrame();
        // Stabilize keeps the vase at this exact height; a fall would take it to the usual resting
        // depth and the narrow gap would be gone.
        vase.Stabilize(false);
        DropCupAt(new Vector2(-7, 0));
        game.Run(2);
        Assert.Equal(("Lift", true), (cup.LandedSurface?.Name, cup.IsInSurface(cup.LandedSurface)));
    }

    /// <summary>With two falls at once, the cup would move between two positions and could never be picked up again.</summary>
    [Fact]
    public void A_new_fall_replaces_the_current_fall_of_an_item()
    {
        DropCupAt(new Vector2(6, 4));
        game.Run(0.3);
        // The cup is still on its way down at x 6 when it is put at x -6 and told to fall again.
        // Ending at -6 in a stable state shows that the first fall no longer moves it.
        cup.SetPosition(new Vector2(-6, 3));
        cup.Fall();
        game.Run(2);
        Assert.Equal(Draggable.State.Stable, cup.CurrentState);
        Assert.Equal(-6, cup.Object.Position.X, 3);
    }

    [Fact]
    public void An_item_on_a_tray_moves_with_the_tray()
    {
        var tray = CreateItem("Tray", new Vector2(-6, 0), width: 3);
        CreateObject("TrayTop", new Vector2(-6, 0.35f), new Vector2(3, 0.3f), tray.Object).Add<Surface>();
        game.RunFrame();
        tray.Spawned();
        game.Run(2);
        DropCupAt(new Vector2(-6, 3));
        game.Run(2);
        Assert.Equal("TrayTop", cup.Object.Parent?.Name);

        tray.PickUp();
        var before = cup.Object.Position.X;
        tray.SetPosition(new Vector2(7, 3));
        // The tray goes from x -6 to 7, which is 13 units, and the cup has to follow at once as
        // its child, without a frame in between.
        Assert.Equal(before + 13, cup.Object.Position.X, 3);
        tray.Drop();
        game.Run(2);
        Assert.Equal("TrayTop", cup.Object.Parent?.Name);
        Assert.True(cup.CanBePickedUp);
    }

    /// <summary>
    /// The mattress spans y -1.25 to -1.05 and lies one unit behind the table top, which spans -1.3
    /// to -1, so both lower edges in the rows are inside both surfaces. What tells them apart is
    /// the resting depth: -1.15 is exactly 0.1 below the mattress's upper edge, where a fall onto
    /// it ends, while -1.23 is the resting depth of neither and goes to the top in front.
    /// </summary>
    [Theory]
    [InlineData("laid on the table by hand", -1.23f, "Top")]
    [InlineData("fallen onto the bed behind", -1.15f, "Mattress")]
    public void A_restored_item_lies_on_the_surface_on_which_it_was_saved(string _, float bottom, string holder)
    {
        CreateObject("Mattress", new Vector2(0, -1.15f), new Vector2(4, 0.2f)).Add<Surface>().Object.Position += Vector3.UnitZ;
        game.RunFrame();
        cup.SetPosition(new Vector2(0, bottom + 0.5f));
        cup.Spawned(forceSetSpawned: true);
        game.Run(1);
        // Y is compared without tolerance, because a restored item must stay exactly where it was
        // saved and not settle anew.
        Assert.Equal((holder, bottom + 0.5f), (cup.Object.Parent?.Name, cup.Object.Position.Y));
    }

    [Fact]
    public void An_item_lands_on_the_floor_if_the_table_below_is_destroyed_during_the_fall()
    {
        DropCupAt(new Vector2(0, 3));
        game.Run(0.5);
        // After half a second the cup is still in the air and on its way to the table. It has to
        // give up that target and go on to the floor, to -1.6 instead of -0.6.
        table.Destroy();
        game.Run(3);
        Assert.Equal(Draggable.State.Stable, cup.CurrentState);
        Assert.Equal(-2 - RestingDepth + 0.5f, cup.Object.Position.Y, 3);
    }

    [Fact]
    public void An_item_can_land_on_a_rocking_table_and_is_upright_when_picked_up()
    {
        DropCupAt(new Vector2(0, 3));
        for (var frame = 0; frame < 60; frame++)
        {
            // The table sways by up to 0.06 units and one degree while the cup comes down, so the
            // landing place is a little different in each frame.
            table.Position = new Vector3(0.06f * MathF.Sin(frame * 0.3f), table.Position.Y, 0);
            table.Angle = MathF.Sin(frame * 0.2f);
            game.RunFrame();
        }
        Assert.Equal("Top", cup.Object.Parent?.Name);
        cup.PickUp();
        // The cup may have taken on the tilt of the table as its child. Picking it up has to set
        // the angle to exactly 0, not nearly so.
        Assert.Equal(0, cup.Object.Angle);
    }

    [Fact]
    public void A_picked_up_item_glides_to_the_finger_and_then_follows_exactly()
    {
        var starts = 0;
        Draggable.OnAnyDraggedStartEvent += _ => starts++;
        var rest = cup.GetDragPosition();
        cup.PickUp();
        cup.OnDragged(rest + new Vector2(0, 1));
        game.Run(0.05);
        // The finger is one unit above the item. After 0.05 seconds the item must have left its
        // place but not yet arrived, so it glides and does not jump.
        Assert.InRange(cup.GetDragPosition().Y, rest.Y + 0.2f, rest.Y + 0.9f);
        // This point is 0.09 beside the first finger position and the next one 0.11. Only the
        // second is far enough to turn the pick-up into a drag and to raise the start event, once.
        cup.OnDragged(rest + new Vector2(0.09f, 1));
        Assert.Equal((Draggable.State.PickedUp, 0), (cup.CurrentState, starts));
        cup.OnDragged(rest + new Vector2(0.11f, 1));
        Assert.Equal((Draggable.State.Dragged, 1), (cup.CurrentState, starts));
        // There is no frame between this check and the last move: once dragged, the item is at the
        // finger immediately.
        Assert.Equal(rest + new Vector2(0.11f, 1), cup.GetDragPosition());
        cup.Drop();
        game.Run(2);
        Assert.True(cup.CanBePickedUp);
    }

    [Fact]
    public void An_item_that_stands_lower_is_drawn_in_front()
    {
        var far = CreateItem("Far", new Vector2(7, -2.2f));
        // The cup's lower edge is at -4.5 and that of the other item at -2.7. Both are within the
        // floor, so both stay at their height and only the drawing order is in question.
        DropCupAt(new Vector2(6, -4));
        far.Spawned();
        game.Run(2);
        Assert.True(cup.Object.Position.Z < far.Object.Position.Z);
    }

    [Fact]
    public void A_falling_item_is_drawn_in_front_of_an_item_at_its_landing_height()
    {
        // The vase covers x 5.5 to 6.5 and the cup, dropped at 6.8, covers 6.3 to 7.3, so they
        // overlap by 0.2. Both end at the same height, where their Z may be equal; then the higher
        // sibling index is in front, and by order of creation that would be the vase.
        var vase = CreateItem("Vase", new Vector2(6, 0)); // later in the tree than the cup
        game.RunFrame();
        vase.Spawned();
        game.Run(2);
        DropCupAt(new Vector2(6.8f, 3));
        for (var frame = 0; frame < 60; frame++)
        {
            game.RunFrame();
            var item = cup.Object;
            var other = vase.Object;
            Assert.True(
                item.Position.Z < other.Position.Z || (item.Position.Z == other.Position.Z && item.SiblingIndex > other.SiblingIndex),
                $"The falling item is drawn behind the other one in frame {frame}");
        }
        Assert.Equal(vase.Object.Position.Y, cup.Object.Position.Y, 3);
    }

    [Fact]
    public void An_item_dropped_over_a_wider_vase_lands_in_front_of_the_vase()
    {
        var vase = CreateItem("Vase", new Vector2(0.2f, 0), width: 1.4f);
        game.RunFrame();
        vase.Spawned();
        game.Run(2);
        // This is the Y of the vase's centre. As both items are one unit high, comparing centres
        // gives the same result as comparing lower edges.
        var bottom = vase.Object.Position.Y;
        DropCupAt(new Vector2(0, 3));
        game.Run(2);
        Assert.Equal("Top", cup.Object.Parent?.Name);
        // The vase stands 0.1 below the upper edge of the top, which is 0.3 high, so 0.2 remain
        // below it. The cup must use part of that to stand in front.
        Assert.InRange(cup.Object.Position.Y, bottom - 0.2f, bottom - 0.01f);
        Assert.True(cup.Object.Position.Z < vase.Object.Position.Z);
    }

    [Fact]
    public void An_item_dropped_over_a_doll_behind_a_chest_lands_in_front_of_the_chest()
    {
        // The chest spans y -4.7 to -3.3 and the doll's lower edge is at -3.5, so the doll stands
        // behind it. A place just in front of the doll would be inside the chest; the cup's lower
        // edge has to come down between -4.7 and the end of the floor at -5.
        var chest = CreateObject("Chest", new Vector2(6, -4), new Vector2(2, 1.4f));
        chest.Add<Base>();
        chest.Add<Obstacle>();
        var doll = CreateItem("Doll", new Vector2(6, -3));
        game.RunFrame();
        doll.Stabilize(false);
        DropCupAt(new Vector2(6, -2.7f));
        game.Run(2);
        Assert.InRange(cup.Object.Position.Y - 0.5f, -5, -4.7f);
    }

    [Fact]
    public void An_item_dropped_over_a_doll_on_a_tray_lands_in_front_of_the_tray()
    {
        var tray = CreateItem("Tray", new Vector2(6, -4));
        var doll = CreateItem("Doll", new Vector2(6, -3));
        // The doll stands higher than the tray that holds it. Stepping only in front of the doll
        // would leave the cup behind the tray, so the cup's centre must end below the tray's, at
        // -4.
        doll.Object.SetParent(tray.Object);
        game.RunFrame();
        doll.Stabilize(false);
        DropCupAt(new Vector2(6, -2.9f));
        game.Run(2);
        Assert.InRange(cup.Object.Position.Y, -4.2f, -4.01f);
    }

    [Fact]
    public void An_item_dropped_between_two_jars_stands_in_front_of_both()
    {
        Draggable[] jars = [CreateItem("Jar", new Vector2(-0.5f, 0)), CreateItem("Jar", new Vector2(0.5f, 0))];
        game.RunFrame();
        foreach (var jar in jars) jar.Spawned();
        game.Run(2);
        // The jars cover x -1 to 0 and 0 to 1, and the cup overlaps half of each. Its lower edge
        // is already 0.02 inside the table top but above those of the jars, so it must come
        // forward past both.
        DropCupAt(new Vector2(0, -1.02f + 0.5f)); // at the far edge of the table
        game.Run(2);
        Assert.Equal("Top", cup.Object.Parent?.Name);
        Assert.All(jars, jar => Assert.True(cup.Object.Position.Z < jar.Object.Position.Z));
    }

    /// <summary>Without this wait, the item would search for a surface endlessly in one frame, and the game would freeze.</summary>
    [Fact]
    public void An_item_lands_on_its_disabled_surface_once_the_surface_is_enabled_again()
    {
        DropCupAt(new Vector2(0, 3));
        game.Run(2);
        var top = cup.LandedSurface!;
        cup.PickUp();
        // Switched off while the cup is in the hand, so the drop finds its old surface unusable.
        // The cup has to keep falling over several frames until the collider is back.
        top.Collider.Enabled = false;
        cup.Drop();
        game.Run(0.2);
        Assert.True(cup.IsFalling);
        top.Collider.Enabled = true;
        game.Run(0.2);
        Assert.True(cup.CanBePickedUp);
        Assert.Equal(top, cup.LandedSurface);
    }

    [Fact]
    public void An_item_that_falls_onto_a_plate_is_drawn_in_front_of_the_plate()
    {
        var plate = CreateItem("Plate", new Vector2(6, 0), width: 3);
        plate.Object.Add<Container>();
        CreateObject("Inside", new Vector2(6, 0.35f), new Vector2(3, 0.3f), plate.Object).Add<Surface>();
        game.RunFrame();
        plate.Spawned();
        game.Run(2);
        DropCupAt(new Vector2(6, 3));
        game.Run(0.1);
        // The order is checked in each frame up to the landing, also when the cup changes from
        // falling to lying inside the plate.
        while (!cup.CanBePickedUp)
        {
            Assert.True(cup.Object.Position.Z < plate.Object.Position.Z, $"{cup.CurrentState}");
            game.RunFrame();
        }
        Assert.Equal("Inside", cup.Object.Parent?.Name);
    }

    [Fact]
    public void A_touch_on_an_item_on_tappable_furniture_reaches_the_item()
    {
        new SceneObject("Camera") { Position = new Vector3(0, 0, -10) }.Add<Camera>();
        var input = new SceneObject("Input").Add<InputHandler>();
        table.Add<Tappable>();
        // The box now spans y -5.5 to 0.5 and covers the cup, and the next line brings the table
        // closer to the camera at z -10. The cup must still win the touch where it lies, while one
        // unit to the right, beyond its half width of 0.5, the table is hit.
        table.Get<Box>()!.Size = new Vector2(4, 6); // with a mirror above its top
        table.Position = table.Position with { Z = -2 };
        DropCupAt(new Vector2(0, 3));
        game.Run(2);

        Assert.Equal(cup.Object, FindTouchedObject(cup.Object.Position));
        Assert.Equal(table, FindTouchedObject(cup.Object.Position + new Vector3(1, 0, 0)));

        SceneObject? FindTouchedObject(Vector3 place) => input.GetCurrentHitForPosition(place).Collider?.Object;
    }

    /// <summary>
    /// Goes through the same steps as a hand: pick up, move, let go. The cup lands only while the
    /// game runs, so callers run it before they check the result.
    /// </summary>
    private void DropCupAt(Vector2 position)
    {
        cup.PickUp();
        cup.SetPosition(position);
        cup.Drop();
    }

    /// <summary>
    /// The centre is a place in the world even when there is a parent: the top of a tray at x -6 is
    /// also created at x -6.
    /// </summary>
    private static SceneObject CreateObject(string name, Vector2 center, Vector2 size, SceneObject? parent = null)
    {
        var sceneObject = new SceneObject(name, parent) { Position = new Vector3(center, 0) };
        sceneObject.Add<Box>(box => box.Size = size);
        return sceneObject;
    }

    /// <summary>
    /// Items are one unit high whatever their width, which is where the 0.5 in the expected heights
    /// comes from. They begin unsettled; callers use Spawned to let them fall or Stabilize to keep
    /// them in place.
    /// </summary>
    private static Draggable CreateItem(string name, Vector2 center, float width = 1)
    {
        var item = CreateObject(name, center, new Vector2(width, 1));
        item.Add<Body>(body => body.Kind = BodyKind.Kinematic);
        item.Add<Animator>();
        item.Add<Base>().TurnOnZIndexAutoSort();
        return item.Add<Draggable>();
    }
}

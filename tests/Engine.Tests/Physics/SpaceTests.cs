/*
 * Checks the searches for colliders by point, ray, box and circle: what they find, in which order
 * and how exactly. Most tests place boxes and search at once without running a frame, so a change
 * to an object must reach the next search by itself. Searches fill a buffer given by the caller
 * and return the number of results. Results at the same distance are ordered by depth and then by
 * drawing order, the last drawn first.
 */
using System.Numerics;
using Engine.Drawing;
using Engine.Interface;
using Engine.Objects;
using Engine.Physics;
using Engine.Platform;

namespace Engine.Tests.Physics;

public sealed class SpaceTests : IDisposable
{
    private static readonly Vector2 Down = -Vector2.UnitY;

    private readonly HeadlessGame game = new();
    /// <summary>
    /// Shared by the searches of a test, and each one overwrites the start. Entries beyond the
    /// returned count are old.
    /// </summary>
    private readonly Hit[] hits = new Hit[8];
    private readonly Collider[] found = new Collider[8];

    public void Dispose() => game.Dispose();

    [Fact]
    public void Every_query_sees_colliders_as_they_are_now()
    {
        var cup = Boxes.Add(0, 0, name: "Cup");
        var table = new SceneObject("Table");
        Assert.True(IsCupAt(0, 0));

        cup.Object.Position = new Vector3(5, 0, 0);
        Assert.False(IsCupAt(0, 0));
        Assert.True(IsCupAt(5, 0));

        cup.Object.SetParent(table);
        // The cup kept its world position (5, 0) when it joined the table, so raising the table by
        // 3 takes it to (5, 3).
        table.Position = new Vector3(0, 3, 0);
        Assert.True(IsCupAt(5, 3));

        cup.Size = new Vector2(4);
        // With a width of 4, the cup's right edge lies at 5 + 2 = 7.
        Assert.True(IsCupAt(6.9f, 3));

        cup.Enabled = false;
        Assert.False(IsCupAt(5, 3));
        cup.Enabled = true;
        table.Active = false;
        Assert.False(IsCupAt(5, 3));
        table.Active = true;
        Assert.True(IsCupAt(5, 3));

        table.Destroy();
        // Searches ignore a destroyed object at once, although it exists until the end of the
        // frame.
        Assert.False(IsCupAt(5, 3));
        Assert.Equal(new Vector2(5, 3), cup.Center); // its other members still work
    }

    /// <summary>Places are built on another thread, which mustn't touch the colliders that the game searches meanwhile.</summary>
    [Fact]
    public void A_collider_outside_any_scene_is_not_queued_for_searching()
    {
        var cup = SceneObject.Detached("Cup");
        var box = cup.Add<Box>();
        // Adding a box and changing its layer both concern the search, yet neither may queue it
        // while the object is outside a scene.
        cup.Layer = 5;
        Assert.False(box.GridEntry.IsWaiting);
    }

    /// <summary>
    /// The timeout needs an asynchronous test, hence the task. Without it, a search that never ends
    /// would hang the whole run.
    /// </summary>
    [Fact(Timeout = 10_000)]
    public Task A_search_at_extreme_coordinates_ends_and_finds_the_collider() => Task.Run(static () =>
    {
        // Floats near 1e9 are 64 apart, so adding half the box's width changes nothing and its
        // edges fall together with its centre.
        var lost = Boxes.Add(1e9f, -1e9f, name: "Lost");
        for (var i = 0; i < 9; i++) Boxes.Add(i, 0);

        // Without direction and length, the ray tests just its start.
        Assert.Equal(lost, Space.Ray(new Vector2(1e9f, -1e9f), default, 0).Collider);
    });

    [Fact]
    public void Of_equally_near_colliders_the_last_drawn_is_hit_first()
    {
        var cloth = Boxes.Add(0, 0, name: "Cloth");
        var plate = Boxes.Add(0, 0, name: "Plate");
        // Both boxes are at the same place and depth, so only the order of creation decides.
        Assert.Equal(plate, Space.Ray(Vector2.Zero, Vector2.Zero, 0).Collider);

        new SceneObject("Tray").SetParent(plate.Object);
        // Children are drawn after their parents, so below the tray the cloth now comes after the
        // plate, although it was created first.
        cloth.Object.SetParent(plate.Object.Child("Tray"));
        Assert.Equal(cloth, Space.Ray(Vector2.Zero, Vector2.Zero, 0).Collider);
    }

    [Fact]
    public void FindAt_returns_the_hits_nearest_to_the_viewer_first()
    {
        Boxes.Add(0, 0, z: 2, name: "Wall");
        var doll = Boxes.Add(0, 0, z: -1, name: "Doll").Object;
        doll.Add<Body>();
        Boxes.Add(0, 0, z: -1, on: doll, name: "Mouth", isTrigger: true);
        Boxes.Add(0, 0, z: -11, name: "BehindTheViewer");
        Boxes.Add(0, 0, z: -1, name: "DrawnOverTheDoll");
        Boxes.Add(3, 0, z: -1, name: "Elsewhere");

        var count = Space.FindAt(new Vector3(0.2f, 0, -10), hits);

        // Three boxes share the depth -1. The last created comes first, then the mouth, which as a
        // child is drawn after the doll. The box at -11 is behind the viewer at -10 and is left
        // out.
        Assert.Equal(["DrawnOverTheDoll", "Mouth", "Doll", "Wall"], hits.AsSpan().Names(count));
        // The mouth's hit names the doll, whose body it belongs to. The wall has no body, so its
        // hit names the wall itself.
        Assert.Same(doll, hits[1].Object);
        Assert.Equal("Wall", hits[3].Object!.Name);
        Assert.Equal(new Vector2(0.2f, 0), hits[0].Point);
        // A buffer that is too small receives the nearest hits, not just any two.
        Assert.Equal(["DrawnOverTheDoll", "Mouth"], hits.AsSpan().Names(Space.FindAt(new Vector3(0.2f, 0, -10), hits.AsSpan(0, 2))));
    }

    [Fact]
    public void A_ray_hits_the_nearest_collider_first_and_front_before_back()
    {
        Boxes.Add(0, -5, 9, 1, z: 2, name: "Floor");
        Boxes.Add(0, -5, 1, 1, z: 1, name: "RugAsHighAsTheFloor");
        Boxes.Add(0, -2, name: "Shelf");
        Boxes.Add(0, 0, z: 3, name: "StartsInThis");
        Boxes.Add(3, -2, name: "Aside");

        var count = Space.Ray(new Vector2(0.1f, 0.2f), Down, 10, hits);

        // Floor and rug both have their top at -4.5, so the smaller depth puts the rug first.
        Assert.Equal(["StartsInThis", "Shelf", "RugAsHighAsTheFloor", "Floor"], hits.AsSpan().Names(count));
        Assert.Equal((0, new Vector2(0.1f, 0.2f)), (hits[0].Distance, hits[0].Point));
        Assert.Equal((new Vector2(0.1f, -1.5f), Vector2.UnitY), (hits[1].Point, hits[1].Normal));
        // From the start at 0.2 to the shelf's top at -1.5.
        Assert.Equal(1.7f, hits[1].Distance, 1e-5f);
        Assert.Equal("Shelf", Space.Ray(new Vector2(0, -1), Down, float.PositiveInfinity).Collider!.Name);
    }

    [Theory]
    [InlineData(1, 0.5f, true)] // exactly to the edge
    [InlineData(1.0005f, 0.5f, true)] // ends a hair before the edge
    [InlineData(1.002f, 0.5f, false)]
    [InlineData(0.4f, 0, true)] // starts inside
    [InlineData(0.4f, -3, true)]
    [InlineData(0.6f, -3, false)]
    [InlineData(0.50001f, 0, true)] // rounding has moved the start off the edge
    public void A_ray_tolerates_rounding_errors_at_its_end_and_always_tests_its_start(float height, float length, bool isHit)
    {
        // The top edge is at 0.5. A ray from 1.0005 with length 0.5 ends 0.0005 above it and still
        // hits, while one from 1.002 ends 0.002 above it and misses. A negative length is not
        // taken as its absolute value: only the start is tested.
        Boxes.Add(0, 0);

        Assert.Equal(isHit, Space.Ray(new Vector2(0, height), Down, length).Collider is not null);
    }

    [Fact]
    public void A_ray_without_a_direction_hits_only_colliders_at_its_start()
    {
        Boxes.Add(0, 0, name: "Here");
        Boxes.Add(0, -1.2f, name: "Below");

        // Zero times infinity is NaN, so the end of this ray can't be computed as its start plus
        // direction times length.
        Assert.Equal(["Here"], hits.AsSpan().Names(Space.Ray(Vector2.Zero, default, float.PositiveInfinity, hits)));
    }

    [Fact]
    public void Rays_and_FindAt_hit_only_colliders_on_the_chosen_layers()
    {
        Layers.SetNames("Default", "Floor", "Surface", "Unseen");
        Boxes.Add(0, 0, name: "Floor").Object.Layer = Layers.Find("Floor");
        Boxes.Add(0, 0, name: "Shelf").Object.Layer = Layers.Find("Surface");
        Boxes.Add(0, 0, name: "Hidden").Object.Layer = Layers.Find("Unseen");
        // Applies where a search is given no layers of its own.
        Space.DefaultMask = ~LayerMask.Of("Unseen");
        var start = new Vector2(0, 0);

        Assert.Equal("Floor", Space.Ray(start, Down, 1, LayerMask.Of("Floor")).Collider!.Name);
        // The ray starts inside both boxes, so both distances are 0 and the later created shelf
        // comes first.
        Assert.Equal(["Shelf", "Floor"], hits.AsSpan().Names(Space.Ray(start, Down, 1, hits, LayerMask.Of("Floor", "Surface"))));
        Assert.Equal(["Shelf", "Floor"], hits.AsSpan().Names(Space.FindAt(new Vector3(0, 0, -10), hits)));
        // The default mask is for rays and FindAt only, so an overlap search without layers also
        // finds the hidden box.
        Assert.Equal(3, Space.TouchingBox(start, Vector2.One, found));
        // A misspelt name must fail loudly, not give a mask that finds nothing.
        Assert.Throws<ArgumentException>(() => LayerMask.Of("Flor"));
    }

    [Fact]
    public void Overlap_queries_find_all_touching_colliders()
    {
        var cup = Boxes.Add(0, 0, name: "Cup");
        Boxes.Add(1, 0, name: "EdgeToEdge");
        Boxes.Add(0.9f, 0, z: -1, name: "Trigger", isTrigger: true);
        Boxes.Add(1.6f, 0, name: "Apart");

        // The cup's right edge and the left edge of EdgeToEdge are both at 0.5, and meeting there
        // counts as touching. The cup itself is left out of its own result.
        Assert.Equal(["Trigger", "EdgeToEdge"], found.AsSpan().Names(Space.Touching(cup, found)));
        // The searched box reaches from 1.1 to 1.5. Trigger comes first because of its smaller
        // depth, the others by drawing order.
        Assert.Equal(
            ["Trigger", "Apart", "EdgeToEdge"],
            found.AsSpan().Names(Space.TouchingBox(new Vector2(1.3f, 0), new Vector2(0.4f, 0.01f), found)));
        // The circle's left end is at 2.09, just inside the edge at 2.1. Raised to 0.57, its
        // centre is about 0.122 away from the corner at (2.1, 0.5), more than the radius of 0.11.
        Assert.Equal(["Apart"], found.AsSpan().Names(Space.TouchingCircle(new Vector2(2.2f, 0), 0.11f, found)));
        // The circle is beside the box's corner, though their bounds overlap.
        Assert.Equal(0, Space.TouchingCircle(new Vector2(2.2f, 0.57f), 0.11f, found));
    }

    [Theory]
    [InlineData(0, 1, 1, 1.9f, 0.9f, true)]
    [InlineData(0, 1, 1, 1.9f, 1.1f, false)]
    [InlineData(90, 1, 1, 0.9f, 1.9f, true)]
    [InlineData(90, 1, 1, 1.9f, 0.9f, false)]
    [InlineData(45, 1, 1, 1, 1, true)]
    [InlineData(45, 1, 1, 1.5f, 0, false)] // within the bounds, but outside the box
    [InlineData(30, -1, 1, 1.7f, -0.9f, true)] // mirrored, the box leans the other way
    [InlineData(30, 1, 1, 1.7f, -0.9f, false)]
    [InlineData(0, 1, 0, 1, 0, true)] // a box without height can still be touched
    [InlineData(0, 0, 0, 0, 0, true)]
    [InlineData(0, 0, 0, 0.1f, 0, false)]
    public void Boxes_turn_mirror_and_shrink_with_their_object(float angle, float width, float height, float x, float y, bool isInside)
    {
        var box = Boxes.Add(0, 0, 4, 2);
        // The parent mirrors and the child turns; only in this order does the box lean the other way.
        var parent = new SceneObject("Parent") { LocalScale = new Vector3(width, height, 0) };
        // Keeping the world transform would cancel out the parent's scale, and the box would be
        // neither mirrored nor flattened.
        box.Object.SetParent(parent, keepWorldTransform: false);
        box.Object.LocalAngle = angle;

        // Reaches 2 to each side and 1 up and down before it is turned. At 45 degrees, the point
        // (1.5, 0) lies about 1.06 below the box's long axis and so outside. The next two searches
        // ask for the same point by other routes, which must agree.
        Assert.Equal(isInside, box.Contains(new Vector2(x, y)));
        Assert.Equal(isInside, Space.TouchingBox(new Vector2(x, y), default, found) == 1);
        Assert.Equal(isInside, Space.Ray(new Vector2(x, y), default, 0).Collider is not null);
    }

    [Fact]
    public void A_downward_ray_hits_a_surface_without_height()
    {
        Boxes.Add(0, 0, 2, 0, name: "Shelf").Object.LocalScale = new Vector3(1, 1, 0);

        // The ray is just long enough to end on the surface, which has neither a height nor a
        // depth scale.
        var hit = Space.Ray(new Vector2(0.5f, 3), Down, 3);

        Assert.Equal((new Vector2(0.5f, 0), 3), (hit.Point, hit.Distance));
    }

    [Fact]
    public void A_collider_on_the_interface_moves_with_its_layout()
    {
        new SceneObject("Camera") { Position = new Vector3(0, 0, -10) }.Add<Camera>();
        var panel = new SceneObject("Panel", new SceneObject("Canvas").Add<Canvas>().Object);
        Frame.Of(panel).Place("middle", size: new Vector2(200, 100));
        var corner = new SceneObject("Corner", panel);
        Frame.Of(corner).Place("top right", size: default(Vector2));
        new SceneObject("Cup", corner).Add<Box>();
        // The panel is centred and 200 by 100 units large, so its top right corner is at (100,
        // 50).
        Assert.True(IsCupAt(100 / 108f, 50 / 108f)); // 1080 interface units are 10 world units

        panel.Frame!.Size = new Vector2(1000, 100);

        // No frame has run since the resize, so the search itself must see the new layout. Half
        // the new width of 1000 takes the corner to 500.
        Assert.False(IsCupAt(100 / 108f, 50 / 108f));
        Assert.True(IsCupAt(500 / 108f, 50 / 108f));
    }

    [Fact]
    public void The_search_grids_find_the_same_colliders_as_a_full_search()
    {
        // The fixed seed repeats the same sequence, so that a failure can be reproduced.
        var random = new Random(4);
        var all = new List<Collider>();
        for (var i = 0; i < 300; i++) all.Add(Boxes.Add(0, 0, name: $"{i}"));
        // Has room for all the boxes, so no result is cut off.
        var near = new Collider[300];

        for (var round = 0; round < 20; round++)
        {
            foreach (var collider in all)
            {
                // About a third of the boxes change in each round, so the grids hold fresh entries
                // beside old ones.
                if (random.Next(3) > 0) continue;
                // The exponent runs from -2 to 2, which gives sizes from 0.01 to 100; the middle
                // value 0.5 gives 1.
                var size = MathF.Pow(10, random.NextSingle() * 4 - 2); // from the size of a crumb to that of a house
                collider.Object.Position = new Vector3(random.NextSingle() * 60 - 30, random.NextSingle() * 60 - 30, 0);
                collider.Object.LocalScale = new Vector3(size, size * random.NextSingle(), 1);
                collider.Enabled = random.Next(10) > 0;
                collider.IsTrigger = random.Next(4) == 0;
                collider.Object.Layer = random.Next(3);
            }
            foreach (var collider in all)
            {
                // The values 1 to 7 are the combinations of the three layers used here, without
                // the empty one.
                var layers = new LayerMask(random.Next(1, 8));
                // The full search tests each pair directly, without the grids, and so serves as
                // the reference. It also covers disabled boxes as the searching side.
                var expected = all
                    .Where(other => other != collider && other.Enabled && layers.Contains(other.Object.Layer) && other.Touches(collider))
                    .Select(other => other.Name);
                var count = Space.Touching(collider, near, layers);
                // Both sides are sorted, because only the set of results counts here.
                Assert.Equal(expected.Order(), near.AsSpan().Names(count).Order());
            }
        }
    }

    /// <summary>
    /// Expects the cup to be the only collider there. The name is read only after a count of 1,
    /// since the entry could otherwise come from an earlier search.
    /// </summary>
    private bool IsCupAt(float x, float y) => Space.TouchingCircle(new Vector2(x, y), 0.01f, found) == 1 && found[0].Name == "Cup";
}

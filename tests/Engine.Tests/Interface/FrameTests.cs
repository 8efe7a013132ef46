/*
 * Checks how frames place and size nodes: by anchors, by rows, columns and grids, and by canvases
 * that follow the camera. InterfaceFixture provides a camera and a canvas, under which AddNode
 * hangs its nodes unless a parent is given. Many tests change a frame and read a position straight
 * away, since a layout has to be up to date whenever it is read. Others run frames first, because
 * following the camera and removing destroyed nodes are checked across frames. Two small
 * components at the end observe when nodes are created and measured.
 */
using System.Numerics;
using Engine.Drawing;
using Engine.Interface;
using Engine.Objects;
using Engine.Tests.Objects;
using Engine.Tests.Platform;

namespace Engine.Tests.Interface;

public sealed class FrameTests : IDisposable
{
    private readonly InterfaceFixture fixture = new();

    /// <summary>
    /// The parent spans -400 to 400 and -300 to 300 around its middle, with Y pointing up. "top
    /// left" with an offset of 24, -24 therefore starts at -400 + 24 = -376 and ends at the top at
    /// 300 - 24 = 276. Along a filled direction the size is added to the parent's: -40 gives a
    /// width of 760. "fill top" fills the width, "fill middle" the height.
    /// </summary>
    [Theory]
    [InlineData("middle", 10, 20, 100, 50, -40, -5, 60, 45)]
    [InlineData("top left", 24, -24, 100, 50, -376, 226, -276, 276)]
    [InlineData("right", -100, 0, 100, 50, 200, -25, 300, 25)]
    [InlineData("bottom", 0, 10, 100, 50, -50, -290, 50, -240)]
    [InlineData("fill", 0, 0, -40, -60, -380, -270, 380, 270)]
    [InlineData("fill top", 0, -10, 0, 50, -400, 240, 400, 290)]
    [InlineData("fill middle", 0, 0, 100, -60, -50, -270, 50, 270)]
    public void A_node_is_placed_relative_to_its_parent_by_its_anchor(
        string anchor, float x, float y, float width, float height, float left, float bottom, float right, float top)
    {
        var parent = fixture.AddNode(size: new Vector2(800, 600));

        var node = fixture.AddNode(anchor, new Vector2(x, y), new Vector2(width, height), parent);

        // Area is measured from the node's own position, so adding both gives the corner as the
        // parent sees it.
        var corner = new Vector2(node.LocalPosition.X, node.LocalPosition.Y) + node.Frame!.Area.Min;
        Assert.Equal(new Vector2(left, bottom), corner);
        Assert.Equal(new Vector2(right, top), corner + node.Frame.Size);
    }

    /// <summary>Content is built on other threads, while scenes and cameras change on the game's own.</summary>
    [Fact]
    public void A_canvas_outside_a_scene_does_not_look_for_its_camera()
    {
        fixture.Camera.Object.Position = new Vector3(40, 0, -10);
        var screen = SceneObject.Detached("Screen");
        screen.Add<Canvas>();
        Assert.Equal(0, screen.Position.X);

        // The copy belongs to the scene, unlike the detached node it was made from, and so moves
        // to the camera at 40.
        var shown = screen.Copy();
        fixture.Run();

        Assert.Equal(40, shown.Position.X);
    }

    /// <summary>
    /// The view has the shape 16 to 9. A minimum of 1600 is already met by 1920; one of 2400 widens
    /// the canvas and raises its height to 2400 * 9 / 16 = 1350.
    /// </summary>
    [Theory]
    [InlineData(1600, 1920, 1080)]
    [InlineData(2400, 2400, 1350)]
    public void A_canvas_fills_the_view_and_is_never_narrower_than_its_minimum_width(float minWidth, float width, float height)
    {
        InterfaceFixture.SetField(fixture.Canvas, "minWidth", minWidth);
        // The field is set behind the canvas's back, so the frame is told to take its size again.
        fixture.Canvas.Object.Frame!.FollowView();

        var size = fixture.Canvas.Object.Frame.Size;
        Assert.Equal(width, size.X, 0.01f);
        Assert.Equal(height, size.Y, 0.01f);
        Assert.Equal(0, fixture.GetPixel(fixture.AddNode("bottom left", size: Vector2.Zero)).Length(), 0.01f);
    }

    [Fact]
    public void A_filling_node_grows_with_its_parent_and_keeps_its_margins()
    {
        var parent = fixture.AddNode(size: new Vector2(800, 600));
        var node = fixture.AddNode("fill", on: parent);
        var inside = fixture.AddNode("top right", on: node);
        node.Frame!.LowerLeft = new Vector2(10, 20);
        node.Frame.UpperRight = new Vector2(-30, -40);
        // The margins are offsets from the parent's corners: 800 - 10 - 30 = 760 and 600 - 20 - 40
        // = 540.
        Assert.Equal(new Vector2(760, 540), node.Frame.Size);
        var before = inside.Position;

        parent.Frame!.Size = new Vector2(1000, 800);

        Assert.Equal(new Vector2(960, 740), node.Frame.Size);
        Assert.Equal((new Vector2(10, 20), new Vector2(-30, -40)), (node.Frame.LowerLeft, node.Frame.UpperRight));
        // The change has to reach nodes further down the tree as well, not just the direct child.
        Assert.NotEqual(before, inside.Position);
    }

    [Fact]
    public void A_node_keeps_its_world_position_when_moved_to_another_parent()
    {
        var left = fixture.AddNode("left", size: new Vector2(300));
        var right = fixture.AddNode("fill");
        var node = fixture.AddNode("top left", new Vector2(5, -5), on: left);

        node.Position = new Vector3(1, 2, 0);
        node.SetParent(right);
        // A new layout computes the node's place from its anchor and offset, so this fails if
        // SetParent kept the world position without converting the offset. The shift caused by one
        // unit stays within the tolerance.
        right.Frame!.Size -= new Vector2(1); // lays everything out again

        Assert.Equal(1, node.Position.X, 0.01f);
        Assert.Equal(2, node.Position.Y, 0.01f);
    }

    [Fact]
    public void An_image_has_the_size_of_its_picture_unless_another_size_is_set()
    {
        var picture = Picture.FromPixels(40, 30, new Pixel[40 * 30]);
        var free = fixture.AddNode();
        var set = fixture.AddNode(size: new Vector2(100));
        free.Add<Image>().Picture = picture;
        set.Add<Image>().Picture = picture;

        Assert.Equal((new Vector2(40, 30), new Vector2(100)), (free.Frame!.Size, set.Frame!.Size));

        set.Get<Image>()!.SetNativeSize();
        Assert.Equal(new Vector2(40, 30), set.Frame.Size);
    }

    [Fact]
    public void An_unchanged_layout_is_not_calculated_again()
    {
        var node = fixture.AddNode();
        var counter = node.Add<MeasurementCounter>();
        // Reading the position completes the first layout, so that its measurements are not
        // counted below.
        _ = node.Position;
        var before = counter.Count;

        for (var i = 0; i < 3; i++)
        {
            fixture.Run();
            _ = (node.Position, node.Frame!.Size);
        }

        Assert.Equal(before, counter.Count);
    }

    [Fact]
    public void Grids_rows_and_columns_arrange_only_their_visible_children()
    {
        var grid = fixture.AddNode("top left");
        grid.Add<Grid>(grid =>
        {
            grid.Cell = new Vector2(50, 40);
            grid.Spacing = new Vector2(10, 5);
            grid.Columns = 2;
            grid.Padding = new Edges(1, 2, 3, 4);
        });
        var cells = Enumerable.Range(0, 4).Select(_ => fixture.AddNode(on: grid)).ToList();
        // Padding is left, top, right, bottom. The width is 1 + 50 + 10 + 50 + 3 = 114 and the
        // height 2 + 40 + 5 + 40 + 4 = 91.
        Assert.Equal(new Vector2(114, 91), grid.Frame!.Size);

        cells[0].Active = false;
        // The three remaining cells move up to fill the gap. The first has its centre at 1 + 25 =
        // 26 and -(2 + 20) = -22; the next column is 60 further right, the next row 45 lower.
        Assert.Equal([(26f, -22f), (86f, -22f), (26f, -67f)], cells.Skip(1).Select(GetPosition));
        cells[3].Destroy();
        fixture.Run();
        // Two cells need a single row: 2 + 40 + 4 = 46.
        Assert.Equal(new Vector2(114, 46), grid.Frame.Size);

        var column = fixture.AddNode("top left");
        column.Add<Column>().Spacing = 10;
        var row = fixture.AddNode(on: column);
        row.Add<Row>().Spacing = 5;
        var first = fixture.AddNode(size: new Vector2(30, 20), on: row);
        var second = fixture.AddNode(size: new Vector2(10, 40), on: row);
        var below = fixture.AddNode(size: new Vector2(100, 10), on: column);
        // The row is 30 + 5 + 10 = 45 wide and as high as its highest child. The column is as wide
        // as its widest child and 40 + 10 + 10 = 60 high.
        Assert.Equal((new Vector2(100, 60), new Vector2(45, 40)), (column.Frame!.Size, row.Frame!.Size));

        first.Frame!.Size = new Vector2(60, 60);
        // The row is now 60 high and passes this on to the column. The second node is centred at
        // 60 + 5 + 5 = 70 and halfway down the row; the one below at 60 + 10 + 5 = 75 from the
        // top.
        Assert.Equal((70f, -30f), GetPosition(second));
        Assert.Equal((50f, -75f), GetPosition(below));
    }

    [Fact]
    public void A_canvas_follows_the_camera_and_its_zoom_unless_placed_in_the_world()
    {
        var corner = fixture.AddNode("top right");
        var inWorld = new SceneObject("World").Add<Canvas>(canvas => canvas.InWorld = true).Object;
        var before = inWorld.Position;

        fixture.Camera.Object.Position += new Vector3(3, 1, 0);
        fixture.Camera.Size = 4;
        fixture.Run();

        var view = fixture.Camera.View;
        Assert.Equal(view.Max.X, corner.Position.X, 0.001f);
        Assert.Equal(view.Max.Y, corner.Position.Y, 0.001f);
        Assert.Equal(before, inWorld.Position);
    }

    [Fact]
    public void A_longer_text_moves_the_next_node_in_its_row()
    {
        var row = fixture.AddNode("top left");
        row.Add<Row>();
        var label = fixture.AddNode(on: row).Add<Label>();
        var after = fixture.AddNode(on: row);
        label.Text = "Ann";
        var before = after.Position.X;

        label.Text = "Anna and the bear";

        Assert.True(after.Position.X > before);
    }

    [Fact]
    public void Enabling_a_layout_arranges_its_children_at_once()
    {
        var node = fixture.AddNode("top left");
        var row = node.Add<Row>(row => row.Enabled = false);
        var first = fixture.AddNode(on: node);
        var second = fixture.AddNode(on: node);
        // While the row is disabled nothing arranges the children, so both lie in the same place.
        Assert.Equal(first.Position, second.Position);

        row.Enabled = true;

        Assert.NotEqual(first.Position, second.Position);
    }

    [Fact]
    public void A_canvas_inside_another_canvas_is_laid_out_like_any_node()
    {
        var inner = fixture.AddNode("top left", new Vector2(50, -50), new Vector2(400, 300));
        inner.Add<Canvas>();
        var corner = fixture.AddNode("bottom right", size: Vector2.Zero, on: inner);

        // Pixels count from the bottom left of a view 1080 high: 50 + 400 = 450 and 1080 - 50 -
        // 300 = 730.
        Assert.Equal(new Vector2(450, 730), fixture.GetPixel(corner));
    }

    [Fact]
    public void A_canvas_follows_a_camera_that_moves_in_the_same_frame()
    {
        var corner = fixture.AddNode("top right");
        var gaps = new List<float>();
        fixture.Camera.Object.Add<FrameAction>().Run = () => fixture.Camera.Object.Position += Vector3.UnitX;
        // The gap is taken at the moment of drawing. The camera moves by 1 in each frame, so a
        // canvas that lags one frame behind would show a gap of 1.
        GameLoop.Drawing = () => gaps.Add(fixture.Camera.View.Max.X - corner.Position.X);

        fixture.Run(3);

        Assert.All(gaps, gap => Assert.Equal(0, gap, 0.001f));
    }

    [Fact]
    public void Nodes_are_laid_out_before_the_components_of_their_scene_are_created()
    {
        Vector3? seen = null;
        Scenes.Source = new TestScenes
        {
            ["Place"] = root =>
            {
                var canvas = new SceneObject("Interface", root);
                // Created is assigned after Add has returned, so this relies on OnCreated being
                // called later, once the scene has been built.
                new SceneObject("First", root).Add<CreationAction>().Created = () => seen = Scenes.Named("Corner")!.Position;
                // Moves "First" ahead of the canvas, so that the corner's position cannot be right
                // merely because the canvas came earlier in the tree.
                root.Children[1].SiblingIndex = 0;
                canvas.Add<Canvas>();
                Frame.Of(new SceneObject("Corner", canvas)).Place("top right");
                new SceneObject("Camera", root) { Position = new Vector3(3, 0, -10) }.Add<Camera>();
            },
        };

        Scenes.Load("Place");
        fixture.Run(3);

        // The camera stands at x = 3 and sees 5 units up and 5 * 16 / 9 to the side, which puts
        // the top right corner at about 11.89, 5.
        Assert.Equal(new Vector2(3 + 5 * 16 / 9f, 5), new Vector2(seen!.Value.X, seen.Value.Y));
    }

    [Fact]
    public void A_scrolling_list_allocates_no_memory()
    {
        var list = fixture.AddPanel(size: new Vector2(300));
        var content = fixture.AddNode("fill", on: list);
        content.Add<Grid>();
        for (var i = 0; i < 50; i++) fixture.AddPanel(on: content).Add<Button>();
        var view = list.Add<ScrollView>(view => view.Content = content);
        fixture.Press(list);
        fixture.Move(new Vector2(0, 50), 10);
        fixture.Release();

        var allocated = 0L;
        // Each round overwrites the result, so the last one alone is judged.
        for (var round = 0; round < 3; round++) // the first rounds may allocate what is needed only once
        {
            var before = GC.GetAllocatedBytesForCurrentThread();
            fixture.Run(5);
            allocated = GC.GetAllocatedBytesForCurrentThread() - before;
        }

        // The list must still be gliding after the release, or the rounds would have measured a
        // list at rest.
        Assert.NotEqual(default, view.Velocity);
        Assert.Equal(0, allocated);
    }

    public void Dispose() => fixture.Dispose();

    /// <summary>
    /// Returns a plain tuple, which lets a whole list of positions be compared with literals.
    /// </summary>
    private static (float, float) GetPosition(SceneObject node) => (node.Frame!.Position.X, node.Frame.Position.Y);

    private sealed class CreationAction : Component
    {
        /// <summary>
        /// Does nothing by default, so the component can be added before an action is assigned.
        /// </summary>
        public Action Created { get; set; } = static () => { };

        protected override void OnCreated() => Created();
    }

    private sealed class MeasurementCounter : Component, INaturalSize
    {
        public int Count { get; private set; }

        /// <summary>
        /// Always asks for the same size, so Count rises through repeated measuring and not through
        /// a layout that changes.
        /// </summary>
        public Vector2 MeasureSize(Vector2 given)
        {
            Count++;
            return new Vector2(10);
        }
    }
}

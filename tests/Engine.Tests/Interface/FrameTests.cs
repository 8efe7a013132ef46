using System.Numerics;
using Engine.Drawing;
using Engine.Interface;
using Engine.Objects;
using Engine.Tests.Platform;

namespace Engine.Tests.Interface;

public sealed class FrameTests : IDisposable
{
    private readonly Stage stage = new();

    [Theory]
    [InlineData("middle", 10, 20, 100, 50, -40, -5, 60, 45)]
    [InlineData("top left", 24, -24, 100, 50, -376, 226, -276, 276)]
    [InlineData("right", -100, 0, 100, 50, 200, -25, 300, 25)]
    [InlineData("bottom", 0, 10, 100, 50, -50, -290, 50, -240)]
    [InlineData("fill", 0, 0, -40, -60, -380, -270, 380, 270)]
    [InlineData("fill top", 0, -10, 0, 50, -400, 240, 400, 290)]
    [InlineData("fill middle", 0, 0, 100, -60, -50, -270, 50, 270)]
    public void Hangs_on_its_parent_as_content_says(string anchor, float x, float y, float width, float height, float left, float bottom, float right, float top)
    {
        var parent = stage.Node(size: new Vector2(800, 600));

        var node = stage.Node(anchor, new Vector2(x, y), new Vector2(width, height), parent);

        var corner = new Vector2(node.LocalPosition.X, node.LocalPosition.Y) + node.Frame!.Area.Min;
        Assert.Equal(new Vector2(left, bottom), corner);
        Assert.Equal(new Vector2(right, top), corner + node.Frame.Size);
    }

    /// <summary>Content is built on other threads, while scenes and cameras change on the game's own.</summary>
    [Fact]
    public void Canvas_looks_for_its_camera_only_once_it_is_in_a_scene()
    {
        stage.Camera.Object.Position = new Vector3(40, 0, -10);
        var screen = SceneObject.Detached("Screen");
        screen.Add<Canvas>();
        Assert.Equal(0, screen.Position.X);

        var shown = screen.Copy();
        stage.Run();

        Assert.Equal(40, shown.Position.X);
    }

    [Theory]
    [InlineData(1600, 1920, 1080)]
    [InlineData(2400, 2400, 1350)]
    public void Canvas_is_as_wide_as_it_has_to_be_and_fills_the_view(float leastWidth, float width, float height)
    {
        Stage.SetUp(stage.Canvas, "leastWidth", leastWidth);
        stage.Canvas.Object.Frame!.StandAnew();

        var size = stage.Canvas.Object.Frame.Size;
        Assert.Equal(width, size.X, 0.01f);
        Assert.Equal(height, size.Y, 0.01f);
        Assert.Equal(0, stage.PixelOf(stage.Node("bottom left", size: Vector2.Zero)).Length(), 0.01f);
    }

    [Fact]
    public void Grows_with_its_parent_and_keeps_its_margins()
    {
        var parent = stage.Node(size: new Vector2(800, 600));
        var node = stage.Node("fill", on: parent);
        var inside = stage.Node("top right", on: node);
        node.Frame!.LowerLeft = new Vector2(10, 20);
        node.Frame.UpperRight = new Vector2(-30, -40);
        Assert.Equal(new Vector2(760, 540), node.Frame.Size);
        var before = inside.Position;

        parent.Frame!.Size = new Vector2(1000, 800);

        Assert.Equal(new Vector2(960, 740), node.Frame.Size);
        Assert.Equal((new Vector2(10, 20), new Vector2(-30, -40)), (node.Frame.LowerLeft, node.Frame.UpperRight));
        Assert.NotEqual(before, inside.Position);
    }

    [Fact]
    public void Can_be_placed_in_the_world_and_moved_to_another_parent()
    {
        var (left, right) = (stage.Node("left", size: new Vector2(300)), stage.Node("fill"));
        var node = stage.Node("top left", new Vector2(5, -5), on: left);

        node.Position = new Vector3(1, 2, 0);
        node.SetParent(right);
        right.Frame!.Size -= new Vector2(1); // lays everything out again

        Assert.Equal(1, node.Position.X, 0.01f);
        Assert.Equal(2, node.Position.Y, 0.01f);
    }

    [Fact]
    public void Is_as_large_as_what_it_shows_unless_it_has_a_size()
    {
        var picture = Picture.FromPixels(40, 30, new Pixel[40 * 30]);
        var (free, set) = (stage.Node(), stage.Node(size: new Vector2(100)));
        free.Add<Image>().Picture = picture;
        set.Add<Image>().Picture = picture;

        Assert.Equal((new Vector2(40, 30), new Vector2(100)), (free.Frame!.Size, set.Frame!.Size));

        set.Get<Image>()!.SetNativeSize();
        Assert.Equal(new Vector2(40, 30), set.Frame.Size);
    }

    [Fact]
    public void Works_nothing_out_while_nothing_changes()
    {
        var node = stage.Node();
        var probe = node.Add<Probe>();
        _ = node.Position;
        var before = probe.Asked;

        for (var i = 0; i < 3; i++)
        {
            stage.Run();
            _ = (node.Position, node.Frame!.Size);
        }

        Assert.Equal(before, probe.Asked);
    }

    [Fact]
    public void Grids_rows_and_columns_make_room_for_what_is_shown()
    {
        var grid = stage.Node("top left");
        grid.Add<Grid>(grid => (grid.Cell, grid.Spacing, grid.Columns, grid.Padding) = (new Vector2(50, 40), new Vector2(10, 5), 2, new Edges(1, 2, 3, 4)));
        var cells = Enumerable.Range(0, 4).Select(_ => stage.Node(on: grid)).ToList();
        Assert.Equal(new Vector2(114, 91), grid.Frame!.Size);

        cells[0].Active = false;
        Assert.Equal([(26f, -22f), (86f, -22f), (26f, -67f)], cells.Skip(1).Select(PlaceOf));
        cells[3].Destroy();
        stage.Run();
        Assert.Equal(new Vector2(114, 46), grid.Frame.Size);

        var column = stage.Node("top left");
        column.Add<Column>().Spacing = 10;
        var row = stage.Node(on: column);
        row.Add<Row>().Spacing = 5;
        var (first, second, below) = (stage.Node(size: new Vector2(30, 20), on: row), stage.Node(size: new Vector2(10, 40), on: row), stage.Node(size: new Vector2(100, 10), on: column));
        Assert.Equal((new Vector2(100, 60), new Vector2(45, 40)), (column.Frame!.Size, row.Frame!.Size));

        first.Frame!.Size = new Vector2(60, 60);
        Assert.Equal((70f, -30f), PlaceOf(second));
        Assert.Equal((50f, -75f), PlaceOf(below));
    }

    [Fact]
    public void Canvas_stays_before_the_camera_and_fills_the_view()
    {
        var corner = stage.Node("top right");
        var inWorld = new SceneObject("World").Add<Canvas>(canvas => canvas.InWorld = true).Object;
        var before = inWorld.Position;

        stage.Camera.Object.Position += new Vector3(3, 1, 0);
        stage.Camera.Size = 4;
        stage.Run();

        var view = stage.Camera.View;
        Assert.Equal(view.Max.X, corner.Position.X, 0.001f);
        Assert.Equal(view.Max.Y, corner.Position.Y, 0.001f);
        Assert.Equal(before, inWorld.Position);
    }

    [Fact]
    public void What_comes_after_a_text_moves_on_when_the_text_grows()
    {
        var row = stage.Node("top left");
        row.Add<Row>();
        var label = stage.Node(on: row).Add<Label>();
        var after = stage.Node(on: row);
        label.Text = "Ann";
        var before = after.Position.X;

        label.Text = "Anna and the bear";

        Assert.True(after.Position.X > before);
    }

    [Fact]
    public void A_layout_puts_things_in_order_from_the_moment_it_is_switched_on()
    {
        var node = stage.Node("top left");
        var row = node.Add<Row>(row => row.Enabled = false);
        var (first, second) = (stage.Node(on: node), stage.Node(on: node));
        Assert.Equal(first.Position, second.Position);

        row.Enabled = true;

        Assert.NotEqual(first.Position, second.Position);
    }

    [Fact]
    public void A_canvas_on_another_is_a_node_like_any_other()
    {
        var inner = stage.Node("top left", new Vector2(50, -50), new Vector2(400, 300));
        inner.Add<Canvas>();
        var corner = stage.Node("bottom right", size: Vector2.Zero, on: inner);

        Assert.Equal(new Vector2(450, 730), stage.PixelOf(corner));
    }

    [Fact]
    public void Canvas_is_drawn_before_a_camera_that_moved_in_the_same_frame()
    {
        var corner = stage.Node("top right");
        var gaps = new List<float>();
        stage.Camera.Object.Add<Rider>();
        GameLoop.Drawing = () => gaps.Add(stage.Camera.View.Max.X - corner.Position.X);

        stage.Run(3);

        Assert.All(gaps, gap => Assert.Equal(0, gap, 0.001f));
    }

    [Fact]
    public void Nodes_stand_in_place_before_anything_of_their_scene_is_created()
    {
        Vector3? seen = null;
        Scenes.Source = new MadeScenes
        {
            ["Place"] = root =>
            {
                var canvas = new SceneObject("Interface", root);
                new SceneObject("First", root).Add<Onlooker>().Created = () => seen = Scenes.Named("Corner")!.Position;
                root.Children[1].SiblingIndex = 0;
                canvas.Add<Canvas>();
                Frame.Of(new SceneObject("Corner", canvas)).Place("top right");
                new SceneObject("Camera", root) { Position = new Vector3(3, 0, -10) }.Add<Camera>();
            },
        };

        Scenes.Load("Place");
        stage.Run(3);

        Assert.Equal(new Vector2(3 + 5 * 16 / 9f, 5), new Vector2(seen!.Value.X, seen.Value.Y));
    }

    [Fact]
    public void Steady_frames_allocate_nothing()
    {
        var list = stage.Panel(size: new Vector2(300));
        var content = stage.Node("fill", on: list);
        content.Add<Grid>();
        for (var i = 0; i < 50; i++) stage.Panel(on: content).Add<Button>();
        var view = list.Add<ScrollView>(view => view.Content = content);
        stage.Press(list);
        stage.Move(new Vector2(0, 50), 10);
        stage.Release();

        var allocated = 0L;
        for (var round = 0; round < 3; round++) // the first rounds may allocate what is needed only once
        {
            var before = GC.GetAllocatedBytesForCurrentThread();
            stage.Run(5);
            allocated = GC.GetAllocatedBytesForCurrentThread() - before;
        }

        Assert.NotEqual(default, view.Velocity);
        Assert.Equal(0, allocated);
    }

    public void Dispose() => stage.Dispose();

    private static (float, float) PlaceOf(SceneObject node) => (node.Frame!.Position.X, node.Frame.Position.Y);

    private sealed class Onlooker : Component
    {
        public Action Created { get; set; } = static () => { };

        protected override void OnCreated() => Created();
    }

    private sealed class Probe : Component, INaturalSize
    {
        public int Asked { get; private set; }

        public Vector2 FindSize(Vector2 given)
        {
            Asked++;
            return new Vector2(10);
        }
    }

    private sealed class Rider : Component
    {
        protected override void OnFrame() => Object.Position += Vector3.UnitX;
    }
}

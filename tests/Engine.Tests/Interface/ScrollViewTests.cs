using System.Numerics;
using Engine.Input;
using Engine.Interface;
using Engine.Objects;

namespace Engine.Tests.Interface;

public sealed class ScrollViewTests : IDisposable
{
    private readonly Stage stage = new();

    [Fact]
    public void Begins_at_the_first_row_also_when_it_is_filled_later()
    {
        var view = List(rows: 0);
        stage.Run();
        view.NormalizedPosition = Vector2.Zero;

        Fill(view, 10);
        stage.Run(2);

        Assert.Equal(1, view.NormalizedPosition.Y);
        Assert.Equal(150, TopOf(view.Content.Children[0], view), 0.01f);
    }

    [Fact]
    public void Follows_the_finger_glides_on_and_stops_exactly_at_its_end()
    {
        var view = List(rows: 10);
        stage.Run();
        var reports = new List<float>();
        view.Changed += position => reports.Add(position.Y);

        stage.Press(view.Object);
        stage.Move(new Vector2(0, 5 + 60), 3);
        Assert.Equal(150 + 60, TopOf(view.Content.Children[0], view), 0.01f);
        stage.Release();
        var released = view.NormalizedPosition.Y;
        stage.Run(8);
        Assert.InRange(view.NormalizedPosition.Y, 0.3f, released - 0.05f);

        stage.Press(view.Object);
        stage.Move(new Vector2(0, 900), 3);
        Assert.InRange(TopOf(view.Content.Children[^1], view), -49, 100); // dragged beyond its end, but still visible
        stage.Release();
        stage.Run(60);

        Assert.Equal(0, view.NormalizedPosition.Y);
        Assert.Equal(-50, TopOf(view.Content.Children[^1], view), 0.01f);
        Assert.Equal(default, view.Velocity);
        Assert.Equal(reports.Distinct(), reports);
        Assert.Equal(0, reports[^1]);
    }

    [Fact]
    public void A_finger_stops_the_glide()
    {
        var view = List(rows: 10);
        stage.Run();
        stage.Press(view.Object);
        stage.Move(new Vector2(0, 100), 2);
        stage.Release();
        stage.Run();

        stage.Press(view.Object);
        var held = view.NormalizedPosition;
        stage.Run(5);

        Assert.Equal(held, view.NormalizedPosition);
    }

    [Fact]
    public void Setting_its_position_stops_the_glide_and_is_read_back_exactly()
    {
        var view = List(rows: 10);
        stage.Run();
        stage.Press(view.Object);
        stage.Move(new Vector2(0, 100), 2);
        stage.Release();

        // Snapping to a page moves the list like this: step by step until it is there.
        var steps = 0;
        while (view.NormalizedPosition.Y != 1f / 3)
        {
            Assert.InRange(++steps, 0, 100);
            view.NormalizedPosition = new Vector2(0, Moves.Towards(view.NormalizedPosition.Y, 1f / 3, 0.01f));
            stage.Run();
        }
        stage.Run(3);

        Assert.Equal(1f / 3, view.NormalizedPosition.Y);
    }

    [Fact]
    public void Reports_movement_once_a_frame_after_everybody_else()
    {
        var view = List(rows: 10);
        stage.Run();
        var heard = new List<string>();
        new SceneObject("Game").Add<Mover>().Move = () =>
        {
            heard.Add("frame");
            view.NormalizedPosition = new Vector2(0, 0.8f);
            view.NormalizedPosition = new Vector2(0, 0.5f);
        };
        view.Changed += position => heard.Add($"at {position.Y}");

        stage.Run(2);

        Assert.Equal(["frame", "at 0.5", "frame"], heard);
    }

    [Theory]
    [InlineData(40, 0)]
    [InlineData(20, 1)] // no more than a small finger trembles during a tap
    public void Scrolling_is_no_click_and_what_is_scrolled_away_cant_be_pressed(float way, int clicks)
    {
        var view = List(rows: 10);
        var (first, last) = (view.Content.Children[0], view.Content.Children[^1]);
        var clicked = 0;
        first.Add<Button>().OnClick += () => clicked++;

        stage.Press(first);
        stage.Move(new Vector2(0, way), 2);
        stage.Release();
        Assert.Equal((clicks, clicks > 0), (clicked, view.NormalizedPosition.Y == 1));

        stage.Press(last);
        Assert.False(Selection.IsAnythingSelected);
    }

    [Fact]
    public void Leaves_a_drag_across_to_the_view_around_it()
    {
        var window = stage.Panel(size: new Vector2(300));
        var content = stage.Node("left", on: window);
        content.Add<Row>();
        var pages = window.Add<ScrollView>(view => (view.Content, view.Horizontal, view.Vertical) = (content, true, false));
        var list = List(rows: 10, on: pages.Content);
        List(rows: 10, on: pages.Content);

        stage.Press(list.Object);
        stage.Move(new Vector2(-100, 20), 4);
        stage.Release();
        stage.Press(list.Object);
        stage.Move(new Vector2(10, 50), 4);

        Assert.True(pages.NormalizedPosition.X > 0.2f);
        Assert.True(list.NormalizedPosition.Y is < 0.99f and > 0.9f);
    }

    [Fact]
    public void The_wheel_scrolls_the_list_under_it_and_elsewhere_is_two_fingers()
    {
        var view = List(rows: 10);
        stage.Move(stage.PixelOf(view.Object) - Pointer.Position);
        Wheel.Roll(-2, isShifted: false);
        stage.Run(20);
        Assert.Equal(150 + 240, TopOf(view.Content.Children[0], view), 0.5f);
        Assert.Empty(Pointer.Touches);

        Wheel.Roll(5, isShifted: false);
        stage.Run(20);
        Assert.Equal(1, view.NormalizedPosition.Y);

        stage.Move(new Vector2(400, 0));
        Wheel.Roll(1, isShifted: false);
        stage.Run();
        Assert.Equal((2, 1), (Pointer.Touches.Count, view.NormalizedPosition.Y));
    }

    [Fact]
    public void Switched_off_for_a_frame_it_loses_the_finger_for_good()
    {
        var view = List(rows: 10);
        stage.Press(view.Object);

        view.Enabled = false;
        stage.Run();
        view.Enabled = true;
        stage.Move(new Vector2(0, 100), 4);
        Assert.Equal(1, view.NormalizedPosition.Y);

        stage.Release();
        stage.Press(view.Object);
        stage.Move(new Vector2(0, 100), 4);
        Assert.NotEqual(1, view.NormalizedPosition.Y);
    }

    public void Dispose() => stage.Dispose();

    /// <summary>Makes a list whose visible part is 300 by 300 units, with rows 100 units high.</summary>
    private ScrollView List(int rows, SceneObject? on = null)
    {
        var window = stage.Panel(size: new Vector2(300), on: on);
        var content = stage.Node("fill", on: window);
        content.Add<Column>();
        var view = window.Add<ScrollView>(view => view.Content = content);
        Fill(view, rows);
        return view;
    }

    private void Fill(ScrollView view, int rows)
    {
        for (var row = 0; row < rows; row++) stage.Panel(size: new Vector2(300, 100), on: view.Content);
    }

    /// <summary>Returns how far the top of a row is above the middle of the view, in interface units.</summary>
    private float TopOf(SceneObject row, ScrollView view) =>
        Vector2.Transform(new Vector2(0, row.Frame!.Area.Max.Y), row.ToWorld * view.Object.FromWorld).Y;

    private sealed class Mover : Component
    {
        public Action Move { get; set; } = static () => { };

        protected override void OnFrame() => Move();
    }
}

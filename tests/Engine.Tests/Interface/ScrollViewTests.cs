/*
 * Checks how a scroll view moves its content by finger, by glide, by mouse wheel and by code, and
 * what it leaves to buttons and surrounding views. Most tests use a list of ten rows in a window
 * of 300 units: the content is 1000 high, so it can travel 700. A normalized position of 1 shows
 * the first row and 0 the last. Tests read either that value or, through GetTop, where a row
 * really lies, with 150 being the upper edge of the window.
 */
using System.Numerics;
using Engine.Input;
using Engine.Interface;
using Engine.Objects;
using Engine.Tests.Objects;

namespace Engine.Tests.Interface;

public sealed class ScrollViewTests : IDisposable
{
    private readonly InterfaceFixture fixture = new();

    [Fact]
    public void A_list_starts_at_its_first_row_even_if_filled_later()
    {
        var view = AddList(rows: 0);
        fixture.Run();
        // An empty list has nothing to scroll, so this value must not carry over to the rows that
        // follow.
        view.NormalizedPosition = Vector2.Zero;

        AddRows(view, 10);
        fixture.Run(2);

        Assert.Equal(1, view.NormalizedPosition.Y);
        Assert.Equal(150, GetTop(view.Content.Children[0], view), 0.01f);
    }

    [Fact]
    public void A_list_follows_the_finger_then_glides_and_stops_at_its_end()
    {
        var view = AddList(rows: 10);
        fixture.Run();
        var reports = new List<float>();
        view.Changed += position => reports.Add(position.Y);

        fixture.Press(view.Object);
        // The first 5 units just start the drag, so the list follows by 60 of the 65.
        fixture.Move(new Vector2(0, 5 + 60), 3);
        Assert.Equal(150 + 60, GetTop(view.Content.Children[0], view), 0.01f);
        fixture.Release();
        var released = view.NormalizedPosition.Y;
        fixture.Run(8);
        // Without touching the list again, it must glide at least another 0.05, which is 35 of its
        // 700 units.
        Assert.InRange(view.NormalizedPosition.Y, 0.3f, released - 0.05f);

        fixture.Press(view.Object);
        fixture.Move(new Vector2(0, 900), 3);
        // At rest the last row's top is at -50, so anything above that is beyond the end. At 100
        // the row would still be wholly within the window.
        Assert.InRange(GetTop(view.Content.Children[^1], view), -49, 100); // dragged beyond its end, but still visible
        fixture.Release();
        fixture.Run(60);

        // Compared exactly, because the list has to settle on its end and not just come close to
        // it.
        Assert.Equal(0, view.NormalizedPosition.Y);
        Assert.Equal(-50, GetTop(view.Content.Children[^1], view), 0.01f);
        Assert.Equal(default, view.Velocity);
        // No position may be reported twice, so a list at rest stays silent.
        Assert.Equal(reports.Distinct(), reports);
        Assert.Equal(0, reports[^1]);
    }

    [Fact]
    public void A_press_stops_a_gliding_list()
    {
        var view = AddList(rows: 10);
        fixture.Run();
        fixture.Press(view.Object);
        fixture.Move(new Vector2(0, 100), 2);
        fixture.Release();
        // Lets the list glide for a frame, so that the press below has a movement to stop.
        fixture.Run();

        fixture.Press(view.Object);
        // Read after the frame of the press, since that is when the press takes hold.
        var held = view.NormalizedPosition;
        fixture.Run(5);

        Assert.Equal(held, view.NormalizedPosition);
    }

    [Fact]
    public void Setting_the_position_of_a_list_is_exact_and_stops_its_glide()
    {
        var view = AddList(rows: 10);
        fixture.Run();
        fixture.Press(view.Object);
        fixture.Move(new Vector2(0, 100), 2);
        fixture.Release();

        // Snapping to a page moves the list like this: step by step until it is there.
        var steps = 0;
        while (view.NormalizedPosition.Y != 1f / 3)
        {
            // Fails at step 101 instead of looping forever if the position can't be hit exactly.
            // Even from 1 down to a third, steps of 0.01 need no more than 67.
            Assert.InRange(++steps, 0, 100);
            view.NormalizedPosition = new Vector2(0, Moves.Towards(view.NormalizedPosition.Y, 1f / 3, 0.01f));
            fixture.Run();
        }
        // A glide left over from the drag would carry the list away during these frames.
        fixture.Run(3);

        Assert.Equal(1f / 3, view.NormalizedPosition.Y);
    }

    [Fact]
    public void A_list_reports_its_movement_once_a_frame_after_other_components()
    {
        var view = AddList(rows: 10);
        fixture.Run();
        var received = new List<string>();
        new SceneObject("Game").Add<FrameAction>().Run = () =>
        {
            received.Add("frame");
            view.NormalizedPosition = new Vector2(0, 0.8f);
            view.NormalizedPosition = new Vector2(0, 0.5f);
        };
        view.Changed += position => received.Add($"at {position.Y}");

        fixture.Run(2);

        // The first frame reports the last of its two positions and skips 0.8. The second frame
        // ends where it began, at 0.5, so it reports nothing.
        Assert.Equal(["frame", "at 0.5", "frame"], received);
    }

    [Theory]
    [InlineData(40, 0)]
    [InlineData(20, 1)] // no more than a small finger trembles during a tap
    public void Scrolling_does_not_click_and_rows_out_of_view_cannot_be_pressed(float distance, int clicks)
    {
        var view = AddList(rows: 10);
        var first = view.Content.Children[0];
        var last = view.Content.Children[^1];
        var clicked = 0;
        first.Add<Button>().OnClick += () => clicked++;

        fixture.Press(first);
        fixture.Move(new Vector2(0, distance), 2);
        fixture.Release();
        // A gesture is either a click or a scroll: 20 units click and leave the list at 1, while
        // 40 move the list and don't click.
        Assert.Equal((clicks, clicks > 0), (clicked, view.NormalizedPosition.Y == 1));

        // The last row lies far below the window, so a press at its place must find nothing.
        fixture.Press(last);
        Assert.False(Selection.IsAnythingSelected);
    }

    [Fact]
    public void A_vertical_list_leaves_horizontal_drags_to_the_surrounding_view()
    {
        var window = fixture.AddPanel(size: new Vector2(300));
        var content = fixture.AddNode("left", on: window);
        content.Add<Row>();
        var pages = window.Add<ScrollView>(view =>
        {
            view.Content = content;
            view.Horizontal = true;
            view.Vertical = false;
        });
        // Two lists of 300 side by side make the pages 600 wide, which leaves 300 to scroll
        // horizontally.
        var list = AddList(rows: 10, on: pages.Content);
        AddList(rows: 10, on: pages.Content);

        fixture.Press(list.Object);
        // Mostly horizontal, so the drag goes to the pages although it starts on a list. The
        // second drag is mostly vertical and moves the list by some 45 of 700 units, to about
        // 0.94.
        fixture.Move(new Vector2(-100, 20), 4);
        fixture.Release();
        fixture.Press(list.Object);
        fixture.Move(new Vector2(10, 50), 4);

        Assert.True(pages.NormalizedPosition.X > 0.2f);
        Assert.True(list.NormalizedPosition.Y is < 0.99f and > 0.9f);
    }

    [Fact]
    public void The_mouse_wheel_scrolls_the_list_under_the_pointer_and_pinches_elsewhere()
    {
        var view = AddList(rows: 10);
        fixture.Move(fixture.GetPixel(view.Object) - Pointer.Position);
        Wheel.Roll(-2, isShifted: false);
        fixture.Run(20);
        // Two notches move the list by 240 units. The 20 frames before give it time to arrive, and
        // half a unit may remain.
        Assert.Equal(150 + 240, GetTop(view.Content.Children[0], view), 0.5f);
        Assert.Empty(Pointer.Touches);

        // Five notches back are more than the way to the top, so the list must stop at 1.
        Wheel.Roll(5, isShifted: false);
        fixture.Run(20);
        Assert.Equal(1, view.NormalizedPosition.Y);

        // Moves the pointer off the window, which reaches 150 from its middle. There the wheel
        // produces the two touches of a pinch and leaves the list alone.
        fixture.Move(new Vector2(400, 0));
        Wheel.Roll(1, isShifted: false);
        fixture.Run();
        Assert.Equal((2, 1), (Pointer.Touches.Count, view.NormalizedPosition.Y));
    }

    [Fact]
    public void Disabling_a_list_during_a_drag_ends_the_drag()
    {
        var view = AddList(rows: 10);
        fixture.Press(view.Object);

        view.Enabled = false;
        // The list has to spend a frame disabled here, while the finger stays down.
        fixture.Run();
        view.Enabled = true;
        // The same finger moves on, but enabling the list must not resume its drag. Just a new
        // press, as below, scrolls again.
        fixture.Move(new Vector2(0, 100), 4);
        Assert.Equal(1, view.NormalizedPosition.Y);

        fixture.Release();
        fixture.Press(view.Object);
        fixture.Move(new Vector2(0, 100), 4);
        Assert.NotEqual(1, view.NormalizedPosition.Y);
    }

    public void Dispose() => fixture.Dispose();

    /// <summary>Makes a list whose visible part is 300 by 300 units, with rows 100 units high.</summary>
    private ScrollView AddList(int rows, SceneObject? on = null)
    {
        var window = fixture.AddPanel(size: new Vector2(300), on: on);
        var content = fixture.AddNode("fill", on: window);
        content.Add<Column>();
        // The content is set in the callback of Add, and AddRows relies on it.
        var view = window.Add<ScrollView>(view => view.Content = content);
        AddRows(view, rows);
        return view;
    }

    private void AddRows(ScrollView view, int rows)
    {
        for (var row = 0; row < rows; row++) fixture.AddPanel(size: new Vector2(300, 100), on: view.Content);
    }

    /// <summary>Returns how far the top of a row is above the middle of the view, in interface units.</summary>
    private float GetTop(SceneObject row, ScrollView view) =>
        Vector2.Transform(new Vector2(0, row.Frame!.Area.Max.Y), row.ToWorld * view.Object.FromWorld).Y;
}

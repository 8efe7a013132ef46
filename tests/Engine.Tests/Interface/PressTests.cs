using System.Numerics;
using System.Runtime.CompilerServices;
using Engine.Drawing;
using Engine.Input;
using Engine.Interface;
using Engine.Objects;
using Engine.Physics;
using Engine.Tests.Platform;

namespace Engine.Tests.Interface;

public sealed class PressTests : IDisposable
{
    private readonly Stage stage = new();

    [Theory]
    [InlineData("press, release", 1)]
    [InlineData("press, slip, release", 1)]
    [InlineData("press, leave, release", 0)]
    [InlineData("press, leave, return, release", 1)]
    [InlineData("press, cancel", 0)]
    [InlineData("press, disable, release", 0)]
    [InlineData("press, hide, release", 0)]
    [InlineData("press, disable, enable, release", 1)]
    [InlineData("disable, press, enable, release", 0)]
    [InlineData("rest, press, release", 0)]
    public void Clicks_need_press_and_release_on_one_usable_button(string steps, int clicks)
    {
        var holder = stage.Node(size: new Vector2(400));
        var button = stage.Panel(on: holder).Add<Button>();
        var icon = stage.Panel(size: new Vector2(50), on: button.Object);
        var clicked = 0;
        button.OnClick += () => clicked++;

        foreach (var step in steps.Split(", "))
        {
            switch (step)
            {
                case "press": stage.Press(icon); break;
                case "slip": stage.Move(new Vector2(20, 0), 3); break;
                case "leave": stage.Move(new Vector2(200, 0), 3); break;
                case "return": stage.Move(new Vector2(-200, 0), 3); break;
                case "release": stage.Release(); break;
                case "cancel": Pointer.CancelAll(); stage.Run(); break;
                case "disable": button.Interactable = false; break;
                case "enable": button.Interactable = true; break;
                case "hide": button.Object.Active = false; break;
                case "rest": holder.Add<Group>().Interactable = false; break;
            }
        }

        Assert.Equal(clicks, clicked);
    }

    [Fact]
    public void Go_to_the_topmost_node_that_is_drawn()
    {
        var behind = stage.Panel(size: new Vector2(400), name: "Behind");
        var above = stage.Panel(size: new Vector2(300), name: "Above");
        var inside = stage.Panel(size: new Vector2(100), on: above, name: "Inside");
        var front = new SceneObject("Front").Add<Canvas>();
        front.Order = 1;
        var cover = stage.Panel(size: new Vector2(50), on: front.Object, name: "Cover");

        Assert.Equal(cover, Pressed());
        front.Enabled = false;
        Assert.Equal(inside, Pressed());
        inside.Get<Image>()!.CatchesPointer = false;
        Assert.Equal(above, Pressed());
        above.Add<Group>().CatchesPointer = false;
        Assert.Equal(behind, Pressed());
        behind.SiblingIndex = 1;
        above.Get<Group>()!.CatchesPointer = true;
        Assert.Equal(behind, Pressed());
        stage.Canvas.Enabled = false;
        Assert.Null(Pressed());
        stage.Canvas.Enabled = true;
        behind.Get<Image>()!.Enabled = false;
        behind.Active = false;
        Assert.Equal(above, Pressed());
    }

    /// <summary>
    /// Children often tap twice. After the first tap the door has opened a page, and the second would press something there.
    /// </summary>
    [Theory]
    [InlineData("panel", 3, 0, 0)]
    [InlineData("panel", 3, 30, 0)]
    [InlineData("panel", 3, 80, 1)] // a tap elsewhere is meant
    [InlineData("panel", 20, 0, 1)] // a tap so much later is meant
    [InlineData("nothing", 3, 0, 0)]
    [InlineData("itself", 3, 0, 0)] // nothing new has appeared, so the door opens once more
    public void A_second_tap_is_not_for_what_has_turned_up_since(string then, int framesLater, float aside, int clicks)
    {
        var (door, found) = (stage.Panel(size: new Vector2(300)).Add<Button>(), stage.Panel(size: new Vector2(300)).Add<Button>());
        found.Object.Active = false;
        var (opened, clicked) = (0, 0);
        door.OnClick += () =>
        {
            opened++;
            if (then != "itself") door.Object.Active = false;
            found.Object.Active = then == "panel";
            if (then == "panel") Selection.Select(found.Object); // as a text field does when it appears
        };
        found.OnClick += () => clicked++;

        stage.Click(door.Object);
        stage.Run(framesLater);
        stage.Press(stage.PixelOf(door.Object, new Vector2(aside, 0)));
        Assert.True(Selection.IsAnythingSelected); // so the tap doesn't reach the world either
        if (then == "panel") Assert.Equal(found.Object, Selection.Current);
        stage.Release();

        Assert.Equal((then == "itself" ? 2 : 1, clicks), (opened, clicked));
    }

    [Fact]
    public void Buttons_side_by_side_are_tapped_as_fast_as_a_child_likes()
    {
        var taps = new List<int>();
        for (var i = 0; i < 4; i++)
        {
            var number = i;
            stage.Panel(at: new Vector2(40 * i, 0), size: new Vector2(40)).Add<Button>().OnClick += () => taps.Add(number);
        }
        for (var i = 0; i < 4; i++)
        {
            stage.Press(new Vector2(960 + 40 * i, 540));
            stage.Release();
        }
        Assert.Equal([0, 1, 2, 3], taps);
    }

    [Fact]
    public void Select_the_usable_control_around_them_and_the_world_selects_nothing()
    {
        var panel = stage.Panel(size: new Vector2(600));
        var button = stage.Panel(on: panel).Add<Button>();
        var icon = stage.Panel(size: new Vector2(50), on: button.Object);

        stage.Click(icon);
        Assert.Equal(button.Object, Selection.Current);
        stage.Run(3);
        Assert.True(Selection.IsAnythingSelected);

        button.Interactable = false;
        stage.Run();
        Assert.False(Selection.IsAnythingSelected);
        stage.Press(icon);
        Assert.Equal(icon, Selection.Current);
        stage.Release();

        stage.Press(new Vector2(5, 5));
        Assert.False(Selection.IsAnythingSelected);
    }

    [Theory]
    [InlineData("hidden")]
    [InlineData("disabled")]
    [InlineData("destroyed")]
    [InlineData("on a canvas that is switched off")]
    public void What_goes_during_its_press_stays_selected_until_the_release_is_over(string how)
    {
        var button = stage.Panel().Add<Button>();
        var seen = new List<bool>();
        new SceneObject("Game").Add<Watcher>().Seen = () => seen.Add(Selection.IsAnythingSelected);

        stage.Press(button.Object);
        if (how == "hidden") button.Object.Active = false;
        if (how == "disabled") button.Interactable = false;
        if (how == "destroyed") button.Object.Destroy();
        if (how == "on a canvas that is switched off") stage.Canvas.Enabled = false;
        stage.Run(2);
        stage.Release();
        stage.Run();

        Assert.Equal([true, true, true, true, false], seen);
    }

    [Fact]
    public void The_game_can_take_the_selection_away()
    {
        stage.Press(stage.Panel());

        Selection.Clear();
        stage.Run();

        Assert.False(Selection.IsAnythingSelected);
    }

    [Fact]
    public void Buttons_keep_their_own_listeners_apart_from_those_of_content()
    {
        var button = stage.Panel().Add<Button>();
        var lamp = new SceneObject("Lamp") { Active = false };
        Stage.SetUp(button, "onClick", Stage.Switching(lamp));
        var heard = new List<string>();
        button.OnClick += () => heard.Add($"lamp {lamp.Active}");
        button.Click();
        button.RemoveListeners();
        lamp.Active = false;

        button.Click();

        Assert.Equal(["lamp True"], heard);
        Assert.True(lamp.Active);
    }

    [Fact]
    public void Held_buttons_sink_with_all_that_lies_on_them()
    {
        var button = stage.Panel().Add<Button>();
        var icon = stage.Panel("top", new Vector2(0, -10), new Vector2(50), button.Object);
        var rest = stage.PixelOf(icon);

        stage.Press(icon);
        Assert.Equal(new Vector2(0, -12), Vector2.Round(stage.PixelOf(icon) - rest));
        stage.Move(new Vector2(300, 0));
        Assert.Equal(rest, stage.PixelOf(icon));
        stage.Move(new Vector2(-300, 0));
        stage.Release();

        Assert.Equal(rest, stage.PixelOf(icon));
    }

    [Fact]
    public void Buttons_show_whether_they_are_held_or_may_not_be_used()
    {
        Pixel ready = new(255, 0, 0), held = new(0, 255, 0), resting = new(0, 0, 255);
        var button = stage.Panel().Add<Button>();
        button.Get<Image>()!.Picture = Plain(ready);
        Stage.SetUp(button, "pressed", Plain(held));
        Stage.SetUp(button, "disabled", Plain(resting));
        var seen = new List<Pixel> { Seen() };

        stage.Press(button.Object);
        seen.Add(Seen());
        button.Interactable = false;
        seen.Add(Seen());
        stage.Release();
        button.Interactable = true;
        seen.Add(Seen());
        var group = stage.Canvas.Object.Add<Group>();
        group.Interactable = false;
        seen.Add(Seen());
        group.Interactable = true;
        seen.Add(Seen());

        Assert.Equal([ready, held, resting, ready, resting, ready], seen);

        Pixel Seen() => stage.ColorAt(new Vector2(960, 540));
        static Picture Plain(Pixel color) => Picture.FromPixels(2, 2, [color, color, color, color]);
    }

    [Fact]
    public void Listeners_hear_the_whole_press_and_nothing_while_switched_off()
    {
        var listener = stage.Panel().Add<Listener>();
        var relay = listener.Object.Add<PointerRelay>();
        relay.Down += _ => listener.Heard.Add("relayed");
        var child = stage.Panel(size: new Vector2(50), on: listener.Object);

        stage.Press(child);
        stage.Move(new Vector2(3, 0));
        stage.Move(new Vector2(10, 0));
        stage.Move(new Vector2(200, 0));
        relay.Enabled = false;
        stage.Release();
        Assert.Equal(["down", "relayed", "drag 13", "exit", "drag 213", "up", "drag end"], listener.Heard);

        listener.Heard.Clear();
        stage.Click(child);
        Assert.Equal(["down", "up"], listener.Heard);
    }

    [Fact]
    public void End_without_a_click_when_the_scene_changes_under_them()
    {
        var button = stage.Panel().Add<Button>();
        var heard = button.Object.Add<Listener>().Heard;
        button.OnClick += () => heard.Add("click");
        stage.Camera.Object.KeepAcrossScenes();
        stage.Canvas.Object.KeepAcrossScenes();
        Scenes.Source = new MadeScenes { ["Next"] = _ => { } };
        stage.Press(button.Object);

        Scenes.Load("Next");
        stage.Run(4);
        stage.Release();

        Assert.Equal(["down", "up"], heard);
        Assert.False(button.IsHeld);
    }

    [Fact]
    public void Meet_what_is_on_the_screen_also_right_after_the_camera_moved()
    {
        var button = stage.Panel().Add<Button>();
        var clicks = 0;
        button.OnClick += () => clicks++;
        var pixel = stage.PixelOf(button.Object);

        stage.Camera.Object.Position += new Vector3(100, 0, 0);
        stage.Press(pixel);
        stage.Release();

        Assert.Equal(1, clicks);
    }

    [Fact]
    public void Reach_things_in_the_world_where_no_interface_covers_them()
    {
        var drawer = new SceneObject("Drawer").Add<Listener>();
        drawer.Object.Add<Box>().Size = new Vector2(2, 2);
        var front = new SceneObject("Front", drawer.Object) { Position = new Vector3(0.5f, 0, -1) };
        front.Add<Box>().Size = new Vector2(0.5f, 0.5f);

        stage.Press(front);
        Assert.False(Selection.IsAnythingSelected);
        stage.Move(new Vector2(50, 0));
        stage.Release();
        Assert.Equal(["down", "drag 50", "up", "drag end"], drawer.Heard);

        drawer.Heard.Clear();
        stage.Panel(size: new Vector2(500));
        stage.Click(front);
        Assert.Empty(drawer.Heard);
    }

    [Fact]
    public void What_was_touched_last_is_forgotten_once_it_is_gone()
    {
        // A drawing thread may still hold one of the objects for a moment. If something remembered them, it would hold all ten.
        Assert.Contains(Enumerable.Range(0, 10), _ => IsForgotten());

        bool IsForgotten()
        {
            var screen = TouchAndDestroy();
            stage.Run(3);
            stage.ColorAt(default); // replaces the last drawn frame, which still refers to the object
            for (var tries = 0; screen.IsAlive && tries < 50; tries++)
            {
                GC.Collect();
                GC.WaitForPendingFinalizers();
                Thread.Sleep(10);
            }
            return !screen.IsAlive;
        }

        [MethodImpl(MethodImplOptions.NoInlining)]
        WeakReference TouchAndDestroy()
        {
            var list = stage.Panel(size: new Vector2(300));
            list.Add<ScrollView>(view => view.Content = stage.Panel(size: new Vector2(300, 900), on: list));
            list.Add<Button>();
            stage.Press(list);
            stage.Move(new Vector2(0, 50), 3);
            stage.Release();
            stage.Click(list);
            list.Destroy();
            return new WeakReference(list);
        }
    }

    public void Dispose() => stage.Dispose();

    private SceneObject? Pressed()
    {
        stage.Run(Time.FrameRate); // otherwise this would count as a second tap, which doesn't press what has appeared since the first
        stage.Press(new Vector2(960, 540));
        var pressed = Selection.Current;
        stage.Release();
        return pressed;
    }

    private sealed class Watcher : Component
    {
        public Action Seen { get; set; } = static () => { };

        protected override void OnFrame() => Seen();
    }

    private sealed class Listener : Component, IPointerDown, IPointerUp, IPointerExit, IDrag, IDragEnd
    {
        public List<string> Heard { get; } = [];

        public void OnPointerDown(Press press) => Heard.Add("down");

        public void OnPointerUp(Press press) => Heard.Add("up");

        public void OnPointerExit(Press press) => Heard.Add("exit");

        public void OnDrag(Press press) => Heard.Add($"drag {press.Position.X - press.Start.X:0}");

        public void OnDragEnd(Press press) => Heard.Add("drag end");
    }
}

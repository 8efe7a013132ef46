/*
 * Checks how presses turn into clicks, selections, drags and pointer events, by playing a finger
 * against a headless game. The tests build nodes through the fixture, whose press, move and
 * release calls run the frames in which the game handles them, and then compare what listeners
 * collected with the expected sequence. Changes made directly on an object, such as disabling a
 * button, take no frame of their own, so the next fixture call is the first frame that can see
 * them. Selection, Pointer and Scenes are static, so tests read the outcome of a press from there
 * rather than from the fixture.
 */
using System.Numerics;
using System.Runtime.CompilerServices;
using Engine.Drawing;
using Engine.Input;
using Engine.Interface;
using Engine.Objects;
using Engine.Physics;
using Engine.Tests.Objects;
using Engine.Tests.Platform;

namespace Engine.Tests.Interface;

public sealed class PressTests : IDisposable
{
    /// <summary>
    /// xUnit creates a new instance of this class for each test case, so a case gets its own game
    /// and canvas, and Dispose ends them.
    /// </summary>
    private readonly InterfaceFixture fixture = new();

    /// <summary>
    /// The order of steps matters as much as the steps. A button disabled and enabled again while
    /// held still clicks, but one that was disabled when the finger came down doesn't click, even
    /// if it is usable by the release.
    /// </summary>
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
        // The holder is there for the "rest" step, which makes the button unusable through a group
        // on its parent while the button's own flag stays true.
        var holder = fixture.AddNode(size: new Vector2(400));
        var button = fixture.AddPanel(on: holder).Add<Button>();
        // The finger lands on this child and not on the button itself, so the cases also show that
        // a press on a child counts for the button around it.
        var icon = fixture.AddPanel(size: new Vector2(50), on: button.Object);
        var clicked = 0;
        button.OnClick += () => clicked++;

        foreach (var step in steps.Split(", "))
        {
            switch (step)
            {
                case "press": fixture.Press(icon); break;
                // The button reaches 50 units from its middle, so 20 stays on it and the 200 of
                // the next step leaves it.
                case "slip": fixture.Move(new Vector2(20, 0), 3); break;
                case "leave": fixture.Move(new Vector2(200, 0), 3); break;
                case "return": fixture.Move(new Vector2(-200, 0), 3); break;
                case "release": fixture.Release(); break;
                // Cancelling lifts no finger, so the frame has to be run here.
                case "cancel": Pointer.CancelAll(); fixture.Run(); break;
                case "disable": button.Interactable = false; break;
                case "enable": button.Interactable = true; break;
                case "hide": button.Object.Active = false; break;
                case "rest": holder.Add<Group>().Interactable = false; break;
            }
        }

        Assert.Equal(clicks, clicked);
    }

    [Fact]
    public void A_press_goes_to_the_topmost_visible_node_that_catches_the_pointer()
    {
        var behind = fixture.AddPanel(size: new Vector2(400), name: "Behind");
        var above = fixture.AddPanel(size: new Vector2(300), name: "Above");
        var inside = fixture.AddPanel(size: new Vector2(100), on: above, name: "Inside");
        var front = new SceneObject("Front").Add<Canvas>();
        front.Order = 1;
        var cover = fixture.AddPanel(size: new Vector2(50), on: front.Object, name: "Cover");

        // The cover is the smallest node, but its canvas has the higher order, which counts before
        // any order within a canvas.
        Assert.Equal(cover, PressMiddle());
        front.Enabled = false;
        Assert.Equal(inside, PressMiddle());
        inside.Get<Image>()!.CatchesPointer = false;
        Assert.Equal(above, PressMiddle());
        // A group applies to the whole branch. "Inside" already lets the pointer through by its
        // own image, so the press falls to "Behind".
        above.Add<Group>().CatchesPointer = false;
        Assert.Equal(behind, PressMiddle());
        // Later siblings lie on top. "Behind" moves after "Above" and therefore wins even though
        // "Above" catches the pointer again in the next line.
        behind.SiblingIndex = 1;
        above.Get<Group>()!.CatchesPointer = true;
        Assert.Equal(behind, PressMiddle());
        fixture.Canvas.Enabled = false;
        Assert.Null(PressMiddle());
        fixture.Canvas.Enabled = true;
        behind.Get<Image>()!.Enabled = false;
        behind.Active = false;
        // "Inside" still doesn't catch the pointer, so its parent receives the press.
        Assert.Equal(above, PressMiddle());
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
    public void A_quick_second_tap_does_not_press_a_button_that_has_just_appeared(
        string appearing, int framesLater, float distance, int clicks)
    {
        // Both buttons are 300 wide and lie in the same place. The farthest tap, 80 from the
        // middle, is still well within 150, so just the distance and time since the first tap
        // decide whether it counts.
        var opener = fixture.AddPanel(size: new Vector2(300)).Add<Button>();
        var revealed = fixture.AddPanel(size: new Vector2(300)).Add<Button>();
        revealed.Object.Active = false;
        var opened = 0;
        var clicked = 0;
        opener.OnClick += () =>
        {
            opened++;
            // When the opener hides and nothing replaces it, the second tap hits an empty place,
            // yet it must still count as a press on the interface.
            if (appearing != "itself") opener.Object.Active = false;
            revealed.Object.Active = appearing == "panel";
            if (appearing == "panel") Selection.Select(revealed.Object); // as a text field does when it appears
        };
        revealed.OnClick += () => clicked++;

        fixture.Click(opener.Object);
        fixture.Run(framesLater);
        fixture.Press(fixture.GetPixel(opener.Object, new Vector2(distance, 0)));
        Assert.True(Selection.IsAnythingSelected); // so the tap doesn't reach the world either
        // If the second tap is ignored, this selection comes from the handler above, and the tap
        // must not clear it.
        if (appearing == "panel") Assert.Equal(revealed.Object, Selection.Current);
        fixture.Release();

        // In the "itself" case the second tap opens the door again, hence two openings. The hidden
        // button gets no click there.
        Assert.Equal((appearing == "itself" ? 2 : 1, clicks), (opened, clicked));
    }

    /// <summary>
    /// Guards the other side of the second-tap rule: taps two frames and 40 units apart must count
    /// when the buttons were there from the start.
    /// </summary>
    [Fact]
    public void Adjacent_buttons_can_be_tapped_in_quick_succession()
    {
        var taps = new List<int>();
        for (var i = 0; i < 4; i++)
        {
            // The loop has one variable i for its whole run. Without this copy, the listeners
            // would all add 4.
            var number = i;
            fixture.AddPanel(at: new Vector2(40 * i, 0), size: new Vector2(40)).Add<Button>().OnClick += () => taps.Add(number);
        }

        for (var i = 0; i < 4; i++)
        {
            // The buttons are 40 wide and 40 apart, so these pixels are their middles: 960, 1000,
            // 1040 and 1080.
            fixture.Press(new Vector2(960 + 40 * i, 540));
            fixture.Release();
        }

        Assert.Equal([0, 1, 2, 3], taps);
    }

    [Fact]
    public void A_press_selects_the_usable_control_around_the_pressed_node()
    {
        var panel = fixture.AddPanel(size: new Vector2(600));
        var button = fixture.AddPanel(on: panel).Add<Button>();
        var icon = fixture.AddPanel(size: new Vector2(50), on: button.Object);

        fixture.Click(icon);
        Assert.Equal(button.Object, Selection.Current);
        // The selection outlives the release. It ends when the control becomes unusable or, at the
        // end of the test, when a press lands elsewhere.
        fixture.Run(3);
        Assert.True(Selection.IsAnythingSelected);

        button.Interactable = false;
        fixture.Run();
        Assert.False(Selection.IsAnythingSelected);
        fixture.Press(icon);
        // With no usable control around it, the pressed node itself is selected, so the press
        // still counts as one on the interface.
        Assert.Equal(icon, Selection.Current);
        fixture.Release();

        // The panel covers 660 to 1260 across and 240 to 840 up, so this corner is empty.
        fixture.Press(new Vector2(5, 5));
        Assert.False(Selection.IsAnythingSelected);
    }

    [Theory]
    [InlineData("hidden")]
    [InlineData("disabled")]
    [InlineData("destroyed")]
    [InlineData("on a canvas that is switched off")]
    public void A_pressed_button_that_disappears_counts_as_selected_until_the_release(string how)
    {
        var button = fixture.AddPanel().Add<Button>();
        var seen = new List<bool>();
        // Records once a frame from an ordinary component, which is the view that game code has of
        // the selection.
        new SceneObject("Game").Add<FrameAction>().Run = () => seen.Add(Selection.IsAnythingSelected);

        fixture.Press(button.Object);
        if (how == "hidden") button.Object.Active = false;
        if (how == "disabled") button.Interactable = false;
        if (how == "destroyed") button.Object.Destroy();
        if (how == "on a canvas that is switched off") fixture.Canvas.Enabled = false;
        fixture.Run(2);
        fixture.Release();
        fixture.Run();

        // Five frames: the press, two while the button is gone, the release and one more. The
        // release frame still counts as selected, so a component that reacts to the release in
        // that frame can tell that it belonged to the interface.
        Assert.Equal([true, true, true, true, false], seen);
    }

    [Fact]
    public void Clearing_the_selection_deselects_the_pressed_node()
    {
        fixture.Press(fixture.AddPanel());

        // The finger is still down. Unlike a button that disappears, a selection that is cleared
        // on purpose doesn't last until the release.
        Selection.Clear();
        fixture.Run();

        Assert.False(Selection.IsAnythingSelected);
    }

    [Fact]
    public void Removing_the_listeners_of_a_button_keeps_its_calls_from_content()
    {
        var button = fixture.AddPanel().Add<Button>();
        var lamp = new SceneObject("Lamp") { Active = false };
        InterfaceFixture.SetField(button, "onClick", InterfaceFixture.MakeActivation(lamp));
        var received = new List<string>();
        // The text shows the lamp's state at the moment of the call. "lamp True" therefore proves
        // that calls from content run before listeners.
        button.OnClick += () => received.Add($"lamp {lamp.Active}");
        button.Click();
        button.RemoveListeners();
        // Switched off again so that the second click has an effect to show, now that the listener
        // is gone.
        lamp.Active = false;

        button.Click();

        Assert.Equal(["lamp True"], received);
        Assert.True(lamp.Active);
    }

    [Fact]
    public void A_held_button_moves_down_together_with_its_children()
    {
        var button = fixture.AddPanel().Add<Button>();
        var icon = fixture.AddPanel("top", new Vector2(0, -10), new Vector2(50), button.Object);
        var rest = fixture.GetPixel(icon);

        fixture.Press(icon);
        // Y points up, so the held button sinks by 12 units. Rounding removes the error of the way
        // through the camera.
        Assert.Equal(new Vector2(0, -12), Vector2.Round(fixture.GetPixel(icon) - rest));
        fixture.Move(new Vector2(300, 0));
        // Leaving the button raises it at once, although the finger is still down.
        Assert.Equal(rest, fixture.GetPixel(icon));
        fixture.Move(new Vector2(-300, 0));
        fixture.Release();

        Assert.Equal(rest, fixture.GetPixel(icon));
    }

    [Fact]
    public void Buttons_show_other_pictures_while_held_or_disabled()
    {
        Pixel ready = new(255, 0, 0), held = new(0, 255, 0), resting = new(0, 0, 255);
        var button = fixture.AddPanel().Add<Button>();
        button.Get<Image>()!.Picture = Plain(ready);
        InterfaceFixture.SetField(button, "pressed", Plain(held));
        InterfaceFixture.SetField(button, "disabled", Plain(resting));
        var seen = new List<Pixel> { Seen() };

        fixture.Press(button.Object);
        seen.Add(Seen());
        // The finger still holds the button here, and the expected third color is the disabled
        // one, so being disabled outranks being held.
        button.Interactable = false;
        seen.Add(Seen());
        fixture.Release();
        button.Interactable = true;
        seen.Add(Seen());
        // The button's own flag stays true from here on. The group on the canvas alone has to
        // change the picture.
        var group = fixture.Canvas.Object.Add<Group>();
        group.Interactable = false;
        seen.Add(Seen());
        group.Interactable = true;
        seen.Add(Seen());

        Assert.Equal([ready, held, resting, ready, resting, ready], seen);

        Pixel Seen() => fixture.ColorAt(new Vector2(960, 540));
        static Picture Plain(Pixel color) => Picture.FromPixels(2, 2, [color, color, color, color]);
    }

    [Fact]
    public void Listeners_receive_all_events_of_a_press_unless_disabled()
    {
        var listener = fixture.AddPanel().Add<Listener>();
        // The relay is added after the listener on the same object, and "relayed" is expected
        // after "down".
        var relay = listener.Object.Add<PointerRelay>();
        relay.Down += _ => listener.Heard.Add("relayed");
        var child = fixture.AddPanel(size: new Vector2(50), on: listener.Object);

        fixture.Press(child);
        // Three pixels are too few to start a drag. The next move brings the total to 13, and the
        // first drag event reports the distance from the start of the press, not from where the
        // drag began.
        fixture.Move(new Vector2(3, 0));
        fixture.Move(new Vector2(10, 0));
        fixture.Move(new Vector2(200, 0));
        relay.Enabled = false;
        fixture.Release();
        // The position 213 lies outside the panel, which reaches 50 from its middle. The exit is
        // heard before the drag of the same frame, and the drag goes on outside.
        Assert.Equal(["down", "relayed", "drag 13", "exit", "drag 213", "up", "drag end"], listener.Heard);

        listener.Heard.Clear();
        fixture.Click(child);
        // The relay is disabled by now, so "relayed" is absent.
        Assert.Equal(["down", "up"], listener.Heard);
    }

    [Fact]
    public void A_press_ends_without_a_click_when_the_scene_changes()
    {
        var button = fixture.AddPanel().Add<Button>();
        var received = button.Object.Add<Listener>().Heard;
        button.OnClick += () => received.Add("click");
        // Camera and canvas survive the change, so the button is still there to hear how its press
        // ends.
        fixture.Camera.Object.KeepAcrossScenes();
        fixture.Canvas.Object.KeepAcrossScenes();
        Scenes.Source = new TestScenes { ["Next"] = _ => { } };
        fixture.Press(button.Object);

        Scenes.Load("Next");
        fixture.Run(4);
        fixture.Release();

        // The scene change and the lifted finger together must give one "up", not two.
        Assert.Equal(["down", "up"], received);
        Assert.False(button.IsHeld);
    }

    [Fact]
    public void A_button_can_be_pressed_right_after_the_camera_has_moved()
    {
        var button = fixture.AddPanel().Add<Button>();
        var clicks = 0;
        button.OnClick += () => clicks++;
        // Measured before the camera moves. The canvas follows the camera, so the button is due at
        // the same pixel afterwards.
        var pixel = fixture.GetPixel(button.Object);

        fixture.Camera.Object.Position += new Vector3(100, 0, 0);
        // No frame is run between the move and the press, so the canvas must have caught up with
        // the camera by the time the press looks for its node.
        fixture.Press(pixel);
        fixture.Release();

        Assert.Equal(1, clicks);
    }

    [Fact]
    public void Presses_reach_objects_in_the_world_unless_the_interface_covers_them()
    {
        var drawer = new SceneObject("Drawer").Add<Listener>();
        drawer.Object.Add<Box>().Size = new Vector2(2, 2);
        // Lies nearer to the camera than the drawer and has no listener of its own, so the press
        // has to climb to the parent.
        var front = new SceneObject("Front", drawer.Object) { Position = new Vector3(0.5f, 0, -1) };
        front.Add<Box>().Size = new Vector2(0.5f, 0.5f);

        fixture.Press(front);
        // Objects in the world receive pointer events but don't become the selection.
        Assert.False(Selection.IsAnythingSelected);
        fixture.Move(new Vector2(50, 0));
        fixture.Release();
        Assert.Equal(["down", "drag 50", "up", "drag end"], drawer.Heard);

        drawer.Heard.Clear();
        fixture.AddPanel(size: new Vector2(500));
        fixture.Click(front);
        Assert.Empty(drawer.Heard);
    }

    [Fact]
    public void The_last_pressed_control_does_not_stay_in_memory_once_destroyed()
    {
        // A drawing thread may still hold one of the objects for a moment. If something remembered them, it would hold all ten.
        Assert.Contains(Enumerable.Range(0, 10), _ => IsForgotten());

        bool IsForgotten()
        {
            var screen = TouchAndDestroy();
            fixture.Run(3);
            // Drawing a picture is part of letting go, so it must come before the collections
            // below.
            fixture.ColorAt(default); // replaces the last drawn frame, which still refers to the object
            // Gives up after 50 tries with pauses of 10 milliseconds, about half a second for one
            // object.
            for (var tries = 0; screen.IsAlive && tries < 50; tries++)
            {
                GC.Collect();
                GC.WaitForPendingFinalizers();
                Thread.Sleep(10);
            }
            return !screen.IsAlive;
        }

        // Kept out of line so that no local variable of the caller keeps the list alive. Just the
        // weak reference leaves this method.
        [MethodImpl(MethodImplOptions.NoInlining)]
        WeakReference TouchAndDestroy()
        {
            var list = fixture.AddPanel(size: new Vector2(300));
            list.Add<ScrollView>(view => view.Content = fixture.AddPanel(size: new Vector2(300, 900), on: list));
            list.Add<Button>();
            // Drags and then clicks the same node, so that it has been pressed, scrolled and
            // selected before it is destroyed.
            fixture.Press(list);
            fixture.Move(new Vector2(0, 50), 3);
            fixture.Release();
            fixture.Click(list);
            list.Destroy();
            return new WeakReference(list);
        }
    }

    public void Dispose() => fixture.Dispose();

    /// <summary>
    /// Returns what a press in the middle of the screen selects, or null if it hits nothing. The
    /// selection is read while the finger is down, and the release leaves the pointer ready for the
    /// next call.
    /// </summary>
    private SceneObject? PressMiddle()
    {
        fixture.Run(Time.FrameRate); // otherwise this would count as a second tap, which doesn't press what has appeared since the first
        fixture.Press(new Vector2(960, 540));
        var pressed = Selection.Current;
        fixture.Release();
        return pressed;
    }

    /// <summary>
    /// Writes down the pointer events it receives, in order. A drag is recorded as its horizontal
    /// distance from the start of the press, rounded to whole pixels.
    /// </summary>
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

/*
 * Tests how the camera pans, glides, zooms, moves to a target and finds its place when a scene
 * opens. Touches go through InputHandler, which tells taps from drags; Pan follows the drags and
 * keeps the view within the bounds of a sprite. CameraZoom and CameraMotion change the camera over
 * time, so the tests let frames pass and check it midway and at the end. Pan.Holds and the current
 * waypoint are static, and the waypoint is meant to outlast a change of scene.
 */
using System.Numerics;
using Engine.Drawing;
using Engine.Interface;
using Engine.Objects;
using Game.App.Cameras;
using Game.App.Navigation;
using Game.App.Touch;

namespace Game.Tests.App;

/// <summary>Tests the camera in a place of 40 by 10 units, of which 20 by 10 are visible; a unit is 50 pixels.</summary>
public sealed class CameraTests : IDisposable
{
    /// <summary>
    /// Shared by both scenes. The ground reaches from x = -20 to 20 and the view is 20 wide, so the
    /// camera's x can go from -10 to 10. The view is 10 high, which makes the camera's normal size
    /// 5, half of that.
    /// </summary>
    private const string Templates = """
        "place": {
          "extends": "stage",
          "#Camera": {
            "Pan": { "inputHandler": "#Input", "targetBounds": ["#Ground"] }, "CameraMotion": {},
            "CameraZoom": { "targetValue": 3, "time": 0.5, "zoomButtonData": [{ "zoomButton": "#Closer" }], "scaleWithZoom": ["#Frame"] },
            "#Frame": {}
          },
          "#Input": { "InputHandler": { "enableInputs": true } },
          "#Ground": { "at": [0, -5, 5], "Sprite": { "picture": "white", "size": [40, 10] } },
          "#Screen": { "#Closer": { "extends": "button", "anchor": "top right" } }
        }
        """;

    /// <summary>
    /// The light starts inactive and a tap on the lamp activates it, which is how the tests
    /// recognise a tap. The waypoints of the two rooms lie at x = -7 and 7.
    /// </summary>
    private const string Scene = """
        {
          "extends": "place",
          "#Lamp": {
            "at": [-4, 0, 1], "picture": "white", "Box": {}, "Tappable": { "interactionsMasterList": [["#Light Activate"]] },
            "#Light": { "active": false }
          },
          "#Rooms": {
            "CameraWaypoints": {
              "roomDivider": "#Rooms", "left": "Laundry", "right": "Pantry",
              "sceneToWaypointData": [
                { "waypointName": "Laundry", "waypoint": "#Left" }, { "waypointName": "Pantry", "waypoint": "#Right" }
              ]
            },
            "#Left": { "at": [-7, 0] }, "#Right": { "at": [7, 0] }
          }
        }
        """;

    /// <summary>
    /// Both the menu button and the house lead to "Here", so the camera has to choose between them
    /// when the map opens.
    /// </summary>
    private const string Map = """
        {
          "extends": "place",
          "#Camera": { "MoveCameraToSceneDoor": { "moveOnAwake": true, "pan": "#" } },
          "#Screen": { "#Menu": { "extends": "button", "at": [-600, 0], "SceneNavigator": { "nextScene": "Here" } } },
          "#House": { "at": [6, 0, 1], "SceneNavigator": { "nextScene": "Here" } }
        }
        """;

    private readonly SmallGame game = new(Scene, Templates, size: new Vector2(1000, 500), otherScenes: ("Map", Map));

    public void Dispose() => game.Dispose();

    private static float CameraX => Camera.Main!.Object.Position.X;

    [Fact]
    public void A_swipe_pans_the_camera_which_glides_on_within_its_bounds()
    {
        // The camera moves against the finger: 100 pixels to the left are 100 / 50 = 2 units to
        // the right.
        Swipe(new Vector2(500, 250), new Vector2(-100, 60), 4);
        Assert.Equal(2, CameraX, 0.01);
        Assert.Equal(0, Camera.Main!.Object.Position.Y); // vertical panning is switched off
        game.Release();
        game.Run(0.5);
        // More than 2 shows that the camera went on after the release, and less than 10 that it
        // hasn't reached the edge yet, so the stop tested next isn't due to the bounds.
        Assert.InRange(CameraX, 3, 9);
        var before = CameraX;
        game.Press(new Vector2(500, 250)); // a touch stops the glide at once, so that what is tapped stays under the finger
        game.Run(0.3);
        Assert.Equal(before, CameraX);
        game.Release();
        // Each swipe covers 800 / 50 = 16 units, so five of them would go far beyond the limit of
        // 10 if the camera weren't held there.
        for (var swipe = 0; swipe < 5; swipe++)
        {
            Swipe(new Vector2(900, 250), new Vector2(-800, 0), 4);
            game.Release();
            game.Run(0.2);
        }
        Assert.Equal(10, CameraX, 0.001);
    }

    [Fact]
    public void The_camera_does_not_pan_when_both_axes_are_disabled()
    {
        var pan = game.Get<Pan>();
        Swipe(new Vector2(500, 250), new Vector2(-100, 0), 2);
        // The vertical axis is off already, so this disables the last one, in the middle of a drag
        // that has begun to pan.
        pan.enableXAxis = false;
        var before = CameraX;
        for (var frame = 0; frame < 5; frame++)
        {
            game.MoveTo(new Vector2(500 - 20 * frame, 250));
            game.RunFrames();
            Assert.Equal(before, CameraX);
        }
    }

    [Fact]
    public void A_hold_on_panning_keeps_the_camera_still_during_a_swipe()
    {
        // Any object can serve as the holder; while the set contains one, swipes have no effect.
        Pan.Holds.Add(game.Get<Sprite>("Lamp"));
        Swipe(new Vector2(500, 250), new Vector2(-100, 0), 4);
        Assert.Equal(0, CameraX);
    }

    [Fact]
    public void Disabling_panning_during_a_swipe_prevents_a_later_glide()
    {
        var pan = game.Get<Pan>();
        Swipe(new Vector2(500, 250), new Vector2(-100, 0), 2);
        // The finger is lifted while Pan is disabled, so Pan misses the end of the drag. Enabled
        // again, it must neither glide with the old speed nor believe that it is still panning.
        pan.Enabled = false;
        game.Release();
        game.Run(0.3);
        var before = CameraX;

        pan.Enabled = true;
        game.Run(0.3);

        Assert.Equal((before, false), (CameraX, pan.IsPanning));
    }

    [Fact]
    public void A_place_narrower_than_the_view_stays_in_the_middle()
    {
        // The ground is now 16 units wide in a view of 20, so the left limit would lie right of
        // the other one: -8 + 10 = 2 against 8 - 10 = -2. The camera must stay at the middle, 0,
        // instead of jumping between them.
        game.Get<Sprite>("Ground").Size = new Vector2(16, 10);
        var pan = game.Get<Pan>();
        pan.UpdateBounds(game.Get<Sprite>("Ground"));
        foreach (var step in new[] { -1, 1, 0.3f })
        {
            pan.MoveCameraBy(new Vector2(step, 0));
            Assert.Equal(0, CameraX);
        }
    }

    [Fact]
    public void A_panel_can_replace_the_bounds_of_the_camera()
    {
        var pan = game.Get<Pan>();
        var panel = game.Get<Sprite>("Lamp");
        // The panel reaches from -4 - 11 = -15 to 7, which leaves the camera the range from -5 to
        // -3. It stood at 0 and so has to move.
        panel.Size = new Vector2(22, 10);
        panel.Object.Position = new Vector3(-4, -5, 1);
        pan.UpdateBounds(panel);
        Assert.NotEqual(0, CameraX);
        pan.ResetToPreviousBounds();
        // With the ground removed, the panel is the only candidate left, so UpdateBounds without
        // an argument must choose it.
        pan.RemoveBounds(game.Get<Sprite>("Ground"));
        pan.AddBounds(panel);
        pan.UpdateBounds();
        Assert.Equal(panel, pan.CurrentBounds);
    }

    [Theory]
    [InlineData(1, 0, true)]
    [InlineData(4, 0, true)]
    [InlineData(8, 0, false)] // held for too long
    [InlineData(2, 10, false)] // moved too far
    public void Only_a_short_press_without_movement_is_a_tap(int frames, int pixels, bool isTap)
    {
        // The lamp at x = -4 appears at pixel 500 - 4 * 50 = 300.
        var lamp = new Vector2(300, 275);
        game.Press(lamp);
        game.RunFrames(frames);
        game.MoveTo(lamp + new Vector2(pixels, 0));
        game.RunFrames();
        game.Release();
        game.RunFrames(2);
        Assert.Equal(isTap, Scenes.Named("Light") is not null);
    }

    [Fact]
    public void A_drag_begun_while_input_is_disabled_starts_once_input_is_enabled()
    {
        var received = new List<string>();
        // These handlers hang on static events and only record the order of the calls.
        InputHandler.OnDragStartEvent += (Engine.Physics.Hit _, ref bool _) => received.Add("start");
        InputHandler.OnDragEndEvent += _ => received.Add("end");
        // The round without enabling comes first and must leave the list empty, since both rounds
        // add to the same list.
        foreach (var isEnabledDuringDrag in new[] { false, true })
        {
            InputHandler.Instance!.EnableInputs = false;
            Swipe(new Vector2(500, 250), new Vector2(-100, 0), 4);
            Assert.Equal(0, CameraX);
            // The finger is still down here. The drag starts late, and its end is reported too, so
            // a listener gets both or neither.
            if (isEnabledDuringDrag) InputHandler.Instance.EnableInputs = true;
            game.RunFrames(2);
            game.Release();
            game.RunFrames(3);
            Assert.Equal(isEnabledDuringDrag ? ["start", "end"] : [], received);
        }
        // The way the finger went before the input was enabled isn't made up for, so the camera
        // hasn't moved.
        Assert.Equal(0, CameraX);
    }

    [Fact]
    public void The_zoom_button_zooms_in_gradually_and_out_again_at_the_next_press()
    {
        var camera = game.Get<Camera>();
        var frame = game.Get<CameraZoom>().Object.Child("Frame")!;
        var button = game.Get<Button>("Closer");
        game.Play("tap Closer");
        // The click comes while the zoom is running and must be ignored; otherwise it would turn
        // the zoom round and the camera wouldn't reach 3.
        button.Click(); // clips can click a button that the player can't press at the moment
        game.Run(0.2);
        Assert.InRange(camera.Size, 3.5f, 4.5f);
        Assert.False(button.Interactable);
        game.Run(0.5);
        // The frame shrinks with the view to keep its size on the screen: 3 / 5 = 0.6.
        Assert.Equal((3, 0.6f, true), (camera.Size, frame.LocalScale.X, button.Interactable));
        game.Play("tap Closer, wait 0.7");
        Assert.Equal((5, 1f), (camera.Size, frame.LocalScale.X));
    }

    [Fact]
    public void A_reset_also_reverses_a_zoom_that_has_just_begun()
    {
        game.Play("tap Closer, wait 0.2");
        // Called 0.2 seconds into a zoom of 0.5 seconds. The camera must return to 5, and the
        // button, locked during a zoom, must be usable again.
        game.Get<CameraZoom>().ResetZoom();
        game.Run(1);
        Assert.Equal((5, true), (game.Get<Camera>().Size, game.Get<Button>("Closer").Interactable));
    }

    [Fact]
    public void The_camera_moves_and_zooms_within_the_given_time()
    {
        var motion = game.Get<CameraMotion>();
        var arrivals = 0;
        motion.onMoveCompleteEvent += () => arrivals++;
        motion.LerpTo(new Vector3(5, 0, 0), 0.5f);
        // The zoom is given in percent of the normal view: 200 halves the camera's size from 5 to
        // 2.5.
        motion.Zoom(200, 0.5f);
        game.Run(0.25);
        Assert.InRange(CameraX, 2, 3.5f);
        game.Run(0.35);
        // One arrival for two motions: the end of the zoom doesn't raise onMoveCompleteEvent.
        Assert.Equal((5, 2.5f, 1), (CameraX, game.Get<Camera>().Size, arrivals));
    }

    /// <summary>Two motions at once would pull the camera to and fro.</summary>
    [Fact]
    public void A_new_camera_motion_ends_the_previous_one()
    {
        var motion = game.Get<CameraMotion>();
        motion.LerpTo(new Vector3(5, 0, 0), 0.5f);
        motion.Zoom(200, 0.5f);
        game.Run(0.3);
        // The first motions have 0.2 seconds left at this point, so they would overlap with the
        // new ones if they weren't ended.
        motion.LerpTo(default, 0.5f);
        motion.Zoom(100, 0.5f);
        // Checks each frame until the camera is back at 0. A surviving motion would show as a
        // frame in which x grows or the size shrinks.
        for (var (x, size) = (CameraX, game.Get<Camera>().Size); x > 0; (x, size) = (CameraX, game.Get<Camera>().Size))
        {
            game.RunFrames();
            Assert.True(CameraX < x && game.Get<Camera>().Size > size);
        }
    }

    [Fact]
    public void The_map_opens_at_the_house_of_the_last_place_not_at_an_interface_button()
    {
        game.Get<CameraMotion>().Object.Add<SceneNavigator>().LoadScene("Map");
        game.Run(0.2);
        // The x of 6 is that of the house, while the camera keeps its own depth of -10, without
        // which it would stand in front of nothing.
        Assert.Equal(new Vector3(6, 0, -10), Camera.Main!.Object.Position);
    }

    [Fact]
    public void A_house_reopens_at_the_room_where_the_camera_was_last()
    {
        // At 8 the camera is past the divider and nearest to the right waypoint. The time that
        // follows lets CameraWaypoints notice the new room.
        game.Get<Pan>().MoveCameraBy(new Vector2(8, 0));
        game.Run(0.6);
        Assert.Equal(CameraWaypoints.WaypointName.Pantry, CameraWaypoints.CurrentWaypointName);
        game.Play("scene Map, scene Here");
        // The camera returns to the waypoint of the pantry at 7, not to the 8 where it was left.
        Assert.Equal(7, CameraX);
        var changes = 0;
        // Opening at the remembered room isn't a change of room, so the event must stay silent.
        game.Get<CameraWaypoints>().onWaypointChangedEvent += (_, _) => changes++;
        game.Run(0.6);
        Assert.Equal(0, changes);
    }

    /// <summary>Swipes without lifting the finger at the end.</summary>
    private void Swipe(Vector2 from, Vector2 distance, int frames)
    {
        game.Press(from);
        game.Run(0.2);
        // Moves in equal steps and ends exactly at from + distance: 100 pixels in 4 frames are 25
        // per frame. Fewer frames make a faster swipe.
        for (var frame = 1; frame <= frames; frame++)
        {
            game.MoveTo(from + distance * frame / frames);
            game.RunFrames();
        }
    }
}

/*
 * Plays one scene in which buttons, events and components are connected by the content alone, with
 * a new SmallGame for each test. Some tests tap a button by its name and look at the component at
 * the other end of the connection. Others call a component or switch an object on and off, where
 * activation itself is what counts. Dispose takes part in the checks, since it fails a test during
 * which the game reported a problem.
 */
using System.Numerics;
using Engine.Drawing;
using Engine.Interface;
using Engine.Objects;
using Game.App.Cameras;
using Game.App.Screens;
using Game.App.Storing;
using Game.App.Touch;
using Game.Guided;
using Game.Map;
using Game.PlaceTutorials;

namespace Game.Tests.App;

/// <summary>Tests the actions that content can assign to buttons. Each button of the scene has a different action.</summary>
public sealed class WiringTests : IDisposable
{
    /// <summary>
    /// The dot of a "dotted" button starts inactive, so that it appears only when a notification is
    /// set.
    /// </summary>
    private const string Templates = """
        "Entry": { "size": [200, 100], "Image": {} },
        "dotted": { "extends": "button", "TutorialHighLighter": { "notificationDot": "#Dot" }, "#Dot": { "active": false } }
        """;

    /// <summary>
    /// A lone "#" refers to the object itself. The buttons stand in two columns at x = -800 and x =
    /// 800, 200 apart and 100 wide, so that a tap meets just one of them, with the list between the
    /// columns. Departed, Dot, Barrier and Drawer start inactive because tests watch or cause their
    /// activation.
    /// </summary>
    private const string Scene = """
        {
          "extends": "stage",
          "#Camera": {
            "Pan": { "inputHandler": "#Input", "targetBounds": ["#Ground"] }, "MoveToPosition": { "mode": "MoveTowards", "speed": 20 },
            "CameraMotion": {},
            "#Edge": { "ScreenScroller": { "direction": "Up" } }
          },
          "#Input": {
            "InputHandler": { "enableInputs": true }, "InputHandlerHelper": {}, "#Barrier": { "active": false, "InputHandlerDisabler": {} }
          },
          "#Ground": { "at": [0, -15, 5], "Sprite": { "picture": "white", "size": [60, 30] } },
          "#Tower": { "at": [7, 3, 1] },
          "#Follower": { "at": [0, 0, 2], "MoveToCamera": {} },
          "#Flight": {
            "CameraMotionControl": {
              "shouldMove": true, "moveTo": "#Tower", "timeToMove": 0.3, "shouldZoom": true, "zoomPercent": 200, "timeToZoom": 0.3
            }
          },
          "#Update": { "CompatibilityMigrater": { "androidKeysToSetTrue": ["Tutorial:CharacterPicker"] } },
          "#Screen": {
            "#Panel": {
              "EnableDisableChildrenButtons": {}, "#Shown": { "extends": "button", "at": [-800, 400] },
              "#Hidden": { "extends": "button", "active": false }
            },
            "#Off": {
              "extends": "button", "at": [-800, 200],
              "Button": {
                "onClick": ["#Panel EnableDisableChildrenButtons.DisableAllChildrenButtons", "#Input InputHandlerHelper.DisableInputs"]
              }
            },
            "#On": {
              "extends": "button", "at": [-800, 0],
              "Button": {
                "onClick": ["#Panel EnableDisableChildrenButtons.EnableAllChildrenButtons", "#Input InputHandlerHelper.EnableInputs"]
              }
            },
            "#Fly": { "extends": "button", "at": [-800, -200], "Button": { "onClick": ["#Flight CameraMotionControl.ExecuteMotion"] } },
            "#Follow": { "extends": "button", "at": [-800, -400], "Button": { "onClick": ["#Follower MoveToCamera.Move"] } },
            "#Leave": {
              "extends": "button", "at": [800, 400], "SceneNavigator": { "nextScene": "Lid", "loadSceneMode": "Additive" },
              "SceneLoadDelegate": {}
            },
            "#Return": {
              "extends": "button", "at": [800, 200], "SceneUnloader": { "sceneName": "Lid" },
              "Button": { "onClick": ["SceneUnloader.UnloadScene"] }
            },
            "#Listener": { "SceneLoadListener": { "onSceneLoad": ["#Departed Activate"] } }, "#Departed": { "active": false },
            "#Learn": { "extends": "dotted", "at": [800, 0], "LearnMenuInitializer": { "learnButton": "#" } },
            "#Cross": { "extends": "button", "at": [800, -200], "DIsmissButtonHandler": {} },
            "#Drawer": { "active": false, "ShiftCamera": { "shiftValue": 10, "referenceAspectRatio": 1 } },
            "#Rate": { "Label": { "text": "-" }, "FPSCounter": { "text": "#" } },
            "#RateSwitch": {
              "at": [800, -400], "size": [100, 100], "Image": {}, "Engine.Interface.Toggle": { "isOn": true }, "FPSCounterToggle": {}
            },
            "#List": {
              "size": [200, 300], "Image": {}, "ScrollView": { "content": "#Entries" },
              "ScrollHandler": { "buttonParent": "#Entries", "button": "Entry", "scrollRect": "#" },
              "ScrollViewManager": { "scrollRect": "#" },
              "#Entries": {
                "Column": {}, "ResetContentPosition": {}, "#First": { "extends": "Entry" }, "#Second": { "extends": "Entry" },
                "#Third": { "extends": "Entry" }, "#Fourth": { "extends": "Entry" }, "#Fifth": { "extends": "Entry" }
              }
            },
            "#Start": { "at": [-100, 0] }, "#End": { "at": [100, 0] }, "#Ball": { "MoveUIObject": { "animationSpeed": 2 } }
          }
        }
        """;

    /// <summary>
    /// The second scene holds a single object, also called Lid, whose presence tells whether the
    /// scene is loaded.
    /// </summary>
    private readonly SmallGame game = new(Scene, Templates, otherScenes: ("Lid", """{ "#Lid": {} }"""));

    public void Dispose()
    {
        // Catches problems that a test's own assertions don't look at. Those of the first frame
        // have already been turned into an exception by SmallGame's constructor.
        Assert.Empty(game.Problems);
        game.Dispose();
    }

    [Fact]
    public void A_button_can_disable_and_enable_a_whole_panel_and_input_to_the_world()
    {
        // Get also finds inactive objects. This button is inactive, and the panel's actions must
        // reach it nevertheless.
        var hidden = game.Get<Button>("Hidden");
        game.Play("tap Off");
        Assert.Equal(
            (false, false, false), (game.Get<Button>("Shown").Interactable, hidden.Interactable, InputHandler.Instance!.EnableInputs));
        // This tap also shows that disabling input to the world leaves the buttons of the
        // interface usable; otherwise nothing could enable it again.
        game.Play("tap On");
        Assert.Equal((true, true, true), (game.Get<Button>("Shown").Interactable, hidden.Interactable, InputHandler.Instance.EnableInputs));
        game.Get<InputHandlerDisabler>().Object.Active = true;
        game.Play("tap On");
        game.RunFrames(2);
        Assert.False(InputHandler.Instance.EnableInputs); // no button can enable input while the disabler is active
    }

    [Fact]
    public void A_button_can_move_and_zoom_the_camera_to_an_object()
    {
        // Movement and zoom take 0.3 seconds each. Both are finished after 0.4 only because they
        // run at the same time.
        game.Play("tap Fly, wait 0.4");
        // The camera is above the tower at (7, 3), and a zoom of 200 percent has halved its size
        // from 5 to 2.5.
        Assert.Equal((new Vector2(7, 3), 2.5f), (Camera.Main!.Object.Position.Flat(), Camera.Main.Size));
        game.Play("tap Follow");
        // The follower takes x and y from the camera but keeps its own depth of 2. At the camera's
        // depth of -10 it couldn't be seen.
        Assert.Equal(new Vector3(7, 3, 2), game.Get<MoveToCamera>().Object.Position);
    }

    [Fact]
    public void The_camera_shifts_down_while_a_panel_is_open()
    {
        var drawer = game.Get<ShiftCamera>();
        drawer.Object.Active = true;
        // At a speed of 20 units per second, a shift of 10 takes half a second, so two seconds are
        // ample.
        game.Run(2);
        // Scrolling at the edge of the screen is switched off while the panel is open, so that it
        // can't work against the shift.
        Assert.Equal((false, -20f), (game.Get<ScreenScroller>().Enabled, Camera.Main!.Object.Position.Y));
        drawer.Object.Active = false;
        game.Run(2);
        // Closing the panel moves the camera up again by the shiftValue of 10, from -20 to -10,
        // and switches scrolling back on.
        Assert.Equal((true, -10f), (game.Get<ScreenScroller>().Enabled, Camera.Main.Object.Position.Y));
    }

    [Fact]
    public void Unloading_an_additional_scene_keeps_the_active_one()
    {
        game.Play("tap Leave, wait 0.2");
        // Departed is active only if the listener has noticed the loaded scene.
        Assert.Equal((true, true), (Scenes.Named("Lid") is not null, Scenes.Named("Departed") is not null));
        game.Play("tap Return, wait 0.2");
        // The scene was loaded in addition to the first one, so after it is unloaded the first
        // must still be there and be the active one.
        Assert.Equal((true, "Here"), (Scenes.Named("Lid") is null, Scenes.Active.Name));
    }

    [Fact]
    public void A_notification_dot_stays_until_its_button_is_pressed()
    {
        game.Get<LearnMenuInitializer>().SetNewNotificationOnMainButton();
        // Kept in a variable, because an inactive object can't be found by its name after the tap.
        var dot = Scenes.Named("Dot");
        Assert.NotNull(dot);
        game.Play("tap Learn");
        Assert.False(dot.Active);
    }

    [Fact]
    public void The_close_button_is_hidden_after_the_birthday_card_was_opened()
    {
        var cross = game.Get<DIsmissButtonHandler>().Object;
        Assert.True(cross.Active);
        // The flag is static and outlives this game, so the finally block must reset it even if
        // the assertion fails. Otherwise the button would be hidden in later tests too.
        BirthdayCardTrigger.wasBirthdayCardOpened = true;
        try
        {
            // The button was already active when the flag changed. Switching it off and on makes
            // its handler look at the flag again.
            cross.Active = false;
            cross.Active = true;
            game.RunFrames(2);
            Assert.False(cross.Active);
        }
        finally { BirthdayCardTrigger.wasBirthdayCardOpened = false; }
    }

    [Fact]
    public void A_list_grows_when_scrolled_near_its_end_and_can_be_reset_to_its_start()
    {
        var list = game.Get<ScrollView>();
        var entries = game.Get<ResetContentPosition>();
        // Position 1 is the top of the list and 0 its end. At 0.5 the list must not grow yet,
        // while 0.3 is close enough to the end.
        list.NormalizedPosition = new Vector2(0, 0.5f);
        game.RunFrames(2);
        Assert.Equal(5, entries.Object.Children.Count);
        list.NormalizedPosition = new Vector2(0, 0.3f);
        game.RunFrames(2);
        // The test asks for three more entries at least, not for an exact number, since the list
        // may grow again in the second frame.
        Assert.True(entries.Object.Children.Count >= 8);
        game.Get<ScrollViewManager>().ResetScrollView();
        Assert.Equal(1, list.NormalizedPosition.Y, 0.01);
        // Moves the content away from its origin by hand, so that the reset has something to undo.
        Frame.Of(entries.Object).Position = new Vector2(0, 40);
        entries.ResetUIRectPosition();
        Assert.Equal(Vector2.Zero, Frame.Of(entries.Object).Position);
    }

    [Fact]
    public void An_interface_element_moves_to_its_destination_with_increasing_speed()
    {
        var ball = game.Get<MoveUIObject>();
        var positions = new List<float>();
        var hasArrived = false;
        ball.OnDestinationReachedEvent += () => hasArrived = true;
        ball.StartRoutine(ball.MoveObject(ball.Object, Scenes.Named("Start")!, Scenes.Named("End")!));
        // Each position is noted before its frame runs, so the first one is the position before
        // any of these frames.
        for (var frame = 0; frame < 5; frame++)
        {
            positions.Add(ball.Object.Position.X);
            game.RunFrames();
        }
        // Compares the distance covered in the fourth frame with that of the second. The ball
        // moves right, from -100 to 100, so both differences are positive, and a constant speed
        // would make them equal.
        Assert.True(positions[4] - positions[3] > positions[2] - positions[1]);
        game.Run(0.5);
        Assert.True(hasArrived);
    }

    [Fact]
    public void The_frame_counter_can_be_switched_off()
    {
        // Gives the counter time to replace the initial "-". Only the start of the text is
        // compared, because the rate itself can vary.
        game.Run(0.5);
        Assert.StartsWith("FPS: ", game.Get<Label>("Rate").Text, StringComparison.Ordinal);
        // The toggle is on at the start, so the first tap hides the counter and the second brings
        // it back.
        game.Play("tap RateSwitch");
        Assert.Null(Scenes.Named("Rate"));
        game.Play("tap RateSwitch");
        Assert.NotNull(Scenes.Named("Rate"));
    }

    /// <summary>
    /// No step is needed here: the scene's CompatibilityMigrater lists the key of this tutorial and
    /// has done its work in the first frame, which SmallGame's constructor runs.
    /// </summary>
    [Fact]
    public void An_update_marks_tutorials_of_older_versions_as_finished() =>
        Assert.True(TutorialSerializer.HasFinishedTutorial(TutorialManager.Tutorials.CharacterPicker));
}

/*
 * Plays guided tutorials in a small scene that is written as JSON below, and checks what they
 * highlight, when they block input and what they save as finished. A test starts a tutorial
 * through the manager, drives the game with short scripts of taps, keys and waits, and then reads
 * the state through the private properties. Those properties look things up in the scene again at
 * each use, so they stay valid after a restart. Progress is read through the static serializer and
 * outlives the restart of a game. The waits matter: a tutorial begins, and moves to its next step,
 * only while frames run.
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
using Game.Guided.Talking;
using Game.PlaceTutorials;
using Game.Tests.App;
using static Game.Guided.TutorialManager;

namespace Game.Tests.Guided;

public sealed class TutorialTests : IDisposable
{
    /// <summary>
    /// The text has no braces of its own, so it is valid only inside a larger object. Scene objects
    /// take an entry over by its name with "extends" and add what differs: "#Asking", for example,
    /// gets its manager, guides and spotlight from "introduction" and adds its button and dialogue.
    /// </summary>
    private const string Templates = """
        "talk": {
          "TutorialHandler": { "tutorialTriggerAction": ["IntroductionFTUE.Initialize"] },
          "IntroductionFTUE": { "tutorialUIManager": "#Guides", "dialogueManager": "#Guides" }
        },
        "introduction": {
          "TutorialHandler": { "tutorialTriggerAction": ["TutorialIntroduction.Initialize"] },
          "TutorialIntroduction": {
            "tutorialManager": "#Tutorials", "tutorialUIManager": "#Guides", "dialogueManager": "#Guides", "spotlight": "#Light"
          }
        },
        "dark": { "active": false, "anchor": "middle", "Image": {} }
        """;

    /// <summary>
    /// Cake lies inside Shop, which is inactive until Door is pressed and is hidden again by Shut.
    /// Tutorials that target Door and then Cake depend on this nesting. "#Showing" isn't in the
    /// manager's list of tutorials and has no handler, so a test has to start it directly. Home is
    /// listed under "gameObjectsToHide", which makes it the sign of whether the interface is
    /// hidden.
    /// </summary>
    private const string Scene = """
        {
          "extends": "stage",
          "#Buttons": {
            "Canvas": {},
            "#Home": { "extends": "button", "at": [-800, 400] },
            "#Door": { "extends": "button", "at": [0, 400], "Button": { "onClick": ["#Shop Activate"] } },
            "#Shop": {
              "active": false, "#Cake": { "extends": "button", "at": [300, 0] },
              "#Shut": { "extends": "button", "at": [300, 400], "Button": { "onClick": ["#Shop Deactivate"] } }
            }
          },
          "#Guides": {
            "Canvas": { "order": 5 },
            "TutorialUIManager": {
              "tutorialCanvas": "#Tutorial", "closeButtons": ["#Enough"], "tutorialManager": "#Tutorials", "gameObjectsToHide": ["#Home"]
            },
            "DialogueManager": {
              "tutorialBackground": "#Shade", "moveAheadButton": "#Anywhere", "continueButton": "#Next",
              "characterDataList": [
                { "speaker": "GanGan", "speakingCharacter": { "character": "#Owl", "dialogueBox": "#Says", "dialogueText": "#Says" } }
              ]
            },
            "#Shade": { "active": false }, "#Owl": { "active": false }, "#Says": { "active": false, "Label": {} },
            "#Anywhere": { "active": false, "anchor": "fill", "Image": {}, "Button": {} },
            "#Next": { "extends": "button", "active": false, "at": [0, -400] },
            "#Light": {
              "anchor": "fill",
              "Spotlight": {
                "left": "#Left", "right": "#Right", "above": "#Above", "below": "#Below", "corners": "#Corners", "ring": "#Ring",
                "hand": "#Hand"
              },
              "#Left": { "extends": "dark" }, "#Right": { "extends": "dark" }, "#Above": { "extends": "dark" },
              "#Below": { "extends": "dark" }, "#Corners": { "active": false }, "#Ring": { "active": false }, "#Hand": { "active": false }
            },
            "#Tutorial": { "anchor": "fill", "Canvas": {}, "#Enough": { "extends": "button", "at": [-800, -400] } }
          },
          "#Back": { "BackButtonDelegate": { "action": "CustomEvent" } },
          "#Tutorials": {
            "TutorialManager": {
              "introductionTutorialName": "Introduction", "sectionTutorial": "EndDIYScene",
              "diyTutorialDataList": [
                { "tutorial": "Introduction", "chunk": "#Hello" }, { "tutorial": "Cake", "chunk": "#Baking" },
                { "tutorial": "Racket", "chunk": "#Playing" }, { "tutorial": "Sun", "chunk": "#Looking" },
                { "tutorial": "Table", "chunk": "#Asking" }
              ]
            },
            "#Hello": { "extends": "talk", "IntroductionFTUE": { "tutorial": "Introduction", "introductionDialogueData": "Hello" } },
            "#Baking": {
              "TutorialHandler": { "tutorialTriggerAction": ["StepByStepTutorial.Initialize"] },
              "StepByStepTutorial": {
                "tutorial": "Cake", "tutorialManager": "#Tutorials", "tutorialUIManager": "#Guides", "dialogueManager": "#Guides",
                "spotlight": "#Light",
                "steps": [{ "says": "Hello" }, { "targets": ["Door", "Cake"], "until": "Pressed" }]
              }
            },
            "#Playing": {
              "TutorialHandler": { "tutorialTriggerAction": ["StepByStepTutorial.Initialize"] },
              "StepByStepTutorial": {
                "tutorial": "Racket", "tutorialManager": "#Tutorials", "tutorialUIManager": "#Guides", "dialogueManager": "#Guides",
                "spotlight": "#Light",
                "steps": [{ "targets": ["Door", "Cake"], "until": "Pressed", "isHint": true }, { "says": "Hello" }]
              }
            },
            "#Showing": {
              "StepByStepTutorial": {
                "tutorialManager": "#Tutorials", "tutorialUIManager": "#Guides", "dialogueManager": "#Guides", "spotlight": "#Light",
                "steps": [{ "says": "Hello", "targets": ["Door"] }, { "targets": ["Door"], "until": "Pressed" }]
              }
            },
            "#Looking": {
              "extends": "introduction", "TutorialIntroduction": { "tutorial": "Sun", "continueButton": "#Seen" },
              "#Picture": { "Canvas": { "order": 6 }, "#Seen": { "extends": "button", "active": false, "at": [0, 300] } }
            },
            "#Asking": {
              "extends": "introduction",
              "TutorialIntroduction": {
                "tutorial": "Table", "introductionDialogues": "Hello", "buttonToHighlight": "#Door", "useOptionalContinueButton": true,
                "extraButtonsToDisable": ["#Home"]
              }
            }
          }
        }
        """;

    /// <summary>
    /// The dialogue has two lines, which is why the tests tap the screen twice to get through it
    /// and once to stop in its middle.
    /// </summary>
    private const string Lines = """
        {
          "Dialogue": {
            "Hello": { "dialogueData": [{ "speaker": "GanGan", "dialogue": "One" }, { "speaker": "GanGan", "dialogue": "Two" }] }
          }
        }
        """;

    /// <summary>
    /// The test framework creates an instance of the class for each test case, so each case starts
    /// with a new game.
    /// </summary>
    private readonly SmallGame game = new(Scene, Templates, Lines);

    private TutorialManager Manager => game.Get<TutorialManager>();

    private DialogueManager Guides => game.Get<DialogueManager>();

    /// <summary>
    /// Needs a hold on both the input and the panning of the camera. One hold alone makes this
    /// false and IsIdle false as well, so the two aren't opposites.
    /// </summary>
    private bool IsInputBlocked => InputHandler.Holds.Any && Pan.Holds.Any;

    /// <summary>
    /// Lists the traces that a tutorial can leave: holds, the claimed attention, a talking guide, a
    /// busy manager, the hidden Home button and the enabled tutorial canvas. A tutorial that ends
    /// or is cancelled has to undo them together, and a single one left behind fails the test.
    /// </summary>
    private bool IsIdle =>
        !InputHandler.Holds.Any && !Pan.Holds.Any && !AttentionQueue.IsTaken && !Guides.IsTalking && !Manager.IsBusy
            && game.Get<Button>("Home").Object.Active && !game.Get<Canvas>("Tutorial").Enabled;

    public void Dispose() => game.Dispose();

    [Fact]
    public void A_place_shows_its_introduction_once_and_blocks_input_meanwhile()
    {
        StartPlace();
        Assert.True(IsInputBlocked && Guides.IsTalking && !game.Get<Button>("Home").Object.Active);
        // The first tap replaces "One" with "Two", and the second ends the dialogue and with it
        // the introduction.
        game.Play("tap screen 900 300, tap screen 900 300");
        Assert.True(IsIdle);
        // Finishing the introduction also marks FirstTimeMainIntroduction. EndDIYScene stays open
        // because it needs the other tutorials in the manager's list too.
        Assert.Equal(
            (true, true, false),
            (HasFinished(Tutorials.Introduction), HasFinished(Tutorials.FirstTimeMainIntroduction), HasFinished(Tutorials.EndDIYScene)));
        // The restart shows that the progress was saved: without it, StartPlace would make the
        // guides talk again and IsIdle would be false.
        game.Restart();
        StartPlace();
        Assert.True(IsIdle);
    }

    [Theory]
    [InlineData("tap Enough")]
    [InlineData("key Escape")]
    public void A_cancelled_introduction_starts_again_from_the_beginning(string steps)
    {
        StartPlace();
        // Moves on to "Two" before the cancellation, so that finding "One" afterwards proves a new
        // beginning and not a continuation.
        game.Play("tap screen 900 300");
        game.Play(steps);
        Assert.True(IsIdle && !HasFinished(Tutorials.Introduction));
        StartPlace();
        Assert.Equal("One", game.Get<Label>("Says").Text);
        game.Play("tap screen 900 300, tap screen 900 300");
        Assert.True(IsIdle && HasFinished(Tutorials.Introduction));
    }

    [Fact]
    public void A_tutorial_does_not_start_during_another_one_or_if_already_finished()
    {
        StartPlace();
        // The introduction is still talking here. The request is dropped and not queued: a second
        // after the introduction has ended, nothing runs and Cake is unfinished.
        Manager.TriggerTutorial("Cake");
        game.Play("tap screen 900 300, tap screen 900 300, wait 1");
        Assert.True(IsIdle && !HasFinished(Tutorials.Cake));
        // Marks the tutorial as finished without playing it, so only the saved state can keep the
        // next call from starting it.
        TutorialSerializer.SaveTutorialCompleted(Tutorials.Cake);
        Manager.TriggerTutorial("Cake");
        game.Run(0.5);
        Assert.True(IsIdle);
    }

    [Fact]
    public void Only_the_last_visible_button_on_the_way_is_highlighted_and_can_be_pressed()
    {
        // The first step of Cake is the dialogue, and the second targets Door and then Cake until
        // the last one is pressed.
        Manager.TriggerTutorial("Cake");
        game.Play("wait 0.3, tap screen 900 300, tap screen 900 300, wait 0.3");
        // Both targets belong to the step, but Cake is hidden with its Shop, so Door is the last
        // one on the way that can be seen.
        Assert.Equal("Door", HighlightedName);
        // The first tap lands beside Door and must change nothing. Door then opens the Shop, Cake
        // becomes visible and the highlight moves on to it.
        game.Play("tap screen 1260 540, tap Door, wait 0.3");
        Assert.Equal("Cake", HighlightedName);
        // Clicks the button in code, as the tutorial lets only the highlighted button be pressed
        // by touch. With the Shop closed, Cake is out of sight and the highlight has to go back to
        // Door.
        game.Get<Button>("Shut").Click();
        game.Run(0.3);
        Assert.Equal("Door", HighlightedName);
        game.Play("tap Door, wait 0.3, tap Cake, wait 0.3");
        Assert.True(IsIdle && HasFinished(Tutorials.Cake) && HighlightedName is null);
    }

    [Theory]
    [InlineData("taps", true)]
    [InlineData("only rests there until another finger taps", false)]
    public void A_tap_on_the_button_that_the_guides_explain_interrupts_them_and_presses_it(string finger, bool isPressed)
    {
        // The first step of this tutorial talks and points at Door at the same time, which is the
        // situation under test.
        game.Get<StepByStepTutorial>("Showing").Initialize();
        game.Play("wait 0.3");
        // Fingers are placed in screen coordinates, while the button knows its position in the
        // world.
        var door = Camera.Main!.WorldToScreen(game.Get<Button>("Door").Object.Position.Flat());
        game.Press(door, finger: 1);
        // A press of 0.1 seconds counts as a tap, but after 1.5 seconds the finger is merely
        // resting on the button.
        game.Run(finger == "taps" ? 0.1 : 1.5);
        if (finger == "taps") game.Release(finger: 1);
        else game.Press(new Vector2(100, 300), finger: 2);
        game.Run(0.3);
        // Cake is active only if Door has opened the Shop. Just one of the two values may be true:
        // either the button was pressed and the guides stopped, or they go on talking and the Shop
        // is closed.
        Assert.Equal((isPressed, !isPressed), (game.Get<Button>("Cake").Object.IsActive, Guides.IsTalking));
    }

    /// <summary>The finger would otherwise press something that has only just appeared under it.</summary>
    [Theory]
    [InlineData(0)]
    [InlineData(1)]
    [InlineData(2)]
    public void A_tutorial_that_waits_for_a_resting_finger_does_not_begin_as_another_finger_touches(int frames)
    {
        // This finger stays down to the end of the test. The tutorial first waits for it and later
        // accepts it as resting.
        game.Press(new Vector2(100, 300), finger: 1);
        game.RunFrames();
        Manager.TriggerTutorial("Cake");
        game.Run(1.5);
        game.RunFrames(frames); // the tutorial checks only every few frames whether it can begin
        // Touches after 0, 1 or 2 extra frames, so that the touch falls at different points
        // between two checks.
        game.Press(new Vector2(900, 300), finger: 2);
        game.Run(0.2);
        Assert.False(AttentionQueue.IsTaken);
        game.Release(finger: 2);
        game.Run(0.2);
        // Lifting the second finger is enough for the tutorial to begin, although the first one
        // still touches the screen.
        Assert.True(AttentionQueue.IsTaken);
    }

    [Fact]
    public void A_hint_does_not_block_input_and_is_completed_by_the_players_action()
    {
        Manager.TriggerTutorial("Racket");
        game.Play("wait 0.3");
        // A hint only points: Door is highlighted, but input stays free and Home isn't hidden.
        Assert.Equal(("Door", false, true), (HighlightedName, IsInputBlocked, game.Get<Button>("Home").Object.Active));
        // Home is tapped first to show that a button off the way neither ends the hint nor is
        // blocked. Door and Cake then complete it, and the talking step follows, which does block
        // input.
        game.Play("tap Home, tap Door, wait 0.3, tap Cake, wait 0.3");
        Assert.True(IsInputBlocked && Guides.IsTalking && HighlightedName is null);
        game.Play("tap screen 900 300, tap screen 900 300, wait 0.3");
        Assert.True(IsIdle && HasFinished(Tutorials.Racket));
    }

    [Theory]
    [InlineData("Cake", "wait 0.3, tap screen 900 300, tap screen 900 300, wait 0.3")]
    [InlineData("Racket", "wait 0.3")]
    [InlineData("Racket", "wait 0.3, tap Door, wait 0.3, press Cake, release")]
    public void A_cancelled_tutorial_restores_the_interface_and_can_be_started_again(string tutorial, string steps)
    {
        // The second round fails if the first cancellation has left something behind, such as a
        // hold or the claimed attention.
        for (var time = 0; time < 2; time++)
        {
            Manager.TriggerTutorial(tutorial);
            game.Play($"{steps}, key Escape, wait 1");
            Assert.True(IsIdle && HighlightedName is null && !HasFinished(Enum.Parse<Tutorials>(tutorial)));
            // In the last case Door has opened the Shop. Closing it hides Cake, so that the second
            // round begins at Door again. In the other cases the Shop is closed already.
            game.Get<Button>("Shut").Click();
        }
    }

    [Theory]
    [InlineData("Sun", "Seen")] // has a picture, and a button to go on
    [InlineData("Table", "Door")] // is about a button, which ends it
    public void One_press_of_the_right_button_completes_an_introduction(string tutorial, string button)
    {
        Manager.TriggerTutorial(tutorial);
        // One tap somewhere on the screen must not finish either tutorial: Sun has no dialogue and
        // waits for its own button, and Table has a second line left.
        game.Play("wait 0.3, tap screen 900 300, wait 0.3");
        Assert.True(IsInputBlocked && !HasFinished(Enum.Parse<Tutorials>(tutorial)));
        game.Play($"tap {button}, wait 0.3");
        Assert.True(IsIdle && HighlightedName is null && HasFinished(Enum.Parse<Tutorials>(tutorial)));
    }

    [Fact]
    public void Finishing_all_tutorials_of_a_place_completes_the_place()
    {
        // These are the five tutorials in the manager's list. The check before each call shows
        // that up to four finished ones aren't enough, and the fifth completes the place.
        foreach (var tutorial in (Tutorials[])[Tutorials.Introduction, Tutorials.Cake, Tutorials.Racket, Tutorials.Sun, Tutorials.Table])
        {
            Assert.False(HasFinished(Tutorials.EndDIYScene));
            // Reports the end directly, so no tutorial has to be played.
            Manager.TutorialEnded(tutorial, CustomEventType.None);
        }
        Assert.True(HasFinished(Tutorials.EndDIYScene));
    }

    /// <summary>
    /// Null if the spotlight has no target, which the tests use to check that the highlight is
    /// gone.
    /// </summary>
    private string? HighlightedName => game.Get<Spotlight>().Target?.Name;

    /// <summary>
    /// Runs a few frames after the start, so that an introduction, if one is due, is already
    /// talking when the test looks.
    /// </summary>
    private void StartPlace()
    {
        Manager.Initialize();
        game.RunFrames(3);
    }

    private static bool HasFinished(Tutorials tutorial) => TutorialSerializer.HasFinishedTutorial(tutorial);
}

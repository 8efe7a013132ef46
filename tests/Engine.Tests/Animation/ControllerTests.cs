/*
 * Checks how an Animator plays controllers written in JSON: transitions, timing, the movement of
 * parts, and bad input. All tests but the last build an AnimatedObject from a JSON text, change
 * triggers, flags or objects, call Run and compare what the puppet then shows or has recorded. A
 * frame lasts a thirtieth of a second, so the frame counts follow from the times in the JSON and
 * must change with them. Play begins with the first usable state; "any" is no state but holds the
 * transitions that apply in all of them.
 */
using System.Numerics;
using Engine.Animation;
using Engine.Content;
using Engine.Dolls;
using Engine.Drawing;
using Engine.Interface;
using Engine.Objects;
using Engine.Platform;

namespace Engine.Tests.Animation;

public sealed class ControllerTests
{
    // Each state moves Main by another distance, which shows the test where the controller is.
    private const string States = """
        {
          "Test": {
            "any": { "Go": "Gone", "Stop": "Rest", "Nothing": null, "IsHigh": "High", "!IsHigh": "Rest" },
            "Rest": { "fade": 0, "next": { "Deeper": "Deep" } },
            "Gone": { "fade": 0, "#Main": { "move": [1, 0] } },
            "Deep": { "fade": 0, "next": { "Go": null }, "#Main": { "move": [2, 0] } },
            "High": { "fade": 0, "#Main": { "move": [3, 0] } }
          }
        }
        """;

    /// <summary>
    /// In "+Go | +Deeper | | +Stop | |", Go leads to Gone, which has no transition for Deeper, so
    /// that trigger waits. Stop then leads to Rest, whose own "next" takes the waiting Deeper to
    /// Deep, and Main ends at 2. With "-Deeper" before "+Stop" nothing is waiting, and Main stays
    /// at 0.
    /// </summary>
    [Theory]
    [InlineData("+Go |", 1)]
    [InlineData("+Go -Go |", 0)] // set and reset within a frame has no effect
    [InlineData("+Go +Stop |", 0)] // triggers are handled in the order in which they were set
    [InlineData("+Stop +Go |", 1)]
    [InlineData("+Deeper +Go |", 2)] // a state's own transition comes before those from any state, even if it leads nowhere
    [InlineData("+Go | +Deeper | | +Stop | |", 2)] // a trigger that no transition has used yet stays set
    [InlineData("+Go | +Deeper | -Deeper +Stop | |", 0)]
    [InlineData("+Go +Nothing +Unheard |", 1)]
    [InlineData("+Go | hide show |", 0)] // showing starts again with the first state
    [InlineData("+Go hide show |", 0)] // hiding clears triggers
    [InlineData("hide +Go show |", 0)] // hidden controllers ignore triggers
    [InlineData("high | hide show |", 3)] // flags outlast hiding
    [InlineData("hide high show |", 3)]
    [InlineData("high | +Stop | high |", 0)] // a flag causes a transition only when it changes
    [InlineData("high | low |", 0)]
    [InlineData("high low |", 0)]
    public void Triggers_and_flags_cause_transitions_between_states(string steps, float expected)
    {
        using var puppet = new AnimatedObject(States);

        // A bar runs one frame, so steps between two bars fall within the same frame. Whatever no
        // earlier branch takes is a reset, so a new word needs its own branch before the first
        // character is checked.
        foreach (var step in steps.Split(' '))
        {
            if (step == "|") puppet.Run();
            else if (step is "hide" or "show") puppet.Object.Active = step == "show";
            else if (step is "high" or "low") puppet.Animator.SetFlag("IsHigh", step == "high");
            else if (step[0] == '+') puppet.Animator.SetTrigger(step[1..]);
            else puppet.Animator.ResetTrigger(step[1..]);
        }

        // The states have a "fade" of 0, so Main is at the full distance in the frame of the
        // transition and the number names one state; Rest moves nothing and gives 0.
        Assert.Equal(expected, puppet.Main.Position.X);
    }

    /// <summary>
    /// Half a second is 15 frames, and the ranges leave two more for starting and noticing the end.
    /// Nod gets there with 3 rounds of 5 frames. Unheard has no transition at all, so its wait must
    /// be over before the first frame, while Still and Ignored may take up to two.
    /// </summary>
    [Theory]
    [InlineData("Clap", 15, 17)]
    [InlineData("Nod", 15, 17)] // three rounds of a sixth of a second
    [InlineData("Wave", 15, 17)] // an endless clip counts as played after its first round
    [InlineData("Clap", 5, 7, "Calm")] // another clip replaces it
    [InlineData("Clap", 5, 7, null)] // the object is hidden while the clip plays
    [InlineData("Still", 0, 2)]
    [InlineData("Ignored", 0, 2)]
    [InlineData("Unheard", 0, 0)]
    public void Waiting_for_a_clip_ends_even_if_the_clip_loops_or_is_interrupted(
        string trigger, int shortest, int longest, string? after5Frames = "")
    {
        using var puppet = new AnimatedObject("""
            {
              "Test": {
                "any": { "Clap": "Clapping", "Nod": "Nodding", "Wave": "Waving", "Still": "Rest", "Calm": "Rest", "Ignored": null },
                "Rest": {},
                "Clapping": { "time": 0.5, "then": "Rest", "#Main": { "turn": [[0, 0], [0.5, 9]] } },
                "Nodding": { "time": 0.1666667, "loop": 3, "#Main": { "turn": [[0, 0], [0.1, 9]] } },
                "Waving": { "time": 0.5, "loop": true, "#Main": { "turn": [[0, 0], [0.2, 9]] } }
              }
            }
            """);
        // Lets the controller settle in Rest, so that only the frames after the trigger are
        // counted.
        puppet.Run(3);
        var frames = 0;
        // The routine runs on an object of its own, because one of the cases hides the puppet
        // while the routine is waiting. The limit of 60 frames turns a wait that never ends into a
        // failed range instead of a hanging test.
        var waiting = new SceneObject("Audience").Add<Objects.Worker>().StartRoutine(WaitForClip());
        for (; !waiting.IsDone && frames < 60; frames++)
        {
            // Null hides the puppet, an empty text leaves the clip alone, and any other text is a
            // trigger that interrupts it. Frame 5 is well before the clip's end at 15, so a wait
            // that ignored the interruption would exceed 7.
            if (frames == 5 && after5Frames is null) puppet.Object.Active = false;
            else if (frames == 5 && after5Frames != "") puppet.Animator.SetTrigger(after5Frames!);
            puppet.Run();
        }
        Assert.InRange(frames, shortest, longest);

        IEnumerator<Wait> WaitForClip()
        {
            yield return puppet.Animator.Play(trigger);
        }
    }

    [Fact]
    public void A_clip_replaces_the_picture_of_an_image_and_restores_the_original()
    {
        using var puppet = new AnimatedObject("""
            {
              "Test": {
                "any": { "Talk": "Talks" },
                "Rests": {},
                "Talks": { "time": 0.3, "then": "Rests", "#Main": { "picture": [[0, "open"], [0.1, "shut"], [0.2, null]] } }
              }
            }
            """, "own", "open", "shut");
        // Its own picture must stay in Picture while the clip plays; the clip shows others through
        // Replacement, and the null key at 0.2 seconds takes that away again.
        var face = puppet.Main.Add<Image>(face => face.Picture = Assets.Get<Picture>("own"));
        var seen = new List<string>();

        puppet.Animator.SetTrigger("Talk");
        // Twelve frames are 0.4 seconds, enough for the whole clip of 0.3 and the return to Rests.
        // Only changes are noted, so the result doesn't depend on how many frames each picture
        // lasts. "own" isn't seen first because the trigger is set before the first frame.
        for (var frame = 0; frame < 12; frame++)
        {
            puppet.Run();
            if (seen.LastOrDefault() != (face.Replacement ?? face.Picture)!.Key) seen.Add((face.Replacement ?? face.Picture)!.Key);
        }

        Assert.Equal(["open", "shut", "own"], seen);
    }

    /// <summary>A dialog moves its buttons, which also have animators of their own.</summary>
    [Fact]
    public void An_animator_that_starts_anew_leaves_parts_to_others_until_it_moves_them_again()
    {
        using var puppet = new AnimatedObject(States);
        puppet.Animator.SetTrigger("Go");
        puppet.Run();
        // Hiding and showing puts the controller back in Rest, which doesn't mention Main. The
        // Motion set from outside must therefore survive the next frame; if the animator still
        // wrote to Main, the 5 would be lost.
        puppet.Object.Active = false;
        puppet.Object.Active = true;
        puppet.Main.Motion = Matrix3x2.CreateTranslation(5, 0);
        puppet.Run();
        Assert.Equal(5, puppet.Main.Position.X);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_trigger_that_is_set_late_in_a_frame_is_applied_before_drawing(bool wasActive)
    {
        using var puppet = new AnimatedObject(States);
        puppet.Object.Active = wasActive;
        // The test sets no trigger itself. Only Gone moves Main by 1, so the trigger has to arrive
        // through LateActivator during the single frame that runs, even if the puppet was hidden
        // when that frame began.
        new SceneObject("LateActivator").Add<LateActivator>(activator => activator.Target = puppet.Animator);
        puppet.Run();
        Assert.Equal(1, puppet.Main.Position.X);
    }

    [Fact]
    public void A_swinging_part_returns_upright_after_its_trail_effect_ends()
    {
        using var puppet = new AnimatedObject("""
            { "Test": { "any": { "Drop": "Rest" }, "Carried": { "#Main": { "trail": [4, 1.5] } }, "Rest": { "fade": 0.05 } } }
            """);
        // The tip sits one unit above Main, so its X differs from Main's only while Main leans.
        var tip = new SceneObject("Tip", puppet.Main) { LocalPosition = Vector3.UnitY };
        for (var i = 0; i < 6; i++)
        {
            puppet.Object.Position += Vector3.UnitX;
            puppet.Run();
        }
        Assert.NotEqual(puppet.Main.Position.X, tip.Position.X, 0.1f);

        // Rest has no trail, so the lean has to fade out by itself. Ninety frames are three
        // seconds, far more than the fade of 0.05.
        puppet.Animator.SetTrigger("Drop");
        puppet.Run(90);
        Assert.Equal(puppet.Main.Position.X, tip.Position.X, 0.001f);
    }

    [Fact]
    public void An_animator_paused_off_screen_handles_its_triggers_once_visible()
    {
        using var puppet = new AnimatedObject(States);
        new SceneObject("Camera").Add<Camera>();
        // Far outside the camera's view. Main at exactly 100 shows that Go hasn't been applied,
        // and the 1 after the return shows that it was kept. Pausing differs in this from hiding,
        // which clears triggers.
        puppet.Object.Position = new Vector3(100, 0, 0);
        puppet.Animator.SetTrigger("Go");
        puppet.Animator.PausesOffScreen = true;
        puppet.Run();
        Assert.Equal(100, puppet.Main.Position.X);

        puppet.Object.Position = default;
        puppet.Run();
        Assert.Equal(1, puppet.Main.Position.X);
    }

    [Fact]
    public void An_animator_lists_its_triggers_and_flags_in_file_order()
    {
        using var puppet = new AnimatedObject(States);
        // Names come in the order of their first appearance, each once: "!IsHigh" counts as
        // IsHigh, and the Go within Deep adds nothing. Names of states aren't listed.
        Assert.Equal(["Go", "Stop", "Nothing", "IsHigh", "Deeper"], puppet.Animator.Parameters);
    }

    [Fact]
    public void Clip_calls_run_on_time_in_each_loop_and_stop_when_the_state_ends()
    {
        using var puppet = new AnimatedObject("""
            {
              "Test": {
                "any": { "Go": "Round", "Stop": "Rest", "Vanish": "Vanish" },
                "Rest": {},
                "Round": { "time": 0.3, "loop": 2, "then": "Rest", "calls": [
                  [0.1, { "do": "CallRecorder.Record", "with": "early" }],
                  [0.3, { "do": "CallRecorder.Record", "with": "late" }]
                ] },
                "Vanish": { "time": 0.1, "calls": [[0.1, "CallRecorder.Hide"], [0.1, "CallRecorder.Record"]] }
              }
            }
            """);
        puppet.Animator.SetTrigger("Go");
        // Three frames are 0.1 seconds of game time, but the first call isn't due yet. After 19
        // frames both rounds of 0.3 seconds are over, including the calls at 0.3, which fall
        // exactly on the end of a round.
        puppet.Run(3);
        Assert.Empty(puppet.CallRecorder.Calls);
        puppet.Run(16);
        Assert.Equal(["early", "late", "early", "late"], puppet.CallRecorder.Calls);

        puppet.CallRecorder.Calls.Clear();
        puppet.Animator.SetTrigger("Go");
        // Six frames are 0.2 seconds, after the early call and before the late one. Stop ends the
        // state there, so neither the late call nor the second round may follow.
        puppet.Run(6);
        puppet.Animator.SetTrigger("Stop");
        puppet.Run(16);
        Assert.Equal(["early"], puppet.CallRecorder.Calls);

        puppet.CallRecorder.Calls.Clear();
        // Both calls are due at the same moment and run in file order: Hide comes first and so
        // prevents Record.
        puppet.Animator.SetTrigger("Vanish");
        puppet.Run(6);
        Assert.False(puppet.Object.Active);
        Assert.Empty(puppet.CallRecorder.Calls); // a hidden object's clips call nothing
    }

    [Fact]
    public void A_clip_moves_an_object_without_changing_its_own_transform()
    {
        using var puppet = new AnimatedObject("""
            { "Test": { "Rest": { "fade": 0, "#Main": { "move": [1, 0], "turn": 90, "scale": [2, 3], "alpha": 0.5 } } } }
            """);
        puppet.Object.LocalScale = new Vector3(2, 2, 1);
        puppet.Main.LocalPosition = new Vector3(5, 0, 0);
        puppet.Run();
        var shown = puppet.Main.ToWorld;
        // The clip's move is added to the local position before the parent's scale applies: (5 +
        // 1) * 2 = 12.
        Assert.Equal(new Vector2(12, 0), shown.Translation);

        // Reading Position includes the clip's move, so writing it back must take the move out
        // again. Otherwise each such assignment would shift the object, here from 5 to 6.
        puppet.Main.Position = puppet.Main.Position;
        Assert.Equal(new Vector3(5, 0, 0), puppet.Main.LocalPosition);

        // A copy takes the object's own values, not what the clip adds. It has no parent either,
        // so it appears at 5 rather than 12, and its Fade is back at 1.
        var copy = puppet.Main.Copy();
        Assert.Equal((new Vector3(5, 0, 0), 0, Vector3.One), (copy.LocalPosition, copy.LocalAngle, copy.LocalScale));
        Assert.Equal(new Vector2(5, 0), copy.ToWorld.Translation);
        Assert.Equal((0.5f, 1), (puppet.Main.Get<Fade>()!.Alpha, copy.Get<Fade>()!.Alpha));

        // Leaving the parent keeps the place where the object was shown, but the clip's turn and
        // scale must not become its own. Its scale of 1 times the parent's 2 gives 2; with the
        // clip's it would be 4.
        puppet.Main.SetParent(null);
        Assert.Equal(shown.Translation, puppet.Main.ToWorld.Translation);
        Assert.Equal(0, puppet.Main.LocalAngle, 0.01f);
        Assert.Equal(2, puppet.Main.LocalScale.X, 0.01f);
    }

    [Fact]
    public void An_item_put_on_or_taken_off_an_animated_object_keeps_its_angle_and_scale()
    {
        using var puppet = new AnimatedObject("""{ "Test": { "Rest": { "fade": 0, "#Main": { "turn": 10, "scale": [1.2, 0.8] } } } }""");
        puppet.Run();
        var cup = new SceneObject("Cup") { Position = new Vector3(1, 2, 0), LocalScale = new Vector3(2, 2, 1) };

        // First puts the cup on the animated part, then takes it off. If the part's turn of 10 and
        // uneven scale were converted into the cup's local values, the cup would be tilted and
        // distorted, and more so each time it changed hands.
        foreach (var parent in new[] { puppet.Main, null })
        {
            cup.SetParent(parent);
            Assert.Equal((0, new Vector3(2, 2, 1)), (cup.LocalAngle, cup.LocalScale));
            Assert.True(Vector3.Distance(new Vector3(1, 2, 0), cup.Position) < 0.001f);
        }
    }

    [Fact]
    public void A_part_turns_the_shorter_way_between_two_states()
    {
        using var puppet = new AnimatedObject("""
            {
              "Test": {
                "any": { "Go": "Right" },
                "Left": { "fade": 0, "#Main": { "turn": 350 } },
                "Right": { "fade": 0.2, "#Main": { "turn": 10 } }
              }
            }
            """);
        puppet.Run();

        puppet.Animator.SetTrigger("Go");
        // From 350 to 10 is 20 degrees by way of 0, but 340 the other way, which would leave the
        // range. The fade of 0.2 seconds takes 6 frames, so 8 see all of it. A "turn" of 10 reads
        // as an Angle of -10.
        for (var frame = 0; frame < 8; frame++)
        {
            puppet.Run();
            Assert.InRange(puppet.Main.Angle, -10.01f, 10.01f);
        }
        Assert.Equal(-10, puppet.Main.Angle, 0.01f);
    }

    [Theory]
    [InlineData(1)]
    [InlineData(-1)] // mirrored
    public void A_trailing_part_leans_backwards_while_its_object_moves(float width)
    {
        using var puppet = new AnimatedObject("""{ "Test": { "Rest": { "fade": 0, "#Main": { "trail": [4, 1.5] } } } }""");
        puppet.Object.LocalScale = new Vector3(width, 1, 1);

        for (var frame = 0; frame < 6; frame++)
        {
            puppet.Object.Position += new Vector3(0.2f, 0, 0);
            puppet.Run();
        }

        // The second row of the matrix is the part's upward axis in the world; negated, it points
        // to the part's lower end. The object moves to the right, so that end must trail to the
        // left, whichever way the object is mirrored.
        var direction = -Vector2.Normalize(new Vector2(puppet.Main.ToWorld.M21, puppet.Main.ToWorld.M22));
        Assert.InRange(direction.X, -1, -0.05f);
    }

    [Fact]
    public void A_lagging_part_follows_with_a_delay_except_after_a_long_jump()
    {
        using var puppet = new AnimatedObject("""{ "Test": { "Rest": { "fade": 0, "#Main": { "lag": 0.1 } } } }""");
        // Mirrored and enlarged, so that a lag measured in the parent's space instead of the
        // world's would show up as a wrong position.
        puppet.Object.LocalScale = new Vector3(-2, 2, 1);

        for (var frame = 0; frame < 3; frame++)
        {
            puppet.Object.Position += new Vector3(0.1f, -0.2f, 0);
            puppet.Run();
        }
        // The part lags a tenth of a second behind, which is three frames.
        Assert.Equal(new Vector3(0, 0, 0), puppet.Main.Position, static (expected, actual) => Vector3.Distance(expected, actual) < 0.001f);

        puppet.Object.Position += new Vector3(50, 0, 0); // if the object jumps far, the part follows at once
        puppet.Run();
        Assert.Equal(puppet.Object.Position, puppet.Main.Position);
    }

    [Fact]
    public void Several_controllers_are_combined_and_can_be_replaced()
    {
        using var puppet = new AnimatedObject("""
            {
              "Test": { "Rest": { "fade": 0, "#Main": { "move": [1, 0], "scale": [2, 2] } } },
              "More": { "extends": "Test", "Rest": { "#Main": { "move": [4, 0] } } },
              "Less": { "Rest": { "fade": 0, "#Main": { "keep": 0.5 } } }
            }
            """);
        puppet.Animator.Controllers = [.. new[] { "Test", "More", "Less" }.Select(Assets.Get<Controller>)];
        puppet.Run();
        // Moves add up and scales multiply, then Less keeps half of the effect: (1 + 4) * 0.5 =
        // 2.5 for the move, and 1 + (2 * 2 - 1) * 0.5 = 2.5 for the scale.
        Assert.Equal((2.5f, 2.5f), (puppet.Main.Position.X, puppet.Main.Scale.X));

        puppet.Animator.Controllers = [Assets.Get<Controller>("More")];
        puppet.Run();
        // More replaces the move that it takes over from Test but inherits the scale of 2. Nothing
        // of the earlier controllers may remain.
        Assert.Equal((4, 2), (puppet.Main.Position.X, puppet.Main.Scale.X));
    }

    [Fact]
    public void Errors_in_a_clip_are_reported_and_the_valid_parts_still_play()
    {
        using var puppet = new AnimatedObject("""
            {
              "Test": {
                "any": { "Go": "Nowhere", "Stop": "Rest" },
                "Hurry": { "time": 1e-9, "loop": true },
                "Rest": { "then": "Rest", "fade": 0, "jump": 1,
                  "#Main": { "move": [1, 0], "fly": 2, "turn": [[0.5, 0], [0.2, 1]], "scale": "big" } }
              }
            }
            """);

        puppet.Run();
        // Hurry is listed first but is invalid, so play begins with Rest, whose valid "move" works
        // despite the errors beside it.
        Assert.Equal(1, puppet.Main.Position.X);
        // The number after the file name is the line within the JSON text, so moving its lines
        // changes these messages. They are sorted because the order of reporting doesn't matter
        // here.
        Assert.Equal(
        [
            "animations/clips.json:3: Test has no state \"Nowhere\"",
            "animations/clips.json:4: Test.Hurry needs a \"time\" of at least 0.01 seconds; a range begins with the shorter one",
            "animations/clips.json:5: Test.Rest: a state can't have a \"jump\"",
            "animations/clips.json:6: Test: there is no channel \"fly\"",
            "animations/clips.json:6: Test: this key must be later than the one before it",
            "animations/clips.json:6: This takes a number, not \"big\"",
        ], puppet.Errors.Order());
    }

    [Fact]
    public void Damaged_clip_and_rig_files_never_cause_an_exception()
    {
        using var game = new HeadlessGame(options: new GameOptions { ContentFolders = [MeasuredTests.GetPath("stage")] });
        // Damaged files are bound to cause reports; these are dropped, as only exceptions count
        // here.
        AnimationLibrary.Report = static (_, _) => { };
        // A fixed seed damages the files in the same way in each run, so a failure can be
        // repeated.
        var random = new Random(1);
        for (var round = 0; round < 200; round++)
        {
            // Empties the library first, so that a round doesn't play clips left over from the one
            // before.
            AnimationLibrary.Clear();
            AnimationLibrary.Add("clips.json", ReadDamaged("stage/animations/clips.json"));
            AnimationLibrary.AddRig("rig.json", ReadDamaged("stage/art/people/rig.json"));
            // Names whose controller can't be found are left out, so the dolls play whatever
            // survived the damage.
            var controllers = AnimationLibrary.Names.Select(AnimationLibrary.Find).OfType<Controller>().ToList();
            foreach (var name in Rig.Current.Names)
            {
                var doll = new SceneObject(name);
                Doll.CreateOn(doll, name);
                doll.Add<Animator>(animator => animator.Controllers = controllers);
                game.Run(0.1);
                doll.Destroy();
            }
        }
        // Exceptions during a frame end up as text in the game's problems instead of reaching the
        // test, so they have to be looked for there. Other problems are allowed.
        Assert.DoesNotContain(game.Problems, problem => problem.Contains("Exception"));

        // Cuts 1 to 59 characters out at a random place, or fewer if the text ends sooner. The cut
        // ignores the structure of the JSON, so it may break the syntax or only spoil a name or
        // number.
        string ReadDamaged(string file)
        {
            var text = File.ReadAllText(MeasuredTests.GetPath(file));
            var from = random.Next(text.Length);
            var length = random.Next(1, 60);
            return text.Remove(from, Math.Min(length, text.Length - from));
        }
    }
}

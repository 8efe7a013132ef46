/*
 * Checks how raw presses, moves and releases become the state of the one shared Pointer. Input is
 * sent between frames, and running a frame of the headless game turns it into flags such as
 * WentDown and WentUp. DescribeFrames runs frames and writes down what each one reported, so a
 * test can compare a whole sequence as one string.
 */
using System.Numerics;
using Engine.Input;
using Engine.Objects;
using Engine.Platform;
using Engine.Tests.Platform;

namespace Engine.Tests.Input;

public sealed class PointerTests : IDisposable
{
    /// <summary>
    /// The two places differ in X alone, so "at 100" and "at 300" in the expected strings are
    /// enough to tell them apart.
    /// </summary>
    private static readonly Vector2 Here = new(100, 200);
    private static readonly Vector2 There = new(300, 200);

    /// <summary>
    /// xUnit creates a new instance of the class for each test, so every test starts its own game
    /// and disposes it at the end.
    /// </summary>
    private readonly HeadlessGame game = new();

    public void Dispose() => game.Dispose();

    [Fact]
    public void Two_taps_within_one_frame_are_reported_over_four_frames()
    {
        for (var tap = 0; tap < 2; tap++)
        {
            Pointer.Press(Pointer.Mouse, Here);
            Pointer.Move(Pointer.Mouse, There);
            Pointer.Release(Pointer.Mouse, There);
        }
        // A frame reports at most one change, so neither tap is lost. The move shares a frame with
        // the release, which is why "up" is already at 300.
        Assert.Equal("down at 100, up at 300, down at 100, up at 300, -", DescribeFrames(5));
    }

    [Fact]
    public void A_press_cancelled_by_the_window_ends_only_once()
    {
        Pointer.Press(Pointer.Mouse, Here);
        game.RunFrame();
        Pointer.CancelAll();
        Pointer.Release(Pointer.Mouse, There); // the system sends it long after the window went to the background
        Assert.Equal("cancelled at 100, -", DescribeFrames(2));
    }

    [Fact]
    public void A_press_without_a_release_is_cancelled_before_the_next_press()
    {
        Pointer.Press(Pointer.Mouse, Here);
        game.RunFrame();
        Pointer.Press(Pointer.Mouse, There);
        Assert.Equal("cancelled at 100, down at 300", DescribeFrames(2));
    }

    [Fact]
    public void A_second_finger_does_not_take_over_when_the_first_is_released()
    {
        Pointer.Press(1, Here);
        game.RunFrame();
        Pointer.Press(2, There);
        Pointer.Release(1, Here);
        Assert.Equal("up at 100, -", DescribeFrames(2));
        // The second finger is listed as a touch although the pointer ignores it, and its release
        // therefore shows up in Touches but not in the pointer's flags.
        Assert.Equal([new Touch(2, There, TouchPhase.Still)], Pointer.Touches);

        Pointer.Release(2, There);
        Assert.Equal("-", DescribeFrames(1));
        Assert.Equal(TouchPhase.Ended, Pointer.Touches.Single().Phase);
    }

    /// <summary>Small children hold a tablet with one hand and play with the other.</summary>
    [Theory]
    [InlineData(1.5, "rests", "cancelled at 100, down at 300")]
    [InlineData(0.5, "rests", "-, -")]
    [InlineData(1.5, "moves", "-, -")]
    [InlineData(1.5, "holds something", "-, -")]
    public void A_finger_resting_on_the_screen_gives_the_pointer_to_the_next_finger(double seconds, string thumb, string expected)
    {
        // The first finger gives way after resting for some time between 0.5 and 1.5 seconds. One
        // that has moved keeps the pointer even if it then stays still for 1.5 seconds, and so
        // does one for which KeepFollowing was called.
        Pointer.Press(1, Here);
        game.RunFrame();
        if (thumb == "moves") Pointer.Move(1, Here + new Vector2(0, 100));
        if (thumb == "holds something") Pointer.KeepFollowing();
        game.Run(seconds);
        Pointer.Press(2, There);
        Assert.Equal(expected, DescribeFrames(2));
    }

    [Fact]
    public void Moving_the_mouse_during_a_touch_does_not_move_the_pointer()
    {
        Pointer.Press(1, Here);
        Pointer.Move(Pointer.Mouse, There);
        Assert.Equal("down at 100", DescribeFrames(1));
        Pointer.Release(1, Here);
        Pointer.Move(Pointer.Mouse, There);
        Assert.Equal("up at 100", DescribeFrames(1));
    }

    [Fact]
    public void A_press_from_the_old_scene_is_not_reported_in_the_new_scene()
    {
        Scenes.Source = new TestScenes { ["Next"] = _ => { } };
        Pointer.Press(Pointer.Mouse, Here);
        var load = Scenes.Load("Next");
        game.RunUntil(() => load.IsDone);
        Pointer.Release(Pointer.Mouse, Here);
        Pointer.Press(Pointer.Mouse, There);
        // The release belongs to the press from before the load, so its frame stays silent, and
        // the new press follows in the second.
        Assert.Equal("-, down at 300", DescribeFrames(2));
    }

    /// <summary>
    /// Two notches scale by 1.08 * 1.08 = 1.1664, and three notches back twist by 3 * -5 = -15.
    /// </summary>
    [Theory]
    [InlineData(false, 2, 1.1664f, 0)]
    [InlineData(true, -3, 1, -15)]
    public void The_wheel_pinches_and_twists_like_two_fingers(bool isTurning, float notches, float pinch, float twist)
    {
        Pointer.Move(Pointer.Mouse, There);
        game.RunFrame();

        Wheel.Roll(notches, isTurning);
        var pinched = 1f;
        var twisted = 0f;
        // The effect of a roll may be spread over several frames. Pinch is a factor and has to be
        // multiplied up from 1, while Twist is an amount and is added up from 0.
        for (var frame = 0; frame < 15; frame++)
        {
            game.RunFrame();
            pinched *= Pointer.Pinch;
            twisted += Pointer.Twist;
            Assert.False(Pointer.IsDown);
        }

        Assert.Equal(pinch, pinched, 3);
        Assert.Equal(twist, twisted, 3);
        Assert.Empty(Pointer.Touches);
    }

    [Fact]
    public void The_mouse_wheel_has_no_effect_during_a_press()
    {
        Pointer.Press(Pointer.Mouse, Here);
        game.RunFrame();
        Wheel.Roll(1, isShifted: false);
        game.RunFrame();
        Assert.Equal((1, 1), (Pointer.Touches.Count, Pointer.Pinch));
    }

    private string DescribeFrames(int frames)
    {
        var seen = new List<string>();
        for (var frame = 0; frame < frames; frame++)
        {
            game.RunFrame();
            // The cancel is looked at before the release, so a press that ends with both flags set
            // is described as cancelled.
            var what = Pointer.WentDown ? "down" : Pointer.WasCancelled ? "cancelled" : Pointer.WentUp ? "up" : null;
            seen.Add(what is null ? "-" : $"{what} at {Pointer.Position.X}");
        }
        return string.Join(", ", seen);
    }
}

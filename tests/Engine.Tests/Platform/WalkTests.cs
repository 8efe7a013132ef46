/*
 * Tests the small language of walks, in which a script plays the game through its pointer and
 * checks what comes of it. Steps are separated by commas or line breaks, and # starts a comment.
 * Play runs the steps against one headless game and throws a WalkException at the first that
 * fails. The scene is built by Furnish, and every test loads it with "scene Room" before it
 * touches any object.
 */
using System.Numerics;
using Engine.Drawing;
using Engine.Input;
using Engine.Interface;
using Engine.Objects;
using Engine.Platform;
using Engine.Storage;

namespace Engine.Tests.Platform;

public sealed class WalkTests : IDisposable
{
    private readonly HeadlessGame game = new(new TestGame(new TestScenes { ["Room"] = Furnish }));

    public void Dispose() => game.Dispose();

    /// <summary>
    /// Both balls roll one unit to the right half a second after their release: the first from 3 1
    /// to 4 1, the second from -3 2 to -2 2. The expectations are therefore only met if the walk
    /// waits for them. Cat counts as gone because its parent is inactive.
    /// </summary>
    [Fact]
    public void A_walk_drags_and_taps_objects_and_waits_for_expected_results() => game.Play("""
        scene Room            # comes with two balls
        drag Ball to 3 1
        expect Ball at 4 1    # it rolls on
        press Ball[2], move -3 2, release
        expect Ball[2] at -2 2
        expect "Toy box/Ball" on "Toy box"
        expect gone Cat
        wait 1, tap at 0 0
        """);

    [Fact]
    public void A_walk_can_scroll_lists_pinch_and_turn()
    {
        var clicked = 0;
        game.Play("scene Room, tap at -3 -2");
        // Added after the tap, so it records only the gestures of the next walk.
        var gestures = new SceneObject("Fingers").Add<GestureRecorder>();
        game.Play("pinch 1.5, turn -30");
        Assert.Equal(1.5f, gestures.Pinched, 0.01f);
        Assert.Equal(-30, gestures.Twisted, 0.1f);

        var window = new SceneObject("Window", new SceneObject("Canvas").Add<Canvas>().Object);
        Frame.Of(window).Place("middle", default, new Vector2(300));
        window.Add<Image>();
        var rows = new SceneObject("Rows", window);
        Frame.Of(rows).Place("fill", default, null);
        rows.Add<Column>();
        // Twenty rows of height 100 make 2000 in a window of 300, so about three are in view at
        // once. All have the same name, and a walk tells them apart by number.
        for (var i = 0; i < 20; i++)
        {
            var row = new SceneObject("Row", rows);
            Frame.Of(row).Place("middle", default, new Vector2(300, 100));
            row.Add<Image>();
            row.Add<Button>().OnClick += () => clicked++;
        }
        window.Add<ScrollView>(view => view.Content = rows);
        // A tap must not reach a row that is out of view. The failure has to tell the walk's
        // author to scroll first.
        Assert.Contains("has to be scrolled to it", Assert.Throws<WalkException>(() => game.Play("tap Row[20]")).Message);
        game.Play("scroll Row[20], tap Row[20], scroll Row, tap Row");
        // One click each for the last row and the first; the refused tap added none.
        Assert.Equal(2, clicked);
    }

    /// <summary>
    /// The second text is the cause that follows the step in the message. The view in the case of
    /// 20 0 is 10 units high and 16:9 wide, so it reaches 5 up and 5 * 16 / 9 = 8.89 to the side.
    /// </summary>
    [Theory]
    [InlineData("expect Ball at 3 1", "it is at 0 0")]
    [InlineData("expect Bal at 3 1", "there is no Bal in Room, but Ball")]
    [InlineData("expect Ball[3] at 3 1", "there is no Ball[3], only 2 of that name")]
    [InlineData("expect visible Cat", "Cat is hidden: Basket is switched off")]
    [InlineData("expect gone Ball", "it is still there, at 0 0")]
    [InlineData("expect scene Kitchen", "the scene is Room")]
    [InlineData("expect Ball on Basket", "Basket is hidden: Basket is switched off")]
    [InlineData("tap at 20 0", "20 0 is out of sight: the view goes from -8.89 -5 to 8.89 5")]
    [InlineData("type Ann", "no text field is active after 2 seconds")]
    [InlineData("scene Kitchen", "There is no scene Kitchen")]
    [InlineData("jump Ball", "unknown step")]
    [InlineData("wait long", "long is no number")]
    public void A_failed_step_of_a_walk_is_reported_with_its_line_and_cause(string step, string seen)
    {
        var failure = Assert.Throws<WalkException>(() => game.Play($"scene Room\n\n{step} # as if"));
        Assert.Equal($"line 3: {step}: {seen}", failure.Message);
    }

    [Fact]
    public void A_restart_in_a_walk_quits_the_game_properly_and_keeps_its_data()
    {
        // The file appears only if the restart raises Quitting, and can be read afterwards only if
        // the data folder is kept.
        Host.Quitting += () => File.WriteAllText(DataFolder.Resolve("note"), "saved");
        // After the restart the room is built anew, so the ball is back at 0 0 instead of 4 1.
        game.Play("scene Room, drag Ball to 3 1, expect Ball at 4 1, restart, scene Room, expect Ball at 0 0");
        Assert.Equal("saved", File.ReadAllText(DataFolder.Resolve("note")));
    }

    /// <summary>
    /// The order matters: walks mean the first ball by Ball and the one in the toy box by Ball[2].
    /// That one starts at -5 0, because it takes its place from its parent. Basket is inactive,
    /// which hides the Cat inside it.
    /// </summary>
    private static void Furnish(SceneObject room)
    {
        new SceneObject("Eye", room) { LocalPosition = new Vector3(0, 0, -10) }.Add<Camera>();
        new SceneObject("Ball", room).Add<Ball>();
        new SceneObject("Ball", new SceneObject("Toy box", room) { LocalPosition = new Vector3(-5, 0, 0) }).Add<Ball>();
        _ = new SceneObject("Cat", new SceneObject("Basket", room) { Active = false });
    }

    /// <summary>
    /// Sums up a gesture that is spread over several frames. Pinches are factors, so they are
    /// multiplied from 1; turns are angles, so they are added from 0.
    /// </summary>
    private sealed class GestureRecorder : Component
    {
        public float Pinched { get; private set; } = 1;

        public float Twisted { get; private set; }

        protected override void OnFrame()
        {
            Pinched *= Pointer.Pinch;
            Twisted += Pointer.Twist;
        }
    }
}

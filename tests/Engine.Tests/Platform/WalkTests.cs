using System.Numerics;
using Engine.Drawing;
using Engine.Objects;
using Engine.Platform;
using Engine.Storage;

namespace Engine.Tests.Platform;

public sealed class WalkTests : IDisposable
{
    private readonly HeadlessGame game = new(new MadeGame(new MadeScenes { ["Room"] = Furnish }));

    public void Dispose() => game.Dispose();

    [Fact]
    public void A_walk_plays_like_a_child_and_waits_for_what_takes_a_moment()
    {
        game.Play("""
            scene Room            # comes with two balls
            drag Ball to 3 1
            expect Ball at 4 1    # it rolls on
            press Ball[2], move -3 2, release
            expect Ball[2] at -2 2
            expect "Toy box/Ball" on "Toy box"
            expect gone Cat
            wait 1, tap at 0 0
            """);
    }

    [Theory]
    [InlineData("expect Ball at 3 1", "it is at 0 0")]
    [InlineData("expect Bal at 3 1", "there is no Bal in Room, but Ball")]
    [InlineData("expect Ball[3] at 3 1", "there is no Ball[3], only 2 of that name")]
    [InlineData("expect visible Cat", "Cat is hidden: Basket is switched off")]
    [InlineData("expect gone Ball", "it is still there, at 0 0")]
    [InlineData("expect scene Kitchen", "the scene is Room")]
    [InlineData("expect Ball on Basket", "Basket is hidden: Basket is switched off")]
    [InlineData("tap at 20 0", "20 0 is out of sight: the view goes from -8.89 -5 to 8.89 5")]
    [InlineData("type Ann", "no field wants any text after 2 seconds")]
    [InlineData("scene Kitchen", "There is no scene Kitchen")]
    [InlineData("jump Ball", "nobody understands this step")]
    [InlineData("wait long", "long is no number")]
    public void A_failure_names_the_line_and_says_what_was_seen(string step, string seen)
    {
        var failure = Assert.Throws<WalkFailure>(() => game.Play($"scene Room\n\n{step} # as if"));
        Assert.Equal($"line 3: {step}: {seen}", failure.Message);
    }

    [Fact]
    public void A_restart_ends_as_a_player_would_and_goes_on_with_the_same_data()
    {
        Host.Quitting += () => File.WriteAllText(DataFolder.Resolve("note"), "saved");
        game.Play("scene Room, drag Ball to 3 1, expect Ball at 4 1, restart, scene Room, expect Ball at 0 0");
        Assert.Equal("saved", File.ReadAllText(DataFolder.Resolve("note")));
    }

    private static void Furnish(SceneObject room)
    {
        new SceneObject("Eye", room) { LocalPosition = new Vector3(0, 0, -10) }.Add<Camera>();
        new SceneObject("Ball", room).Add<Ball>();
        new SceneObject("Ball", new SceneObject("Toy box", room) { LocalPosition = new Vector3(-5, 0, 0) }).Add<Ball>();
        new SceneObject("Cat", new SceneObject("Basket", room) { Active = false });
    }
}

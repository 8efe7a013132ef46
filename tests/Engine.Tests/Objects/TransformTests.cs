/*
 * Checks how position, angle and scale pass from parent to child and what happens to them when the
 * parent changes. Scale and rotation act in the plane only, while depths are simply added. Most
 * comparisons allow a small tolerance, because converting between world and local values rounds.
 */
using System.Numerics;
using Engine.Objects;
using Engine.Platform;

namespace Engine.Tests.Objects;

public sealed class TransformTests : IDisposable
{
    private readonly HeadlessGame game = new();

    public void Dispose() => game.Dispose();

    [Fact]
    public void Children_follow_the_transform_of_their_parent_and_depths_are_added()
    {
        var table = new SceneObject("Table") { Position = new Vector3(10, 0, 1), LocalAngle = 90, LocalScale = new Vector3(2, 2, 0) };
        var cup = new SceneObject("Cup", table) { LocalPosition = new Vector3(1, 0, -0.5f) };

        // The local (1, 0) is doubled to (2, 0), turned by 90 degrees to (0, 2) and moved to (10,
        // 2). The depth is 1 - 0.5 = 0.5, untouched by the table's depth scale of 0.
        AssertNear(new Vector3(10, 2, 0.5f), cup.Position);
        Assert.Equal((90, new Vector2(2)), (cup.Angle, cup.Scale));
        table.Position += Vector3.UnitX;
        AssertNear(new Vector3(11, 2, 0.5f), cup.Position);
        cup.Position = new Vector3(11, 4, 0);
        // The way back: (11, 4) less the table's (11, 0) is (0, 4), turned back to (4, 0) and
        // halved to (2, 0). The depth is 0 - 1 = -1.
        AssertNear(new Vector3(2, 0, -1), cup.LocalPosition);
        cup.Angle = 0;
        Assert.Equal(-90, cup.LocalAngle);
    }

    [Theory]
    [InlineData(0, 1, 1, 1)]
    [InlineData(30, 2, 2, 0)]
    [InlineData(0, -1, 1, 1)] // mirrored
    [InlineData(-120, -0.5f, 0.5f, 0)]
    [InlineData(0, 0, 1, 1)] // without height
    [InlineData(45, 0, 0, 0)] // without any size
    public void An_object_keeps_its_world_transform_when_its_parent_changes(float angle, float width, float height, float depth)
    {
        var hand = new SceneObject("Hand")
        {
            Position = new Vector3(3, -2, 4), LocalAngle = angle, LocalScale = new Vector3(width, height, depth)
        };
        var cup = new SceneObject("Cup") { Position = new Vector3(1, 2, -3), LocalAngle = 20, LocalScale = new Vector3(-1.5f, 1.5f, 0) };

        // Many changes of parent let a small error in each conversion add up until it shows.
        for (var i = 0; i < 1000; i++)
        {
            cup.SetParent(hand);
            // A parent without area squeezes its children together, so X and Y can't be kept. They
            // are replaced by the expected values, which leaves only the depth to compare.
            if (i == 0) AssertNear(new Vector3(1, 2, -3), width * height == 0 ? cup.Position with { X = 1, Y = 2 } : cup.Position);
            cup.SetParent(null);
        }

        // Dividing by a scale of zero would leave infinity or NaN here.
        Assert.True(float.IsFinite(cup.Position.LengthSquared()));
        Assert.Equal(-3, cup.Position.Z, 1e-3f);
        if (width * height == 0) return;
        AssertNear(new Vector3(1, 2, -3), cup.Position);
        Assert.Equal(20, cup.LocalAngle, 1e-2f);
        AssertNear(new Vector3(-1.5f, 1.5f, 0), cup.LocalScale);
    }

    [Fact]
    public void An_object_cannot_become_a_child_of_its_own_child()
    {
        var bag = new SceneObject("Bag");
        var purse = new SceneObject("Purse", bag);

        Assert.Throws<InvalidOperationException>(() => bag.SetParent(purse));

        // The refused change must leave both links as they were.
        Assert.Equal((null, bag), (bag.Parent, purse.Parent));
    }

    [Fact]
    public void Changing_the_parent_can_keep_the_local_position_instead()
    {
        var hand = new SceneObject("Hand") { Position = new Vector3(3, 0, 0) };
        var cup = new SceneObject("Cup") { Position = new Vector3(1, 0, 0) };

        cup.SetParent(hand, keepWorldTransform: false);

        Assert.Equal((new Vector3(1, 0, 0), new Vector3(4, 0, 0)), (cup.LocalPosition, cup.Position));
    }

    [Fact]
    public void Leaving_a_mirrored_parent_gives_a_negative_width_and_no_rotation()
    {
        var mirror = new SceneObject("Mirror") { LocalScale = new Vector3(-1, 1, 1) };
        var cup = new SceneObject("Cup", mirror);

        cup.SetParent(null);

        // A turn by 180 degrees with a negative height would describe the same mirroring, so the
        // test pins down which form is chosen.
        Assert.Equal((0, new Vector3(-1, 1, 1)), (cup.LocalAngle, cup.LocalScale));
    }

    private static void AssertNear(Vector3 expected, Vector3 actual) =>
        Assert.True(Vector3.Distance(expected, actual) < 2e-3f, $"{expected} expected, but it is {actual}");
}

/*
 * Sends scripted finger gestures to a TransformationPlugin and checks which object gets selected,
 * moved, scaled and rotated. The room is opened by a field initializer, so it is there before the
 * constructor adds the tool and the card to the scene. The tool's three events write into one
 * list, which lets the tests check their order as well as their number.
 */
using System.Numerics;
using Engine.Objects;
using Engine.Physics;
using Game.Diy.Editing;
using Game.Tests.Behaviours;

namespace Game.Tests.Diy;

public sealed class TransformationPluginTests : IDisposable
{
    private readonly Playroom room = new();
    private readonly List<string> notifications = [];
    private readonly SceneObject card;

    public TransformationPluginTests()
    {
        var tool = new SceneObject("Tool").Add<TransformationPlugin>();
        tool.OnObjectSelectedEvent += item => notifications.Add($"picked {item.Name}");
        tool.OnObjectTransformedEvent += _ => notifications.Add("changed");
        tool.OnObjectDeselectedEvent += () => notifications.Add("dropped");
        card = PutCard("Card", new Vector3(-3, 1, 0));
    }

    public void Dispose() => room.Dispose();

    [Fact]
    public void A_tap_selects_an_object_one_finger_moves_and_two_fingers_scale_and_rotate()
    {
        room.Play("tap at -3 1, drag at -3 1 to 2 0, wait 0.1, pinch 1.5, turn 30, wait 0.1");
        Assert.Equal(new Vector3(2, 0, 0), Round(card.Position));
        Assert.Equal(1.5f, card.LocalScale.X, 0.05f);
        Assert.Equal(30, card.Angle, 1f);
        // Drag, pinch and turn add only two entries between them, so a change isn't reported once
        // per gesture.
        Assert.Equal(["picked Card", "changed", "changed"], notifications);
        // At 1.5 times its size of 2, no corner of the card is further than about 2.1 from (2, 0).
        // The tap at (6, 3) therefore misses it.
        room.Play("tap at 6 3, drag at 2 0 to 4 0");
        Assert.Equal(new Vector3(2, 0, 0), Round(card.Position));
        Assert.Equal("dropped", notifications[^1]);
    }

    [Fact]
    public void Selecting_an_object_deselects_the_previous_one()
    {
        var other = PutCard("Other", new Vector3(3, 1, 0));
        room.Play("tap at -3 1, tap at 3 1");
        Assert.False(card.Get<Interactable>()!.IsSelected);
        Assert.True(other.Get<Interactable>()!.IsSelected);
        // Going straight from one object to another adds no "dropped" entry.
        Assert.Equal(["picked Card", "picked Other"], notifications);
    }

    [Fact]
    public void A_disabled_object_can_be_selected_but_not_moved_scaled_or_rotated()
    {
        card.Get<Interactable>()!.Disable();
        room.Play("tap at -3 1, drag at -3 1 to 2 0, pinch 1.5, turn 30");
        Assert.Equal((new Vector3(-3, 1, 0), Vector3.One, 0), (Round(card.Position), card.LocalScale, card.Angle));
        Assert.True(card.Get<Interactable>()!.IsSelected);
    }

    private static SceneObject PutCard(string name, Vector3 position)
    {
        var card = new SceneObject(name) { Position = position };
        card.Add<Box>(static box => box.Size = new Vector2(2));
        card.Add<Interactable>();
        return card;
    }

    /// <summary>
    /// Rounds to tenths, so a drag that ends at 1.96 counts as 2.
    /// </summary>
    private static Vector3 Round(Vector3 position) => Vector3.Round(position * 10) / 10;
}

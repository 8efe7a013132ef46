using System.Numerics;
using Engine.Drawing;
using Engine.Objects;
using Engine.Physics;
using Game.App.Touch;
using Game.Tests.Behaviours;
using Game.WorldModel;

namespace Game.Tests.App;

public sealed class DraggingTests
{
    /// <summary>
    /// A tutorial may begin while the player holds a cup. The game then ignores
    /// the finger that lets go, and the next one may already be down.
    /// </summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void An_item_falls_if_the_finger_is_released_while_input_is_disabled(bool isNextFingerThere)
    {
        using var room = new Playroom();
        var cup = room.Put("Cup", -4, -4);
        var ball = room.Put("Cup", 4, -4);
        room.Press(GetPixel(cup));
        room.Run(0.3);
        room.MoveTo(GetPixel(cup) + new Vector2(0, 300));
        room.Run(0.3);
        Assert.True(cup.Get<Draggable>()!.IsBeingDragged);

        InputHandler.Instance!.EnableInputs = false;
        room.Release();
        room.RunFrame();
        if (isNextFingerThere) room.Press(GetPixel(ball));
        room.Run(0.3);
        InputHandler.Instance.EnableInputs = true;
        room.Run(0.3);
        if (isNextFingerThere) room.Release();
        room.Run(2);

        Assert.Equal(
            (Draggable.State.Stable, Draggable.State.Stable), (cup.Get<Draggable>()!.CurrentState, ball.Get<Draggable>()!.CurrentState));
    }

    /// <summary>A character that cuddles a teddy pulls it to its cheek while the finger begins to take it.</summary>
    [Fact]
    public void An_item_that_moves_away_from_a_resting_finger_is_picked_up()
    {
        using var room = new Playroom();
        var cup = room.Put("Cup", -4, -4);
        room.Press(GetPixel(cup));
        room.RunFrame();
        cup.Position += new Vector3(2, 0, 0);
        room.Run(0.3);
        room.MoveTo(GetPixel(cup) + new Vector2(0, 300));
        room.Run(0.3);
        Assert.True(cup.Get<Draggable>()!.IsBeingDragged);
    }

    /// <summary>A notice for grown-ups may open at any time. The item would be left behind, out of view.</summary>
    [Fact]
    public void The_view_stops_scrolling_if_input_is_disabled_while_an_item_is_held_at_the_edge()
    {
        using var room = new Playroom("Serialized_Home", Playroom.GameContent);
        room.WaitForRoom();
        room.Play("press Apple, wait 0.3, move screen 1270 400, wait 0.5");
        var start = Camera.Main!.Object.Position;
        room.Run(0.5);
        var end = Camera.Main.Object.Position;
        Assert.NotEqual(start, end);

        InputHandler.Instance!.EnableInputs = false;
        room.Run(1);
        Assert.Equal(end, Camera.Main.Object.Position);
    }

    private static Vector2 GetPixel(SceneObject item) => Camera.Main!.WorldToScreen(item.Get<Box>()!.Center);
}

using System.Numerics;
using Engine.Drawing;
using Game.App.Cameras;
using Game.App.Touch;
using Game.Tests.Behaviours;

namespace Game.Tests.App;

/// <summary>
/// A page and a camera flight each disable input to the world. In whatever
/// order they begin and end, input has to return exactly when both are over.
/// </summary>
public sealed class HeldInputTests : IDisposable
{
    private readonly Playroom room = new("Serialized_Home", Playroom.GameContent);

    public HeldInputTests()
    {
        room.WaitForRoom();
        room.Run(1);
    }

    public void Dispose() => room.Dispose();

    [Fact]
    public void A_screen_that_closes_while_the_camera_flies_back_gives_input_back()
    {
        InputHandler.Instance!.EnableInputs = false;
        room.Run(1);
        Fly();
        InputHandler.Instance.EnableInputs = true;
        Assert.False(InputHandler.Instance.EnableInputs);
        room.Run(5);
        Assert.True(InputHandler.Instance.EnableInputs);
    }

    [Fact]
    public void A_flight_that_ends_opens_nothing_that_was_shut_meanwhile()
    {
        Fly();
        InputHandler.Instance!.EnableInputs = false;
        room.Run(5);
        Assert.False(InputHandler.Instance.EnableInputs);
    }

    private static void Fly() => Camera.Main!.Get<MoveToPosition>()!.MoveTo(Camera.Main.Object.Position + new Vector3(2, 0, 0));
}

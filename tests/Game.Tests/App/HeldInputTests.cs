using System.Numerics;
using Engine.Drawing;
using Game.App.Cameras;
using Game.App.Touch;
using Game.Tests.Behaviours;

namespace Game.Tests.App;

/// <summary>A screen and a flight of the camera both keep the world out of reach. In whatever order they begin and end, it can be touched exactly when both are over.</summary>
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
    public void AScreenThatClosesWhileTheCameraFliesBackGivesInputBack()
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
    public void AFlightThatEndsOpensNothingThatWasShutMeanwhile()
    {
        Fly();
        InputHandler.Instance!.EnableInputs = false;
        room.Run(5);
        Assert.False(InputHandler.Instance.EnableInputs);
    }

    private static void Fly() => Camera.Main!.Get<MoveToPosition>()!.MoveTo(Camera.Main.Object.Position + new Vector3(2, 0, 0));
}

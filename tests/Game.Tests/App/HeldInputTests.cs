/*
 * Checks how InputHandler.EnableInputs and a MoveToPosition flight share control over input. The
 * constructor lets a home scene settle, and Fly starts a flight without waiting for its end. The
 * tests then act in mid-flight and use room.Run(5) to get past the landing before they look at the
 * result.
 */
using System.Numerics;
using Engine.Drawing;
using Engine.Input;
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
    public void Input_enabled_during_a_camera_flight_returns_when_the_flight_ends()
    {
        InputHandler.Instance!.EnableInputs = false;
        room.Run(1);
        Fly();
        // The handler accepts this request but goes on reading false during the flight; the true
        // shows once the flight is over.
        InputHandler.Instance.EnableInputs = true;
        Assert.False(InputHandler.Instance.EnableInputs);
        room.Run(5);
        Assert.True(InputHandler.Instance.EnableInputs);
    }

    [Fact]
    public void Input_disabled_during_a_camera_flight_stays_disabled_afterwards()
    {
        Fly();
        InputHandler.Instance!.EnableInputs = false;
        room.Run(5);
        Assert.False(InputHandler.Instance.EnableInputs);
    }

    [Fact]
    public void Vertical_panning_returns_if_the_people_page_is_closed_during_a_camera_flight()
    {
        room.Play("tap Everybody, wait 1");
        Fly();
        room.Press(Key.Escape);
        room.Run(5);
        Assert.True(Camera.Main!.Get<Pan>()!.enableYAxis);
    }

    /// <summary>
    /// The goal is relative to the camera's present position, so there are two units to cover
    /// wherever it stands.
    /// </summary>
    private static void Fly() => Camera.Main!.Get<MoveToPosition>()!.MoveTo(Camera.Main.Object.Position + new Vector3(2, 0, 0));
}

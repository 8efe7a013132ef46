using Engine.Drawing;
using Engine.Objects;

namespace Game.App.Cameras;

/// <summary>Moves the object to the centre of the view.</summary>
public sealed class MoveToCamera : Component
{
    [Operation]
    public void Move()
    {
        if (Camera.Main is { } camera) Object.Position = camera.Object.Position with { Z = Object.Position.Z };
    }
}

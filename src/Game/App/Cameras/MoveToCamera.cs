using Engine.Drawing;
using Engine.Objects;

namespace Game.App.Cameras;

/// <summary>Brings its object to where the camera looks.</summary>
public sealed class MoveToCamera : Component
{
    [Operation]
    public void Move()
    {
        if (Camera.Main is { } camera) Object.Position = camera.Object.Position with { Z = Object.Position.Z };
    }
}

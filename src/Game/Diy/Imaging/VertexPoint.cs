using System.Numerics;
using Engine.Interface;
using Engine.Objects;

namespace Game.Diy.Imaging;

/// <summary>Marks a corner of what a camera shall photograph.</summary>
public sealed class VertexPoint : Component
{
    [Setup] private Image cam = null!; // shows what the camera sees

    /// <summary>Where it lies on the camera's picture: from 0, 0 at its lower left to 1, 1.</summary>
    public Vector2 GetPoint()
    {
        var area = cam.LocalBounds;
        return (Vector2.Transform(Object.Position.Flat(), cam.Object.FromWorld) - area.Min) / area.Size;
    }
}

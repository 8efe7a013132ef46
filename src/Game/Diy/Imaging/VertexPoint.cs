using System.Numerics;
using Engine.Interface;
using Engine.Objects;

namespace Game.Diy.Imaging;

/// <summary>Marks a corner of the area that is photographed.</summary>
public sealed class VertexPoint : Component
{
    [Setup] private Image cam = null!; // shows the camera's picture

    /// <summary>Returns the position in the camera's picture, from 0, 0 at the lower left to 1, 1.</summary>
    public Vector2 GetPoint()
    {
        var area = cam.LocalBounds;
        return (Vector2.Transform(Object.Position.Flat(), cam.Object.FromWorld) - area.Min) / area.Size;
    }
}

using System.Numerics;
using Engine.Drawing;
using Engine.Objects;

namespace Game.Diy.Imaging;

/// <summary>Marks a corner of what a camera shall photograph.</summary>
public sealed class VertexPoint : Component
{
    [Setup] private Camera cam = null!;

    /// <summary>Where the camera sees it: from 0, 0 at the lower left of its view to 1, 1.</summary>
    public Vector2 GetPoint() => (Object.Position.Flat() - cam.View.Min) / cam.View.Size;
}

using Engine.Physics;

namespace Game.WorldModel;

/// <summary>The edges of a collider. Running animations don't change them: a shelf stays as high when a landing squashes it.</summary>
public static class ColliderHelper
{
    public static float GetTopEdge(Collider collider) => collider.RestBounds.Max.Y;

    public static float GetBottomEdge(Collider collider) => collider.RestBounds.Min.Y;

    public static float GetLeftEdge(Collider collider) => collider.RestBounds.Min.X;

    public static float GetRightEdge(Collider collider) => collider.RestBounds.Max.X;
}

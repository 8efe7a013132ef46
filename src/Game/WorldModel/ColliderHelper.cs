using Engine.Physics;

namespace Game.WorldModel;

/// <summary>The four edges of a collider in the world.</summary>
public static class ColliderHelper
{
    public static float GetTopEdge(Collider collider) => collider.Bounds.Max.Y;

    public static float GetBottomEdge(Collider collider) => collider.Bounds.Min.Y;

    public static float GetLeftEdge(Collider collider) => collider.Bounds.Min.X;

    public static float GetRightEdge(Collider collider) => collider.Bounds.Max.X;
}

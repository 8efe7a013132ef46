using Engine.Physics;

namespace Game.WorldModel;

/// <summary>The four edges of a collider in the world, as it rests: a landing that squashes a shelf makes it no lower.</summary>
public static class ColliderHelper
{
    public static float GetTopEdge(Collider collider) => collider.RestBounds.Max.Y;

    public static float GetBottomEdge(Collider collider) => collider.RestBounds.Min.Y;

    public static float GetLeftEdge(Collider collider) => collider.RestBounds.Min.X;

    public static float GetRightEdge(Collider collider) => collider.RestBounds.Max.X;
}

namespace Game.WorldModel;

/// <summary>The limits for an object's position that keep the object, and everything that it carries, inside the world.</summary>
public readonly record struct PositionLimits(float Upper, float Lower, float Left, float Right)
{
    public static PositionLimits Create(Base thing)
    {
        var x = thing.TargetPosition.X;
        var left = thing.LeftEdgeOffset;
        var right = thing.RightEdgeOffset;
        foreach (var carried in thing.Object.AllBelow<Base>())
        {
            left = MathF.Max(left, x - carried.GetLeftEdgeCoordinate);
            right = MathF.Max(right, carried.GetRightEdgeCoordinate - x);
        }
        return new(
            World.GetTopOfTheWorld - thing.TopEdgeOffset, World.GetBottomOfTheWorld + thing.BottomEdgeOffset,
            World.GetWorldLeftEdge + left, World.GetWorldRightEdge - right);
    }
}

namespace Game.WorldModel;

/// <summary>The limits for an object's position that keep the object, and everything that it carries, inside the world.</summary>
public readonly record struct PositionLimits(float Upper, float Lower, float Left, float Right)
{
    public static PositionLimits Create(Base item)
    {
        var x = item.TargetPosition.X;
        var left = item.LeftEdgeOffset;
        var right = item.RightEdgeOffset;
        foreach (var carried in item.Object.AllBelow<Base>())
        {
            left = MathF.Max(left, x - carried.GetLeftEdgeCoordinate);
            right = MathF.Max(right, carried.GetRightEdgeCoordinate - x);
        }
        return new(
            World.GetTopOfTheWorld - item.TopEdgeOffset, World.GetBottomOfTheWorld + item.BottomEdgeOffset,
            World.GetWorldLeftEdge + left, World.GetWorldRightEdge - right);
    }
}

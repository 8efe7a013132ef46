namespace Game.WorldModel;

/// <summary>Where a thing's position may lie so that all of it stays inside the world, and whatever it carries.</summary>
public readonly record struct PositionLimits(float Upper, float Lower, float Left, float Right)
{
    public static PositionLimits Create(Base thing)
    {
        var (at, left, right) = (thing.TargetPosition.X, thing.LeftEdgeOffset, thing.RightEdgeOffset);
        foreach (var carried in thing.Object.AllBelow<Base>())
        {
            left = MathF.Max(left, at - carried.GetLeftEdgeCoordinate);
            right = MathF.Max(right, carried.GetRightEdgeCoordinate - at);
        }
        return new(World.GetTopOfTheWorld - thing.TopEdgeOffset, World.GetBottomOfTheWorld + thing.BottomEdgeOffset, World.GetWorldLeftEdge + left, World.GetWorldRightEdge - right);
    }
}

namespace Game.WorldModel;

/// <summary>Where a thing's position may lie so that all of it stays inside the world.</summary>
public readonly record struct PositionLimits(float Upper, float Lower, float Left, float Right)
{
    public static PositionLimits Create(Base thing) => new(
        World.GetTopOfTheWorld - thing.TopEdgeOffset,
        World.GetBottomOfTheWorld + thing.BottomEdgeOffset,
        World.GetWorldLeftEdge + thing.LeftEdgeOffset,
        World.GetWorldRightEdge - thing.RightEdgeOffset);
}

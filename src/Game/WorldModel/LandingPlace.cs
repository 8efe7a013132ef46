using System.Numerics;

namespace Game.WorldModel;

/// <summary>A place where a dropped item could come to rest. <see cref="Draggable.FindLandingPlace"/> chooses among them.</summary>
/// <param name="Surface">The surface below the item.</param>
/// <param name="Foot">Where the item's lower edge meets the surface.</param>
/// <param name="ItemPosition">Where the item lands. Like <paramref name="Foot"/>, this doesn't include the surface's animation.</param>
internal readonly record struct LandingPlace(Surface Surface, Vector2 Foot, Vector2 ItemPosition)
{
    /// <summary>Offset from a surface's upper edge; negative, since items rest a little below that edge.</summary>
    public static float RestOffset => Configuration.Instance?.baseDestinationOffset ?? 0;

    /// <summary>Visible height of <see cref="Foot"/>, including the surface's animation.</summary>
    public float Height => Surface.Object.FromRest(Foot).Y;

    /// <summary>Returns the item's own position if it is within the surface, or else the place of <see cref="CreateAtFoot"/>.</summary>
    /// <param name="itemPosition">The item's position without the surface's animation; null for the item's own resting position.</param>
    public static LandingPlace CreateOn(Surface surface, Draggable item, Vector2 foot, Vector2? itemPosition = null)
    {
        var position = itemPosition ?? item.Base.BaseTransform.RestPosition;
        return surface.ReachesTo(position with { Y = position.Y - item.Base.BottomEdgeOffset })
            ? new LandingPlace(surface, foot, position)
            : CreateAtFoot(surface, item, foot);
    }

    /// <summary>Returns the place with the item's lower edge a little below <paramref name="foot"/>, but not below the surface.</summary>
    public static LandingPlace CreateAtFoot(Surface surface, Draggable item, Vector2 foot)
    {
        var y = foot.Y + RestOffset;
        var (lowest, highest) = surface.GetEdgesAt(foot.X);
        if (surface is not Floor) y = MathF.Max(MathF.Min(y, highest + RestOffset), lowest + Tolerances.EdgeDistance);
        else if (y < lowest || item.Base.GetBottomEdgeCoordinate < lowest) y = lowest; // an item held below the floor rises to its edge
        return new LandingPlace(surface, foot, foot with { Y = y + item.Base.BottomEdgeOffset });
    }
}

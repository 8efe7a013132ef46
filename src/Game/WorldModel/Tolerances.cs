namespace Game.WorldModel;

/// <summary>Tolerances for positions, in world units. Saved rooms depend on these values.</summary>
internal static class Tolerances
{
    /// <summary>Remaining distance at which a fall is over, about one step of a slow fall.</summary>
    public const float FallDistanceThreshold = 0.01f;

    /// <summary>
    /// Distance to the edge of a surface.
    /// On the very edge, an item could be beside the surface after a short fall or after rounding in a save.
    /// </summary>
    public const float EdgeDistance = 2 * FallDistanceThreshold;

    /// <summary>Rounding error of a computed position.</summary>
    public const float Rounding = 0.0001f;

    /// <summary>How far a lift or a shelf may move while an item lands on it. If it moves further, the item continues to fall.</summary>
    public const float MovingSurface = 0.25f;

    /// <summary>
    /// Distance within which a restored item looks for its shelf. A shelf that was moving when the room was saved is back at its start.
    /// </summary>
    public const float ShelfSearchRadius = 0.3f;

    /// <summary>Thickness of the line between wall and floor. What stands on this line is on the floor.</summary>
    public const float FloorLine = 0.01f;

    /// <summary>
    /// Distance by which an item is put in front of another one, since the two would flicker at the same depth.
    /// It is larger than <see cref="FallDistanceThreshold"/>, by which a fall may end too early.
    /// </summary>
    public const float StepForward = 0.02f;

    /// <summary>The share of an item that another one may hide. The rest is enough to see it and to pick it up.</summary>
    public const float MaxHiddenShare = 0.6f;

    /// <summary>Like <see cref="MaxHiddenShare"/>, but for tables and shelves, where more items will soon stand close by.</summary>
    public const float MaxHiddenShareOnSurfaces = 0.3f;

    /// <summary>The hidden share above which an item can't be found again.</summary>
    public const float MaxFindableHiddenShare = 0.9f;

    /// <summary>
    /// Greatest difference in height between characters of the same size: photographed children are a little taller than others.
    /// </summary>
    public const float SameHeight = 0.1f;

    /// <summary>Greatest height of an item that can disappear behind the front of a box.</summary>
    public const float SmallItemHeight = 1.35f;

    /// <summary>Greatest distance by which an item is moved to the far side of another one that hides it.</summary>
    public const float MaxSidewaysMove = 1.5f;

    /// <summary>Smallest height of a surface. Items rest 0.1 below its upper edge, so a thinner one couldn't hold them.</summary>
    public const float MinSurfaceHeight = 0.11f;
}

namespace Game.WorldModel;

/// <summary>How exact things lie, in world units, and why not more exact. Saved rooms were laid out with these numbers.</summary>
internal static class Tolerances
{
    /// <summary>A fall is over when so little is left of it; a step of a slow one is about as long.</summary>
    public const float FallDistanceThreshold = 0.01f;

    /// <summary>What lies at the very edge of a surface would be beside it after a fall that stopped short, or when a save has rounded its place.</summary>
    public const float Edge = 2 * FallDistanceThreshold;

    /// <summary>Places are sums, and never exact.</summary>
    public const float Sum = 0.0001f;

    /// <summary>A lift or a shelf may go on a little while something lands on it. What has moved more was carried off, and the thing falls on.</summary>
    public const float MovingSurface = 0.25f;

    /// <summary>A shelf that was on its way when the room was saved begins at its start again. Its things are looked for this far around them.</summary>
    public const float SavedOnTheMove = 0.3f;

    /// <summary>What stands on the line where wall and floor meet belongs to the floor; so thin is that line.</summary>
    public const float FloorLine = 0.01f;

    /// <summary>Two things at the same depth would flicker. This is more than a fall may stop short.</summary>
    public const float StepForward = 0.02f;

    /// <summary>The share of a thing that another one may hide: the rest is enough to see it and to take it.</summary>
    public const float MostHidden = 0.6f;

    /// <summary>The same on tables and shelves, where things stand close: the next jar, or what will lie on a plate, hides the rest.</summary>
    public const float MostHiddenOnSurfaces = 0.3f;

    /// <summary>Of what is hidden to this share, too little looks out to be found again.</summary>
    public const float NearlyAll = 0.9f;

    /// <summary>What is no higher than this can vanish behind the front of a box.</summary>
    public const float Little = 1.35f;

    /// <summary>To be seen better, a thing goes this far to the other side of what hides it, and no farther.</summary>
    public const float FarthestAside = 1.5f;

    /// <summary>Things rest 0.1 below a surface's upper edge, so a thinner one couldn't hold them.</summary>
    public const float ThinnestSurface = 0.11f;
}

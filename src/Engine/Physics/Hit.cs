using System.Numerics;
using Engine.Objects;

namespace Engine.Physics;

/// <summary>What a look or a ray met, and where. Without a collider it met nothing; then the point is the one that was asked for.</summary>
/// <param name="Point">Where it met the collider.</param>
/// <param name="Normal">Away from the collider's edge; none for a ray that starts inside, or for a look.</param>
/// <param name="Distance">From the start to the point.</param>
public readonly record struct Hit(Collider? Collider, Vector2 Point, Vector2 Normal = default, float Distance = 0)
{
    /// <summary>The body that the collider belongs to, if any.</summary>
    public Body? Body => Collider?.Body;

    /// <summary>The thing that was hit: the body's object, or the collider's own where there is no body.</summary>
    public SceneObject? Object => (Body as Component ?? Collider)?.Object;

    /// <summary>Nothing was met at this point.</summary>
    public static Hit None(Vector2 asked) => new(null, asked);
}

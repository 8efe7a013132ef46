using System.Numerics;
using Engine.Objects;

namespace Engine.Physics;

/// <summary>The result of a query. If nothing was hit, the collider is null and the point is the one that was given.</summary>
/// <param name="Point">The point where the collider was hit.</param>
/// <param name="Normal">The direction away from the collider's edge; zero without a ray or if the ray starts inside.</param>
/// <param name="Distance">The distance from the start to the point; for <see cref="Space.FindAt"/>, the difference in depth.</param>
public readonly record struct Hit(Collider? Collider, Vector2 Point, Vector2 Normal = default, float Distance = 0)
{
    /// <summary>The body that the collider belongs to, or null.</summary>
    public Body? Body => Collider?.Body;

    /// <summary>The object of the body, or that of the collider if it has no body.</summary>
    public SceneObject? Object => (Body as Component ?? Collider)?.Object;

    /// <summary>Returns the result of a query that hit nothing.</summary>
    public static Hit None(Vector2 point) => new(null, point);
}

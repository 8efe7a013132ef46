using System.Numerics;

namespace Engine.Physics;

/// <summary>
/// Answers what is where. Every collider counts as it is at this moment, moved or switched in this very frame; what is being destroyed doesn't.
/// Answers go into the caller's buffer, and the call returns how many there are; where the buffer is too short, the first ones stay.
/// </summary>
public static class Space
{
    /// <summary>The layers that looks and rays meet when they are given none.</summary>
    public static LayerMask DefaultMask { get; set; } = LayerMask.All;

    /// <summary>Looks straight into the picture at a point, from a depth on: what is nearest to the viewer comes first.</summary>
    public static int Look(Vector3 from, Span<Hit> hits, LayerMask? layers = null) => 0;

    /// <summary>
    /// Follows a ray; the nearest hit comes first, and front before back where they are equally near. A collider that the ray starts in is hit
    /// at its start, at distance 0. A length of zero or less asks for the start only.
    /// </summary>
    public static int Ray(Vector2 from, Vector2 direction, float length, Span<Hit> hits, LayerMask? layers = null) => 0;

    /// <summary>The first hit of a ray.</summary>
    public static Hit Ray(Vector2 from, Vector2 direction, float length, LayerMask? layers = null) => Hit.None(from);

    /// <summary>A ray from the middle of a collider, which doesn't hit the collider itself.</summary>
    public static int Ray(Collider from, Vector2 direction, float length, Span<Hit> hits, LayerMask? layers = null) => 0;

    /// <summary>The first hit of a ray from the middle of a collider, which doesn't hit the collider itself.</summary>
    public static Hit Ray(Collider from, Vector2 direction, float length, LayerMask? layers = null) => Hit.None(from.Center);

    /// <summary>All other colliders that touch this one, front to back, triggers included.</summary>
    public static int Touching(Collider collider, Span<Collider> found, LayerMask? layers = null) => 0;

    /// <summary>All colliders that touch an upright box, front to back, triggers included.</summary>
    public static int TouchingBox(Vector2 center, Vector2 size, Span<Collider> found, LayerMask? layers = null) => 0;

    /// <summary>All colliders that touch a circle, front to back, triggers included.</summary>
    public static int TouchingCircle(Vector2 center, float radius, Span<Collider> found, LayerMask? layers = null) => 0;
}

/*
 * Holds a shape's corners in world space and tests it against points, rays and other shapes. Set
 * fills the corners, radius, bounds and upright flag together, and the tests only read them, so it
 * has to be called again after each change. Contains and Touches try the cheap bounds first. The
 * corners form a closed loop, so each walk over the edges starts with the one from the last corner
 * to the first.
 */
using System.Numerics;
using Engine.Objects;

namespace Engine.Physics;

/// <summary>
/// A shape in world coordinates: a polygon, or a circle, which has a single corner and a radius.
/// Shapes that share only an edge or a point touch, and shapes without an area can be hit.
/// </summary>
internal sealed class Outline
{
    private const float Tolerance = 1e-5f;

    private Vector2[] corners = [];
    private float radius;
    private bool isUprightBox;

    public Bounds Bounds { get; private set; }

    public void Set(ReadOnlySpan<Vector2> localCorners, Matrix3x2 toWorld, float worldRadius = 0)
    {
        if (corners.Length != localCorners.Length) corners = new Vector2[localCorners.Length];
        radius = worldRadius;
        var around = Bounds.Empty;
        for (var i = 0; i < corners.Length; i++)
        {
            corners[i] = Vector2.Transform(localCorners[i], toWorld);
            around = around.With(corners[i]);
        }
        Bounds = new Bounds(around.Min - new Vector2(radius), around.Max + new Vector2(radius));
        // Needs the corners set above. Such a box fills its bounds, so comparing bounds is enough
        // to test it.
        isUprightBox = corners.Length == 4 && HasUprightEdges();
    }

    public bool Contains(Vector2 point) => Bounds.Contains(point) && (isUprightBox || DistanceTo(point) <= radius + Tolerance);

    public bool Touches(Outline other)
    {
        if (!Bounds.Overlaps(other.Bounds)) return false;
        if (isUprightBox && other.isUprightBox) return true;
        if (corners.Length == 1) return other.DistanceTo(corners[0]) <= other.radius + radius;
        if (other.corners.Length == 1) return other.Touches(this);
        // If no edges cross, one shape lies wholly inside the other or apart from it, so one
        // corner of each is enough.
        return IsInside(other.corners[0]) || other.IsInside(corners[0]) || Crosses(other);
    }

    /// <summary>Finds the first point where a ray hits the shape. The distance is 0 if the ray starts inside.</summary>
    public bool IntersectsRay(Vector2 from, Vector2 direction, float maxDistance, out float distance, out Vector2 normal)
    {
        distance = 0;
        normal = default;
        if (Contains(from)) return true;
        if (direction == default) return false;
        distance = float.PositiveInfinity;
        for (int i = 0, before = corners.Length - 1; i < corners.Length; before = i++)
            IntersectEdge(corners[before], corners[i], from, direction, ref distance, ref normal);
        return distance <= maxDistance;
    }

    private static void IntersectEdge(Vector2 start, Vector2 end, Vector2 from, Vector2 direction, ref float distance, ref Vector2 normal)
    {
        var edge = end - start;
        var toStart = start - from;
        var determinant = Cross(direction, edge);
        var distanceFromRay = Cross(toStart, direction);
        if (MathF.Abs(determinant) < 1e-9f)
        {
            // The ray is parallel to the edge and can only hit its ends.
            var distanceAlongRay = Vector2.Dot(toStart, direction);
            // Testing the start is enough, since the edge's end is the start of the next one. An
            // edge seen end-on has no side, so the normal points back along the ray.
            if (MathF.Abs(distanceFromRay) <= Tolerance && distanceAlongRay >= 0 && distanceAlongRay < distance)
            {
                distance = distanceAlongRay;
                normal = -direction;
            }
            return;
        }
        // Solves from + direction * hitDistance = start + edge * fraction. From (0, 0) along (1,
        // 0), the edge (2, -1) to (2, 1) gives determinant 2, fraction 1 / 2 and hitDistance 4 / 2
        // = 2.
        var fraction = distanceFromRay / determinant;
        var hitDistance = Cross(toStart, edge) / determinant;
        if (fraction is < -Tolerance or > 1 + Tolerance || hitDistance < 0 || hitDistance >= distance) return;
        var across = Vector2.Normalize(new Vector2(edge.Y, -edge.X));
        distance = hitDistance;
        // Turned against the ray, so the order of the corners doesn't matter.
        normal = Vector2.Dot(across, direction) > 0 ? -across : across;
    }

    /// <summary>Returns the distance from a point to the polygon; 0 inside.</summary>
    private float DistanceTo(Vector2 point)
    {
        if (IsInside(point)) return 0;
        var nearest = float.PositiveInfinity;
        for (int i = 0, before = corners.Length - 1; i < corners.Length; before = i++)
        {
            var start = corners[before];
            var edge = corners[i] - corners[before];
            var length = edge.LengthSquared();
            // A circle's single corner is an edge of length zero: fraction 0 avoids the division
            // and leaves the distance to the centre.
            var fraction = length > 0 ? Math.Clamp(Vector2.Dot(point - start, edge) / length, 0, 1) : 0;
            nearest = Math.Min(nearest, Vector2.DistanceSquared(point, start + edge * fraction));
        }
        return MathF.Sqrt(nearest);
    }

    private bool IsInside(Vector2 point)
    {
        var isInside = false;
        for (int i = 0, before = corners.Length - 1; i < corners.Length; before = i++)
        {
            var one = corners[before];
            var other = corners[i];
            // Counts the edges to the right of the point: an odd number means inside, even with
            // hollows. A corner level with the point counts as below, so level edges are skipped
            // and the divisor is never zero.
            if (one.Y > point.Y != other.Y > point.Y && point.X < one.X + (other.X - one.X) * (point.Y - one.Y) / (other.Y - one.Y))
                isInside = !isInside;
        }
        return isInside;
    }

    private bool Crosses(Outline other)
    {
        for (int i = 0, before = corners.Length - 1; i < corners.Length; before = i++)
            for (int j = 0, beforeJ = other.corners.Length - 1; j < other.corners.Length; beforeJ = j++)
                if (DoCross(corners[before], corners[i], other.corners[beforeJ], other.corners[j])) return true;
        return false;
    }

    /// <summary>
    /// A product is zero or less if one segment's ends lie on different sides of the other's line,
    /// or on it. Segments on one line give 0 twice, so only the bounds separate (0, 0)-(1, 0) from
    /// (2, 0)-(3, 0).
    /// </summary>
    private static bool DoCross(Vector2 a, Vector2 b, Vector2 c, Vector2 d) =>
        Bounds.Empty.With(a).With(b).Overlaps(Bounds.Empty.With(c).With(d))
        && Cross(b - a, c - a) * Cross(b - a, d - a) <= 0
        && Cross(d - c, a - c) * Cross(d - c, b - c) <= 0;

    private bool HasUprightEdges()
    {
        for (int i = 0, before = corners.Length - 1; i < corners.Length; before = i++)
        {
            var edge = Vector2.Abs(corners[i] - corners[before]);
            if (Math.Min(edge.X, edge.Y) > Tolerance) return false;
        }
        return true;
    }

    private static float Cross(Vector2 one, Vector2 other) => one.X * other.Y - one.Y * other.X;
}

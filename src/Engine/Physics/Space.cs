using System.Numerics;
using Engine.Objects;

namespace Engine.Physics;

/// <summary>
/// Finds colliders by position, as they are at this moment, except those that are being destroyed. Results are written to the caller's
/// buffer as far as they fit, and their number is returned; the rest is cleared, so that it keeps no former scene in memory.
/// </summary>
public static class Space
{
    /// <summary>Extends each ray a little, so that one whose length was measured to an edge hits that edge.</summary>
    private const float ExtraReach = 0.001f;

    /// <summary>The difference up to which distances count as equal.</summary>
    private const float Tolerance = 1e-5f;

    /// <summary>The greatest length of a ray, far beyond any room.</summary>
    private const float MaxRayLength = 1e6f;

    private static readonly Outline probe = new();

    /// <summary>
    /// The layers that <see cref="FindAt"/> and <see cref="Ray(Vector2, Vector2, float, Span{Hit}, LayerMask?)"/> search by default.
    /// </summary>
    public static LayerMask DefaultMask { get; set; } = LayerMask.All;

    internal static Grids Grids { get; } = new();

    /// <summary>Finds all colliders at a point, nearest to the viewer first, without those in front of the given depth.</summary>
    public static int FindAt(Vector3 from, Span<Hit> hits, LayerMask? layers = null)
    {
        var at = from.Flat();
        var count = 0;
        foreach (var collider in Grids.Near(new Bounds(at, at), layers ?? DefaultMask))
        {
            var distance = collider.Object.Position.Z - from.Z;
            if (distance < 0 || collider.IsBeingDestroyed || !collider.Contains(at)) continue;
            Insert(hits, ref count, new Hit(collider, at, default, distance), ComesFirst);
        }
        hits[count..].Clear();
        return count;
    }

    /// <summary>
    /// Finds all colliders on a ray, nearest first, and those in front first at equal distances.
    /// One that contains the start is hit there, at distance 0; a length of zero or less examines only the start.
    /// </summary>
    public static int Ray(Vector2 from, Vector2 direction, float length, Span<Hit> hits, LayerMask? layers = null)
    {
        var unitDirection = direction == default ? default : Vector2.Normalize(direction);
        var reach = Math.Clamp(length, 0, MaxRayLength) + ExtraReach;
        var count = 0;
        foreach (var collider in Grids.Near(Bounds.Empty.With(from).With(from + unitDirection * reach), layers ?? DefaultMask))
        {
            if (collider.IsBeingDestroyed) continue;
            var outline = collider.Outline;
            if (!outline.IntersectsRay(from, unitDirection, reach, out var distance, out var normal)) continue;
            // Limited to the bounds, so that a point on the edge of a table has exactly the table's height.
            var point = distance == 0 ? from : Vector2.Clamp(from + unitDirection * distance, outline.Bounds.Min, outline.Bounds.Max);
            Insert(hits, ref count, new Hit(collider, point, normal, distance), ComesFirst);
        }
        hits[count..].Clear();
        return count;
    }

    /// <summary>Returns the first hit of a ray.</summary>
    public static Hit Ray(Vector2 from, Vector2 direction, float length, LayerMask? layers = null)
    {
        Hit hit = default;
        return Ray(from, direction, length, new Span<Hit>(ref hit), layers) > 0 ? hit : Hit.None(from);
    }

    /// <summary>Finds all other colliders that touch this one, front to back, including triggers.</summary>
    public static int Touching(Collider collider, Span<Collider> found, LayerMask? layers = null) =>
        Touching(collider.Outline, found, layers, collider);

    /// <summary>Finds all colliders that touch an axis-aligned rectangle, front to back, including triggers.</summary>
    public static int TouchingBox(Vector2 center, Vector2 size, Span<Collider> found, LayerMask? layers = null)
    {
        var low = center - size / 2;
        var high = center + size / 2;
        probe.Set([low, new Vector2(high.X, low.Y), high, new Vector2(low.X, high.Y)], Matrix3x2.Identity);
        return Touching(probe, found, layers, null);
    }

    /// <summary>Finds all colliders that touch a circle, front to back, including triggers.</summary>
    public static int TouchingCircle(Vector2 center, float radius, Span<Collider> found, LayerMask? layers = null)
    {
        probe.Set([center], Matrix3x2.Identity, radius);
        return Touching(probe, found, layers, null);
    }

    private static int Touching(Outline shape, Span<Collider> found, LayerMask? layers, Collider? ignored)
    {
        var count = 0;
        foreach (var collider in Grids.Near(shape.Bounds, layers ?? LayerMask.All))
            if (collider != ignored && !collider.IsBeingDestroyed && collider.Outline.Touches(shape))
                Insert(found, ref count, collider, IsInFront);
        found[count..].Clear();
        return count;
    }

    /// <summary>Inserts a result in its order. If the buffer is full, the last one is dropped.</summary>
    private static void Insert<T>(Span<T> found, ref int count, T result, Func<T, T, bool> comesFirst)
    {
        if (count == found.Length && (count == 0 || !comesFirst(result, found[^1]))) return;
        var at = 0;
        var end = count;
        while (at < end)
        {
            var middle = (at + end) / 2;
            if (comesFirst(result, found[middle])) end = middle;
            else at = middle + 1;
        }
        if (count < found.Length) count++;
        found[at..(count - 1)].CopyTo(found[(at + 1)..]);
        found[at] = result;
    }

    private static bool ComesFirst(Hit one, Hit other)
    {
        var difference = other.Distance - one.Distance;
        return MathF.Abs(difference) > Tolerance ? difference > 0 : IsInFront(one.Collider!, other.Collider!);
    }

    private static bool IsInFront(Collider one, Collider other)
    {
        var depth = one.Object.Position.Z;
        var otherDepth = other.Object.Position.Z;
        return depth == otherDepth ? one.Object.IsDrawnAfter(other.Object) : depth < otherDepth;
    }
}

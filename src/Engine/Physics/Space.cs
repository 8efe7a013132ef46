using System.Numerics;
using Engine.Objects;

namespace Engine.Physics;

/// <summary>
/// Answers what is where. Every collider counts as it is at this moment, moved or switched in this very frame; what is being destroyed doesn't.
/// Answers go into the caller's buffer, and the call returns how many there are; where the buffer is too short, the first ones stay.
/// What earlier answers left behind them goes: it would keep places in memory that were left long ago.
/// </summary>
public static class Space
{
    /// <summary>Rays reach a little further than asked, so that what was measured to an edge meets that edge.</summary>
    private const float ExtraReach = 0.001f;

    /// <summary>Distances closer than this count as equal.</summary>
    private const float Tolerance = 1e-5f;

    /// <summary>Far beyond any room; rays without end are only followed this far.</summary>
    private const float Horizon = 1e6f;

    private static readonly Outline probe = new();

    /// <summary>The layers that looks and rays meet when they are given none.</summary>
    public static LayerMask DefaultMask { get; set; } = LayerMask.All;

    internal static Grids Grids { get; } = new();

    /// <summary>Looks straight into the picture at a point, from a depth on: what is nearest to the viewer comes first.</summary>
    public static int Look(Vector3 from, Span<Hit> hits, LayerMask? layers = null)
    {
        var (at, count) = (from.Flat(), 0);
        foreach (var collider in Grids.Near(new Bounds(at, at), layers ?? DefaultMask))
        {
            var distance = collider.Object.Position.Z - from.Z;
            if (distance < 0 || collider.IsDying || !collider.Contains(at)) continue;
            Insert(hits, ref count, new Hit(collider, at, default, distance), ComesFirst);
        }
        hits[count..].Clear();
        return count;
    }

    /// <summary>
    /// Follows a ray; the nearest hit comes first, and front before back where they are equally near. A collider that the ray starts in is hit
    /// at its start, at distance 0. A length of zero or less asks for the start only.
    /// </summary>
    public static int Ray(Vector2 from, Vector2 direction, float length, Span<Hit> hits, LayerMask? layers = null)
    {
        var way = direction == default ? default : Vector2.Normalize(direction);
        var reach = Math.Clamp(length, 0, Horizon) + ExtraReach;
        var count = 0;
        foreach (var collider in Grids.Near(Bounds.Empty.With(from).With(from + way * reach), layers ?? DefaultMask))
        {
            if (collider.IsDying) continue;
            var outline = collider.Outline;
            if (!outline.Meets(from, way, reach, out var distance, out var normal)) continue;
            // Held within the bounds, a point on a table's edge is exactly as high as the table.
            var point = distance == 0 ? from : Vector2.Clamp(from + way * distance, outline.Bounds.Min, outline.Bounds.Max);
            Insert(hits, ref count, new Hit(collider, point, normal, distance), ComesFirst);
        }
        hits[count..].Clear();
        return count;
    }

    /// <summary>The first hit of a ray.</summary>
    public static Hit Ray(Vector2 from, Vector2 direction, float length, LayerMask? layers = null)
    {
        Hit hit = default;
        return Ray(from, direction, length, new Span<Hit>(ref hit), layers) > 0 ? hit : Hit.None(from);
    }

    /// <summary>All other colliders that touch this one, front to back, triggers included.</summary>
    public static int Touching(Collider collider, Span<Collider> found, LayerMask? layers = null) =>
        Touching(collider.Outline, found, layers, collider);

    /// <summary>All colliders that touch an upright box, front to back, triggers included.</summary>
    public static int TouchingBox(Vector2 center, Vector2 size, Span<Collider> found, LayerMask? layers = null)
    {
        var (low, high) = (center - size / 2, center + size / 2);
        probe.Become([low, new Vector2(high.X, low.Y), high, new Vector2(low.X, high.Y)], Matrix3x2.Identity);
        return Touching(probe, found, layers, null);
    }

    /// <summary>All colliders that touch a circle, front to back, triggers included.</summary>
    public static int TouchingCircle(Vector2 center, float radius, Span<Collider> found, LayerMask? layers = null)
    {
        probe.Become([center], Matrix3x2.Identity, radius);
        return Touching(probe, found, layers, null);
    }

    private static int Touching(Outline shape, Span<Collider> found, LayerMask? layers, Collider? ignored)
    {
        var count = 0;
        foreach (var collider in Grids.Near(shape.Bounds, layers ?? LayerMask.All))
            if (collider != ignored && !collider.IsDying && collider.Outline.Touches(shape))
                Insert(found, ref count, collider, IsInFront);
        found[count..].Clear();
        return count;
    }

    /// <summary>Puts an answer where it belongs among those found so far; the last one falls out of a full buffer.</summary>
    private static void Insert<T>(Span<T> found, ref int count, T answer, Func<T, T, bool> comesFirst)
    {
        if (count == found.Length && (count == 0 || !comesFirst(answer, found[^1]))) return;
        var (at, end) = (0, count);
        while (at < end)
        {
            var middle = (at + end) / 2;
            if (comesFirst(answer, found[middle])) end = middle;
            else at = middle + 1;
        }
        if (count < found.Length) count++;
        found[at..(count - 1)].CopyTo(found[(at + 1)..]);
        found[at] = answer;
    }

    private static bool ComesFirst(Hit one, Hit other)
    {
        var lead = other.Distance - one.Distance;
        return MathF.Abs(lead) > Tolerance ? lead > 0 : IsInFront(one.Collider!, other.Collider!);
    }

    private static bool IsInFront(Collider one, Collider other)
    {
        var (depth, otherDepth) = (one.Object.Position.Z, other.Object.Position.Z);
        return depth == otherDepth ? one.Object.IsDrawnAfter(other.Object) : depth < otherDepth;
    }
}

/*
 * Keeps a static set of snap points and picks the one to which a dropped item should snap. The set
 * is filled by a scan on creation, then kept up to date by the static events that points raise
 * when enabled or disabled. Snappable calls the search without needing an instance, so the set and
 * the divider values are shared by all callers.
 */
using System.Numerics;
using Engine;
using Engine.Objects;

namespace Game.WorldModel.Snapping;

/// <summary>Finds the nearest suitable snap point for an item, among all in the scene.</summary>
public sealed class SnapCoordinator : Component
{
    /// <summary>
    /// As a set, it holds a point once even if the scan finds it and its enabled event adds it too.
    /// </summary>
    private static HashSet<SnapPoint> snapPoints = [];
    private static bool useDivider;
    private static Vector2 snapDividerPosition;

    [Setup] private bool useSnapDivider;
    [Setup] private SceneObject? snapDivider;

    protected override void OnCreated()
    {
        snapPoints = [.. Scenes.All<SnapPoint>()];
        SnapPoint.OnEnabledEvent += AddSnapPoint;
        SnapPoint.OnDisabledEvent += RemoveSnapPoint;
        // Without a divider object, the search falls back to each point's own distance threshold.
        useDivider = useSnapDivider && snapDivider is not null;
        if (snapDivider is not null) snapDividerPosition = snapDivider.Position.Flat();
        else if (useSnapDivider) Log.Error($"{Name} - No SnapDivider Configured");
    }

    protected override void OnDestroyed()
    {
        SnapPoint.OnEnabledEvent -= AddSnapPoint;
        SnapPoint.OnDisabledEvent -= RemoveSnapPoint;
    }

    public static void AddSnapPoint(SnapPoint point) => snapPoints.Add(point);

    public static void RemoveSnapPoint(SnapPoint point) => snapPoints.Remove(point);

    public static SnapPoint? FindNearestSnapPointForSnappable(Snappable snappable)
    {
        var itemPosition = snappable.SnappingPosition.Flat();
        SnapPoint? best = null;
        var bestSquaredDistance = float.PositiveInfinity;
        foreach (var point in snapPoints)
        {
            if (!Fits(point, snappable)) continue;
            var pointPosition = point.Object.Position.Flat();
            var squaredDistance = Vector2.DistanceSquared(itemPosition, pointPosition);
            // Only strictly nearer points go on to the reach test, so of two at equal distance the
            // one met first stays.
            if (squaredDistance >= bestSquaredDistance) continue;
            if (IsInReach(itemPosition, pointPosition, squaredDistance, point) || point.IsInArea(snappable))
            {
                best = point;
                bestSquaredDistance = squaredDistance;
            }
        }
        return best;
    }

    /// <summary>
    /// A point without a channel fits nothing. An occupied point still fits if its item would make
    /// way for this one.
    /// </summary>
    private static bool Fits(SnapPoint point, Snappable snappable) =>
        point.IsActiveAndEnabled && point.HasRoomFor(snappable, canReplaceOthers: true)
            && point.Channel is { } channel && snappable.Channels.Contains(channel)
        // An item can't snap to itself or to anything that it carries.
        && !point.Object.IsBelow(snappable.Object);

    /// <summary>Whether a point is near enough. In scenes with a divider, all points on the item's side of it are.</summary>
    private static bool IsInReach(Vector2 itemPosition, Vector2 pointPosition, float squaredDistance, SnapPoint point)
    {
        // Squares are compared, which saves a root: a threshold of 2.5 accepts squared distances
        // up to 6.25.
        if (!useDivider) return squaredDistance <= point.SnapProximityThresholdSquared;
        var middle = snapDividerPosition.X;
        // An item or point exactly on the dividing line belongs to neither side, so this returns
        // false for it.
        return (itemPosition.X < middle && pointPosition.X < middle) || (itemPosition.X > middle && pointPosition.X > middle);
    }
}

using System.Numerics;
using Engine.Objects;
using Game.WorldModel.Snapping;

namespace Game.WorldModel.DiyObjects;

/// <summary>
/// Moves all items on a piece of furniture with it while the player moves, turns and scales the piece. The items keep their size.
/// Those that stand on the piece stay upright where their foot stands, and those on its snap points turn with it.
/// </summary>
internal sealed class ItemsOnFurniture
{
    private const float DepthStep = 0.001f;

    private readonly List<(SceneObject Point, Vector2 Size)> snapPoints = [];
    // The foot is relative to the item, whose origin may be far above it.
    private readonly List<(SceneObject Item, Vector2 Size, float Angle, Vector2 Foot)> standingItems = [];
    // Items that are snapped to the piece without being its children.
    private readonly List<(SceneObject Item, SceneObject Point, Vector3 Offset)> snappedItems = [];

    public ItemsOnFurniture(SceneObject piece) => Collect(piece);

    /// <summary>Moves, turns or scales a piece together with everything on it, and measures it again.</summary>
    public static void Change(SceneObject piece, Action change)
    {
        var items = new ItemsOnFurniture(piece);
        change();
        items.FollowFurniture();
        piece.Get<Base>()?.Measure();
    }

    public void FollowFurniture()
    {
        foreach (var (point, size) in snapPoints)
            if (!point.IsDestroyed) KeepSize(point, size);
        foreach (var (item, size, angle, foot) in standingItems)
        {
            if (item.IsDestroyed || (item.Scale == size && item.Angle == angle)) continue;
            var footPosition = Vector2.Transform(foot, item.RestToWorld);
            KeepSize(item, size);
            item.Angle = angle;
            item.RestPosition += footPosition - Vector2.Transform(foot, item.RestToWorld);
        }
        foreach (var (item, point, offset) in snappedItems)
            if (!item.IsDestroyed && !point.IsDestroyed) item.Position = point.Position + offset;
    }

    /// <summary>Keeps everything that is snapped to the piece in front of it, while the piece is in front of all else.</summary>
    public void KeepInFrontOf(SceneObject piece)
    {
        foreach (var (item, _, _) in snappedItems)
            if (!item.IsDestroyed && item.Position.Z >= piece.Position.Z)
                item.Position = item.Position with { Z = piece.Position.Z - DepthStep };
    }

    /// <summary>Restores the depth of everything that is snapped to the piece, once the piece has its own depth again.</summary>
    public void RestoreDepth()
    {
        foreach (var (item, point, offset) in snappedItems)
        {
            if (item.IsDestroyed || point.IsDestroyed) continue;
            item.Position = item.Position with { Z = point.Position.Z + offset.Z };
            if (item.FindBelow<Base>() is { IsAutoSortingZIndex: true } itemBase) itemBase.UpdateZIndex();
        }
    }

    private void Collect(SceneObject node)
    {
        foreach (var child in node.Children)
        {
            if (child.Get<SnapPoint>() is { } point) Collect(point);
            else if (child.Get<Draggable>() is { } item)
                standingItems.Add((child, child.Scale, child.Angle, Vector2.Transform(item.Foot, child.RestFromWorld)));
            else Collect(child);
        }
    }

    private void Collect(SnapPoint point)
    {
        snapPoints.Add((point.Object, point.Object.Scale));
        foreach (var held in point.CurrentSnappables)
            if (held.Alive()?.SnappableTransform is { } heldItem && !heldItem.IsBelow(point.Object))
                snappedItems.Add((heldItem, point.Object, heldItem.Position - point.Object.Position));
    }

    private static void KeepSize(SceneObject part, Vector2 size)
    {
        if (part.Scale != size) part.LocalScale *= new Vector3(size / part.Scale, 1);
    }
}

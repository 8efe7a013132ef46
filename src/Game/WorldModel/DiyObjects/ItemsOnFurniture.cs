using System.Numerics;
using Engine.Objects;
using Game.WorldModel.Snapping;

namespace Game.WorldModel.DiyObjects;

/// <summary>
/// Moves all items on a piece of furniture with it while the player moves, turns and scales the piece. The items keep their size.
/// Those that stand on the piece stay upright, and those on its snap points turn with it.
/// </summary>
internal sealed class ItemsOnFurniture
{
    private const float DepthStep = 0.001f;

    private readonly List<(SceneObject Part, Vector2 Size, float? Angle)> parts = [];
    // Items that are snapped to the piece without being its children.
    private readonly List<(SceneObject Item, SceneObject Point, Vector3 Offset)> snappedItems = [];

    public ItemsOnFurniture(SceneObject piece) => Collect(piece);

    public void FollowFurniture()
    {
        foreach (var (part, size, angle) in parts)
        {
            if (part.IsDestroyed) continue;
            if (part.Scale != size) part.LocalScale *= new Vector3(size / part.Scale, 1);
            if (angle is { } upright && part.Angle != upright) part.Angle = upright;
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
            else if (child.Get<Draggable>() is not null) parts.Add((child, child.Scale, child.Angle));
            else Collect(child);
        }
    }

    private void Collect(SnapPoint point)
    {
        parts.Add((point.Object, point.Object.Scale, null));
        foreach (var held in point.CurrentSnappables)
            if (held.Alive()?.SnappableTransform is { } heldItem && !heldItem.IsBelow(point.Object))
                snappedItems.Add((heldItem, point.Object, heldItem.Position - point.Object.Position));
    }
}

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

    private readonly List<(SceneObject Thing, Vector2 Size, float? Angle)> parts = [];
    // Snapped to the piece without being its children.
    private readonly List<(SceneObject Thing, SceneObject Point, Vector3 Offset)> snappedItems = [];

    public ItemsOnFurniture(SceneObject piece) => Collect(piece);

    public void FollowFurniture()
    {
        foreach (var (thing, size, angle) in parts)
        {
            if (thing.IsDestroyed) continue;
            if (thing.Scale != size) thing.LocalScale *= new Vector3(size / thing.Scale, 1);
            if (angle is { } upright && thing.Angle != upright) thing.Angle = upright;
        }
        foreach (var (thing, point, offset) in snappedItems)
            if (!thing.IsDestroyed && !point.IsDestroyed) thing.Position = point.Position + offset;
    }

    /// <summary>Keeps everything that is snapped to the piece in front of it, while the piece is in front of all else.</summary>
    public void KeepInFrontOf(SceneObject piece)
    {
        foreach (var (thing, _, _) in snappedItems)
            if (!thing.IsDestroyed && thing.Position.Z >= piece.Position.Z)
                thing.Position = thing.Position with { Z = piece.Position.Z - DepthStep };
    }

    /// <summary>Restores the depth of everything that is snapped to the piece, once the piece has its own depth again.</summary>
    public void RestoreDepth()
    {
        foreach (var (thing, point, offset) in snappedItems)
        {
            if (thing.IsDestroyed || point.IsDestroyed) continue;
            thing.Position = thing.Position with { Z = point.Position.Z + offset.Z };
            if (thing.FindBelow<Base>() is { IsAutoSortingZIndex: true } itemBase) itemBase.UpdateZIndex();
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

using Engine.Drawing;
using Engine.Objects;
using Game.WorldModel.Snapping;

namespace Game.Guided.Talking;

/// <summary>
/// Draws items in front of a dialogue's dark background, which has order 54 on the front layer, and puts them back afterwards.
/// </summary>
internal sealed class HighlightedItems
{
    private const int MinOrder = 55;

    // Each group with its previous layer and order; null if the group was added here.
    private readonly List<(SortingGroup Group, (string Layer, int Order)? Before)> groups = [];

    /// <summary>Brings an item to the front and returns it, or null if there is no item of this name in the place.</summary>
    public SceneObject? BringToFront(string name)
    {
        if (name.Length == 0 || Scenes.Named(name) is not { } item) return null;
        BringToFront(item, MinOrder);
        return item;
    }

    /// <summary>Restores the previous drawing order. Returns false if no item was in front.</summary>
    public bool Restore()
    {
        if (groups.Count == 0) return false;
        foreach (var (group, before) in groups.AsEnumerable().Reverse())
        {
            if (before is { } original) (group.Layer, group.Order) = original;
            else group.Alive()?.Destroy();
        }
        groups.Clear();
        return true;
    }

    /// <summary>Brings an item to the front, together with everything on its snap points.</summary>
    private void BringToFront(SceneObject item, int order)
    {
        var existingGroup = item.Get<SortingGroup>();
        var group = existingGroup ?? item.Add<SortingGroup>();
        groups.Add((group, existingGroup is null ? null : (existingGroup.Layer, existingGroup.Order)));
        group.Layer = SortingLayers.Front;
        group.Order = order;
        foreach (var point in item.AllBelow<SnapPoint>())
            foreach (var snappable in point.CurrentSnappables)
                if (snappable.Alive()?.SnappableTransform is { } snappedItem && !snappedItem.IsBelow(item))
                    BringToFront(snappedItem, order + 1);
    }
}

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

    // Each with its previous layer and order; null if the group was added here.
    private readonly List<(SortingGroup Group, (string Layer, int Order)? Before)> groups = [];

    /// <summary>Brings an item to the front and returns it, or null if there is no item of this name in the place.</summary>
    public SceneObject? BringToFront(string name)
    {
        if (name.Length == 0 || Scenes.Named(name) is not { } thing) return null;
        BringToFront(thing, MinOrder);
        return thing;
    }

    /// <summary>Restores the previous drawing order. Returns false if no item was in front.</summary>
    public bool Restore()
    {
        if (groups.Count == 0) return false;
        foreach (var (group, before) in groups.AsEnumerable().Reverse())
        {
            if (before is { } place) (group.Layer, group.Order) = place;
            else group.Alive()?.Destroy();
        }
        groups.Clear();
        return true;
    }

    /// <summary>Brings an item to the front, together with everything on its snap points.</summary>
    private void BringToFront(SceneObject thing, int order)
    {
        var own = thing.Get<SortingGroup>();
        var group = own ?? thing.Add<SortingGroup>();
        groups.Add((group, own is null ? null : (own.Layer, own.Order)));
        (group.Layer, group.Order) = (SortingLayers.Front, order);
        foreach (var point in thing.AllBelow<SnapPoint>())
            foreach (var guest in point.CurrentSnappables)
                if (guest.Alive()?.SnappableTransform is { } there && !there.IsBelow(thing)) BringToFront(there, order + 1);
    }
}

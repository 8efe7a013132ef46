using Engine.Drawing;
using Engine.Objects;
using Game.WorldModel.Snapping;

namespace Game.Guided.Talking;

/// <summary>Things of the place that stay bright while the guides speak of them. Their scene puts the shade at order 54 of the foremost layer.</summary>
internal sealed class BeforeTheShade
{
    private const int LeastOrder = 55;

    private readonly List<(SortingGroup Group, (string Layer, int Order)? Before)> groups = []; // with the place of those that had one

    /// <param name="name">It may have come with the room, and be gone by now.</param>
    public SceneObject? Bring(string name)
    {
        if (name.Length == 0 || Scenes.Named(name) is not { } thing) return null;
        Bring(thing, LeastOrder);
        return thing;
    }

    /// <summary>All is drawn as before. Says whether there was anything.</summary>
    public bool SendBack()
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

    /// <summary>With all that lies on it, and what stands at a place of its own there.</summary>
    private void Bring(SceneObject thing, int order)
    {
        var own = thing.Get<SortingGroup>();
        var group = own ?? thing.Add<SortingGroup>();
        groups.Add((group, own is null ? null : (own.Layer, own.Order)));
        (group.Layer, group.Order) = (SortingLayers.Front, order);
        foreach (var point in thing.AllBelow<SnapPoint>())
            foreach (var guest in point.CurrentSnappables)
                if (guest.Alive()?.SnappableTransform is { } there && !there.IsBelow(thing)) Bring(there, order + 1);
    }
}

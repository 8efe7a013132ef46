using System.Numerics;
using System.Runtime.InteropServices;
using Engine.Objects;

namespace Engine.Physics;

/// <summary>
/// All colliders by their place. Those of each layer have grids of their own, and so have triggers:
/// whoever looks for the floor doesn't walk through the crowd that stands on it.
/// </summary>
internal sealed class Grids
{
    private readonly Grid?[] solids = new Grid?[Layers.Count];
    private readonly Grid?[] triggers = new Grid?[Layers.Count];
    private readonly List<Collider> waiting = [];
    private readonly List<Collider> near = [];

    /// <summary>Takes a collider in, or notes that it changed; the next search sorts it in.</summary>
    public void Follow(Collider collider)
    {
        if (collider.Place.IsWaiting) return;
        collider.Place.IsWaiting = true;
        waiting.Add(collider);
    }

    /// <summary>All colliders on some layers whose bounds touch an area. The answer holds until the next search.</summary>
    public ReadOnlySpan<Collider> Near(Bounds area, LayerMask layers, bool onlyTriggers = false)
    {
        SortIn();
        near.Clear();
        for (var rest = (uint)layers.Bits; rest != 0; rest &= rest - 1)
        {
            var layer = BitOperations.TrailingZeroCount(rest);
            if (!onlyTriggers) solids[layer]?.Find(area, near);
            triggers[layer]?.Find(area, near);
        }
        return CollectionsMarshal.AsSpan(near);
    }

    private void SortIn()
    {
        // Asking for a place can lay out an interface, which moves others: the list may grow meanwhile.
        for (var i = 0; i < waiting.Count; i++)
        {
            waiting[i].Place.IsWaiting = false;
            if (waiting[i].IsRunning) GridOf(waiting[i]).Put(waiting[i]);
        }
        waiting.Clear();
    }

    private Grid GridOf(Collider collider) => (collider.IsTrigger ? triggers : solids)[collider.Object.Layer] ??= new Grid();
}

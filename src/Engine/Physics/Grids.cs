using System.Numerics;
using System.Runtime.InteropServices;
using Engine.Objects;

namespace Engine.Physics;

/// <summary>
/// Finds colliders by position and layer. Each layer has separate grids for triggers and for all others,
/// so that a search for the floor doesn't visit everything that stands on it.
/// </summary>
internal sealed class Grids
{
    private readonly Grid?[] solids = new Grid?[Layers.Count];
    private readonly Grid?[] triggers = new Grid?[Layers.Count];
    private readonly List<Collider> changed = [];
    private readonly List<Collider> near = [];

    /// <summary>Marks a collider that is new or has changed. The next search updates its grid.</summary>
    public void MarkChanged(Collider collider)
    {
        if (collider.GridEntry.IsWaiting) return;
        collider.GridEntry.IsWaiting = true;
        changed.Add(collider);
    }

    /// <summary>Returns all colliders on some layers whose bounds touch an area. The result is valid until the next search.</summary>
    public ReadOnlySpan<Collider> Near(Bounds area, LayerMask layers, bool onlyTriggers = false)
    {
        UpdateChanged();
        near.Clear();
        for (var remaining = (uint)layers.Bits; remaining != 0; remaining &= remaining - 1)
        {
            var layer = BitOperations.TrailingZeroCount(remaining);
            if (!onlyTriggers) solids[layer]?.Find(area, near);
            triggers[layer]?.Find(area, near);
        }
        return CollectionsMarshal.AsSpan(near);
    }

    private void UpdateChanged()
    {
        // Reading a position can update the interface's layout, which moves other colliders: the list may grow meanwhile.
        for (var i = 0; i < changed.Count; i++)
        {
            changed[i].GridEntry.IsWaiting = false;
            if (changed[i].IsRunning) GetGrid(changed[i]).Put(changed[i]);
        }
        changed.Clear();
    }

    private Grid GetGrid(Collider collider) => (collider.IsTrigger ? triggers : solids)[collider.Object.Layer] ??= new Grid();
}

namespace Engine.Drawing;

/// <summary>Everything that is sorted together: the members of one group, or all that is in no group.</summary>
internal sealed class DrawList
{
    private const int TreeIndexBits = 14, DepthBits = 28, OrderBits = 16;
    private const double MaxZ = 128;

    private Layered[] items = new Layered[8];
    private ulong[] keys = new ulong[8];
    private int count;

    public ReadOnlySpan<Layered> Items => items.AsSpan(0, count);

    /// <summary>Whether the items stay in the order of the tree.</summary>
    public bool IsInTreeOrder { get; set; }

    public void Clear()
    {
        Array.Clear(items, 0, count);
        count = 0;
    }

    /// <summary>Adds the next item of the tree.</summary>
    public void Add(Layered item)
    {
        if (count == items.Length)
        {
            Array.Resize(ref items, count * 2);
            Array.Resize(ref keys, count * 2);
        }
        item.TreeIndex = count;
        items[count++] = item;
    }

    /// <summary>Sorts the items. They are mostly sorted already, because only few objects move.</summary>
    public void Sort()
    {
        if (IsInTreeOrder) return;
        var isSorted = true;
        for (var i = 0; i < count; i++)
        {
            keys[i] = GetSortKey(items[i]);
            isSorted &= i == 0 || keys[i - 1] < keys[i];
        }
        if (!isSorted) Array.Sort(keys, items, 0, count);
    }

    /// <summary>Returns layer, order, depth and position in the tree as one number.</summary>
    private static ulong GetSortKey(Layered item)
    {
        var order = Math.Clamp(item.Order, short.MinValue, short.MaxValue) - short.MinValue;
        var depth = Math.Clamp((MaxZ - item.Object.Position.Z) / (2 * MaxZ), 0, 1) * ((1 << DepthBits) - 1);
        return ((((ulong)item.LayerIndex << OrderBits | (uint)order) << DepthBits | (uint)depth) << TreeIndexBits)
            | (uint)Math.Min(item.TreeIndex, (1 << TreeIndexBits) - 1);
    }
}

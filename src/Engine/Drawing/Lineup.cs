namespace Engine.Drawing;

/// <summary>What is drawn one after another: all that is in one group, or everything that is in none.</summary>
internal sealed class Lineup
{
    private const int PlaceBits = 14, DepthBits = 28, OrderBits = 16;
    private const double DeepestZ = 128;

    private Layered[] items = new Layered[8];
    private ulong[] keys = new ulong[8];
    private int count;

    public ReadOnlySpan<Layered> Items => items.AsSpan(0, count);

    /// <summary>Whether it stays as the tree gives it.</summary>
    public bool IsInTreeOrder { get; set; }

    public void Clear()
    {
        Array.Clear(items, 0, count);
        count = 0;
    }

    /// <summary>Takes in the next one of the tree.</summary>
    public void Add(Layered item)
    {
        if (count == items.Length)
        {
            Array.Resize(ref items, count * 2);
            Array.Resize(ref keys, count * 2);
        }
        item.TreePlace = count;
        items[count++] = item;
    }

    /// <summary>Brings all in order. Mostly they are already, since only few things move.</summary>
    public void Sort()
    {
        if (IsInTreeOrder) return;
        var isSorted = true;
        for (var i = 0; i < count; i++)
        {
            keys[i] = KeyOf(items[i]);
            isSorted &= i == 0 || keys[i - 1] < keys[i];
        }
        if (!isSorted) Array.Sort(keys, items, 0, count);
    }

    /// <summary>Layer, order, depth and place in the tree in one number.</summary>
    private static ulong KeyOf(Layered item)
    {
        var order = Math.Clamp(item.Order, short.MinValue, short.MaxValue) - short.MinValue;
        var depth = Math.Clamp((DeepestZ - item.Object.Position.Z) / (2 * DeepestZ), 0, 1) * ((1 << DepthBits) - 1);
        return ((((ulong)item.LayerIndex << OrderBits | (uint)order) << DepthBits | (uint)depth) << PlaceBits) | (uint)Math.Min(item.TreePlace, (1 << PlaceBits) - 1);
    }
}

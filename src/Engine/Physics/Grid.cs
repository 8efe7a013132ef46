using System.Numerics;
using System.Runtime.InteropServices;
using Engine.Objects;

namespace Engine.Physics;

/// <summary>
/// Finds colliders by position, in several levels of cells, each with cells twice as wide as the level before. A collider is stored in the
/// cell that contains its centre, on the finest level whose cells are at least as large as itself:
/// so most movements change nothing, and a search visits few cells.
/// </summary>
internal sealed class Grid
{
    private const int Sizes = 32;
    private const int Finest = -2; // cells of 2^-2 units
    private const float LastColumn = 1 << 30;

    private readonly Dictionary<long, Collider> firstInCell = [];
    private readonly int[] population = new int[Sizes];
    private uint sizes; // a bit for each level that has colliders

    /// <summary>Moves a collider to its present cell, also from another grid.</summary>
    public void Put(Collider collider)
    {
        var bounds = collider.Outline.Bounds;
        var size = Math.Clamp(MathF.ILogB(Math.Max(bounds.Size.X, bounds.Size.Y)) + 1 - Finest, 0, Sizes - 1);
        var width = WidthOf(size);
        var cell = CellAt(size, Column(bounds.Center.X, width), Column(bounds.Center.Y, width));
        ref var place = ref collider.GridEntry;
        if (place.Grid == this && place.Cell == cell) return;
        place.Grid?.Remove(collider);
        (place.Cell, place.Grid) = (cell, this);
        if (population[size]++ == 0) sizes |= 1u << size;
        ref var first = ref CollectionsMarshal.GetValueRefOrAddDefault(firstInCell, cell, out _);
        first?.GridEntry.Previous = collider;
        (place.Next, first) = (first, collider);
    }

    public void Remove(Collider collider)
    {
        ref var place = ref collider.GridEntry;
        if (place.Next is { } next) next.GridEntry.Previous = place.Previous;
        if (place.Previous is { } previous) previous.GridEntry.Next = place.Next;
        else if (place.Next is { } first) firstInCell[place.Cell] = first;
        else firstInCell.Remove(place.Cell);
        var size = SizeOf(place.Cell);
        if (--population[size] == 0) sizes &= ~(1u << size);
        (place.Previous, place.Next, place.Grid) = (null, null, null);
    }

    /// <summary>Adds all colliders whose bounds touch an area to the list.</summary>
    public void Find(Bounds area, List<Collider> near)
    {
        if (CountCells(area) > firstInCell.Count)
        {
            foreach (var first in firstInCell.Values) Collect(first, area, near);
        }
        else
        {
            for (var rest = sizes; rest != 0; rest &= rest - 1) CollectFrom(BitOperations.TrailingZeroCount(rest), area, near);
        }
    }

    private double CountCells(Bounds area)
    {
        var count = 0.0;
        for (var rest = sizes; rest != 0; rest &= rest - 1)
        {
            var (left, bottom, right, top) = Range(BitOperations.TrailingZeroCount(rest), area);
            count += ((double)right - left + 1) * ((double)top - bottom + 1);
        }
        return count;
    }

    private void CollectFrom(int size, Bounds area, List<Collider> near)
    {
        var (left, bottom, right, top) = Range(size, area);
        for (var y = bottom; y <= top; y++)
            for (var x = left; x <= right; x++)
                if (firstInCell.TryGetValue(CellAt(size, x, y), out var first)) Collect(first, area, near);
    }

    private static void Collect(Collider first, Bounds area, List<Collider> near)
    {
        for (var collider = first; collider is not null; collider = collider.GridEntry.Next)
            if (collider.Outline.Bounds.Overlaps(area)) near.Add(collider);
    }

    /// <summary>
    /// Returns the cells whose colliders may reach into an area. A collider exceeds its cell by at most half the cell's width.
    /// </summary>
    private static (int Left, int Bottom, int Right, int Top) Range(int size, Bounds area)
    {
        var width = WidthOf(size);
        var reach = width / 2;
        return (Column(area.Min.X - reach, width), Column(area.Min.Y - reach, width),
            Column(area.Max.X + reach, width), Column(area.Max.Y + reach, width));
    }

    private static float WidthOf(int size) => MathF.ScaleB(1, size + Finest);

    /// <summary>Returns the column or row of a position, limited so that loops over columns can't overflow.</summary>
    private static int Column(float place, float width) => (int)Math.Clamp(MathF.Floor(place / width), -LastColumn, LastColumn);

    /// <summary>Returns the key of a cell. Cells very far from each other can share a key, which only costs a little time.</summary>
    private static long CellAt(int size, int x, int y) => (long)size << 58 | (x & 0x1FFF_FFFFL) << 29 | (y & 0x1FFF_FFFFL);

    private static int SizeOf(long cell) => (int)((ulong)cell >> 58);
}

using System.Numerics;
using System.Runtime.InteropServices;
using Engine.Objects;

namespace Engine.Physics;

/// <summary>
/// Finds colliders of one kind by their place. There is a level for every size of things, each cell twice as wide as those of the level before,
/// and a collider lies in the one cell that holds its middle, in the finest level whose cells are as large as itself.
/// So most moves change nothing here, and a search looks at few cells, however large the world is.
/// </summary>
internal sealed class Grid
{
    private const int Sizes = 32;
    private const int Finest = -2; // cells of 2^-2 units
    private const float LastColumn = 1 << 30;

    private readonly Dictionary<long, Collider> firstInCell = [];
    private readonly int[] population = new int[Sizes];
    private uint sizes; // a bit for each that somebody has

    /// <summary>Puts a collider where it belongs now, whichever grid it was in.</summary>
    public void Put(Collider collider)
    {
        var bounds = collider.Outline.Bounds;
        var size = Math.Clamp(MathF.ILogB(Math.Max(bounds.Size.X, bounds.Size.Y)) + 1 - Finest, 0, Sizes - 1);
        var width = WidthOf(size);
        var cell = CellAt(size, Column(bounds.Center.X, width), Column(bounds.Center.Y, width));
        ref var place = ref collider.Place;
        if (place.Grid == this && place.Cell == cell) return;
        place.Grid?.Remove(collider);
        (place.Cell, place.Grid) = (cell, this);
        if (population[size]++ == 0) sizes |= 1u << size;
        ref var first = ref CollectionsMarshal.GetValueRefOrAddDefault(firstInCell, cell, out _);
        first?.Place.Previous = collider;
        (place.Next, first) = (first, collider);
    }

    public void Remove(Collider collider)
    {
        ref var place = ref collider.Place;
        if (place.Next is { } next) next.Place.Previous = place.Previous;
        if (place.Previous is { } previous) previous.Place.Next = place.Next;
        else if (place.Next is { } first) firstInCell[place.Cell] = first;
        else firstInCell.Remove(place.Cell);
        var size = SizeOf(place.Cell);
        if (--population[size] == 0) sizes &= ~(1u << size);
        (place.Previous, place.Next, place.Grid) = (null, null, null);
    }

    /// <summary>Adds all colliders whose bounds touch an area.</summary>
    public void Find(Bounds area, List<Collider> near)
    {
        if (CountCells(area) > firstInCell.Count)
        {
            foreach (var first in firstInCell.Values) Take(first, area, near);
        }
        else
        {
            for (var rest = sizes; rest != 0; rest &= rest - 1) TakeFrom(BitOperations.TrailingZeroCount(rest), area, near);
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

    private void TakeFrom(int size, Bounds area, List<Collider> near)
    {
        var (left, bottom, right, top) = Range(size, area);
        for (var y = bottom; y <= top; y++)
            for (var x = left; x <= right; x++)
                if (firstInCell.TryGetValue(CellAt(size, x, y), out var first)) Take(first, area, near);
    }

    private static void Take(Collider first, Bounds area, List<Collider> near)
    {
        for (var collider = first; collider is not null; collider = collider.Place.Next)
            if (collider.Outline.Bounds.Overlaps(area)) near.Add(collider);
    }

    /// <summary>The cells whose colliders may reach into an area: each sticks out of its cell by half a width at most.</summary>
    private static (int Left, int Bottom, int Right, int Top) Range(int size, Bounds area)
    {
        var width = WidthOf(size);
        var reach = width / 2;
        return (Column(area.Min.X - reach, width), Column(area.Min.Y - reach, width), Column(area.Max.X + reach, width), Column(area.Max.Y + reach, width));
    }

    private static float WidthOf(int size) => MathF.ScaleB(1, size + Finest);

    /// <summary>At the end of all numbers, a count from one column to the next would never end.</summary>
    private static int Column(float place, float width) => (int)Math.Clamp(MathF.Floor(place / width), -LastColumn, LastColumn);

    /// <summary>Far away, cells share numbers; that costs a little time and does no harm.</summary>
    private static long CellAt(int size, int x, int y) => (long)size << 58 | (x & 0x1FFF_FFFFL) << 29 | (y & 0x1FFF_FFFFL);

    private static int SizeOf(long cell) => (int)((ulong)cell >> 58);
}

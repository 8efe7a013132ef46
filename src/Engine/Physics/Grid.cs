using System.Runtime.InteropServices;
using Engine.Objects;

namespace Engine.Physics;

/// <summary>
/// Finds colliders by their place. There is a grid for every size of things, each cell twice as wide as those of the grid before,
/// and a collider lies in the one cell that holds its middle, in the finest grid whose cells are as large as itself.
/// So most moves change nothing here, and a search looks at few cells, however large the world is.
/// </summary>
internal sealed class Grid
{
    private const int Sizes = 32;
    private const int Finest = -2; // cells of 2^-2 units
    private const float LastColumn = 1 << 30;

    private readonly Dictionary<long, Collider> firstInCell = [];
    private readonly int[] population = new int[Sizes];
    private readonly List<Collider> waiting = [];
    private readonly List<Collider> near = [];

    /// <summary>Takes a collider in, or notes that it changed; the next search sorts it in.</summary>
    public void Follow(Collider collider)
    {
        if (collider.Place.IsWaiting) return;
        collider.Place.IsWaiting = true;
        waiting.Add(collider);
    }

    public void Remove(Collider collider)
    {
        ref var place = ref collider.Place;
        if (!place.IsInside) return;
        if (place.Next is { } next) next.Place.Previous = place.Previous;
        if (place.Previous is { } previous) previous.Place.Next = place.Next;
        else if (place.Next is { } first) firstInCell[place.Cell] = first;
        else firstInCell.Remove(place.Cell);
        population[SizeOf(place.Cell)]--;
        (place.Previous, place.Next, place.IsInside) = (null, null, false);
    }

    /// <summary>All colliders whose bounds touch an area. The answer holds until the next search.</summary>
    public ReadOnlySpan<Collider> Near(Bounds area)
    {
        SortIn();
        near.Clear();
        if (CountCells(area) > firstInCell.Count)
        {
            foreach (var first in firstInCell.Values) Take(first, area);
        }
        else
        {
            for (var size = 0; size < Sizes; size++)
                if (population[size] > 0) TakeFrom(size, area);
        }
        return CollectionsMarshal.AsSpan(near);
    }

    private void SortIn()
    {
        // Asking for a place can lay out an interface, which moves others: the list may grow meanwhile.
        for (var i = 0; i < waiting.Count; i++)
        {
            waiting[i].Place.IsWaiting = false;
            if (waiting[i].IsRunning) Put(waiting[i]);
        }
        waiting.Clear();
    }

    private void Put(Collider collider)
    {
        var bounds = collider.Outline.Bounds;
        var size = Math.Clamp(MathF.ILogB(Math.Max(bounds.Size.X, bounds.Size.Y)) + 1 - Finest, 0, Sizes - 1);
        var width = WidthOf(size);
        var cell = CellAt(size, Column(bounds.Center.X, width), Column(bounds.Center.Y, width));
        ref var place = ref collider.Place;
        if (place.IsInside && place.Cell == cell) return;
        Remove(collider);
        (place.Cell, place.IsInside) = (cell, true);
        population[size]++;
        ref var first = ref CollectionsMarshal.GetValueRefOrAddDefault(firstInCell, cell, out _);
        first?.Place.Previous = collider;
        (place.Next, first) = (first, collider);
    }

    private double CountCells(Bounds area)
    {
        var count = 0.0;
        for (var size = 0; size < Sizes; size++)
        {
            if (population[size] == 0) continue;
            var (left, bottom, right, top) = Range(size, area);
            count += ((double)right - left + 1) * ((double)top - bottom + 1);
        }
        return count;
    }

    private void TakeFrom(int size, Bounds area)
    {
        var (left, bottom, right, top) = Range(size, area);
        for (var y = bottom; y <= top; y++)
            for (var x = left; x <= right; x++)
                if (firstInCell.TryGetValue(CellAt(size, x, y), out var first)) Take(first, area);
    }

    private void Take(Collider first, Bounds area)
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

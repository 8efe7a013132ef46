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
    private const int LevelCount = 32;
    private const int FinestExponent = -2; // cells of 2^-2 units
    private const float LastColumn = 1 << 30;

    private readonly Dictionary<long, Collider> firstInCell = [];
    private readonly int[] colliderCounts = new int[LevelCount];
    private uint usedLevels; // a bit for each level that has colliders

    /// <summary>Moves a collider to its present cell, also from another grid.</summary>
    public void Put(Collider collider)
    {
        var bounds = collider.Outline.Bounds;
        var level = Math.Clamp(MathF.ILogB(Math.Max(bounds.Size.X, bounds.Size.Y)) + 1 - FinestExponent, 0, LevelCount - 1);
        var width = GetWidth(level);
        var cell = GetCell(level, GetColumn(bounds.Center.X, width), GetColumn(bounds.Center.Y, width));
        ref var entry = ref collider.GridEntry;
        if (entry.Grid == this && entry.Cell == cell) return;
        entry.Grid?.Remove(collider);
        entry.Cell = cell;
        entry.Grid = this;
        if (colliderCounts[level]++ == 0) usedLevels |= 1u << level;
        ref var first = ref CollectionsMarshal.GetValueRefOrAddDefault(firstInCell, cell, out _);
        first?.GridEntry.Previous = collider;
        entry.Next = first;
        first = collider;
    }

    public void Remove(Collider collider)
    {
        ref var entry = ref collider.GridEntry;
        if (entry.Next is { } next) next.GridEntry.Previous = entry.Previous;
        if (entry.Previous is { } previous) previous.GridEntry.Next = entry.Next;
        else if (entry.Next is { } first) firstInCell[entry.Cell] = first;
        else firstInCell.Remove(entry.Cell);
        var level = GetLevel(entry.Cell);
        if (--colliderCounts[level] == 0) usedLevels &= ~(1u << level);
        entry.Previous = null;
        entry.Next = null;
        entry.Grid = null;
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
            for (var remaining = usedLevels; remaining != 0; remaining &= remaining - 1)
                CollectFrom(BitOperations.TrailingZeroCount(remaining), area, near);
        }
    }

    private double CountCells(Bounds area)
    {
        var count = 0.0;
        for (var remaining = usedLevels; remaining != 0; remaining &= remaining - 1)
        {
            var (left, bottom, right, top) = GetCells(BitOperations.TrailingZeroCount(remaining), area);
            count += ((double)right - left + 1) * ((double)top - bottom + 1);
        }
        return count;
    }

    private void CollectFrom(int level, Bounds area, List<Collider> near)
    {
        var (left, bottom, right, top) = GetCells(level, area);
        for (var y = bottom; y <= top; y++)
            for (var x = left; x <= right; x++)
                if (firstInCell.TryGetValue(GetCell(level, x, y), out var first)) Collect(first, area, near);
    }

    private static void Collect(Collider first, Bounds area, List<Collider> near)
    {
        for (var collider = first; collider is not null; collider = collider.GridEntry.Next)
            if (collider.Outline.Bounds.Overlaps(area)) near.Add(collider);
    }

    /// <summary>
    /// Returns the cells whose colliders may reach into an area. A collider exceeds its cell by at most half the cell's width.
    /// </summary>
    private static (int Left, int Bottom, int Right, int Top) GetCells(int level, Bounds area)
    {
        var width = GetWidth(level);
        var reach = width / 2;
        return (GetColumn(area.Min.X - reach, width), GetColumn(area.Min.Y - reach, width),
            GetColumn(area.Max.X + reach, width), GetColumn(area.Max.Y + reach, width));
    }

    private static float GetWidth(int level) => MathF.ScaleB(1, level + FinestExponent);

    /// <summary>Returns the column or row of a position, limited so that loops over columns can't overflow.</summary>
    private static int GetColumn(float position, float width) => (int)Math.Clamp(MathF.Floor(position / width), -LastColumn, LastColumn);

    /// <summary>Returns the key of a cell. Cells very far from each other can share a key, which only costs a little time.</summary>
    private static long GetCell(int level, int x, int y) => (long)level << 58 | (x & 0x1FFF_FFFFL) << 29 | (y & 0x1FFF_FFFFL);

    private static int GetLevel(long cell) => (int)((ulong)cell >> 58);
}

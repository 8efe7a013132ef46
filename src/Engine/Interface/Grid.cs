using System.Numerics;
using Engine.Objects;

namespace Engine.Interface;

/// <summary>Arranges its children in equal cells, row by row from the upper left.</summary>
public sealed class Grid : Layout
{
    [Setup] private Vector2 cell = new(100);
    [Setup] private Vector2 spacing;
    [Setup] private int columns;
    [Setup] private bool spreads; // distributes the remaining width evenly beside and between the columns
    [Setup] private bool spreadsFew; // also spreads children that don't fill the first row; each one added later then moves the others

    /// <summary>The width and height of every child.</summary>
    public Vector2 Cell { get => cell; set => Change(ref cell, value); }

    /// <summary>The horizontal and vertical gaps between the cells.</summary>
    public Vector2 Spacing { get => spacing; set => Change(ref spacing, value); }

    /// <summary>The number of columns; 0 for as many as fit.</summary>
    public int Columns { get => columns; set => Change(ref columns, value); }

    /// <summary>The number of columns in a full row.</summary>
    public int ColumnsThatFit => CountColumns(Frame.Of(Object).Size.X - Padding.Size.X);

    private protected override Vector2 MeasureContent(Vector2 given)
    {
        var count = Object.Children.Count(IsArranged);
        var columnCount = Math.Min(count, CountColumns(given.X));
        var rowCount = columnCount == 0 ? 0 : (count + columnCount - 1) / columnCount;
        return new Vector2(GetTotalLength(columnCount, cell.X, spacing.X), GetTotalLength(rowCount, cell.Y, spacing.Y));
    }

    private protected override void ArrangeWithin(Vector2 size, Vector2 corner)
    {
        var columnCount = CountColumns(size.X);
        if (spreadsFew) columnCount = Math.Clamp(Object.Children.Count(IsArranged), 1, columnCount);
        var gap = spreads ? new Vector2((size.X - columnCount * cell.X) / (columnCount + 1), spacing.Y) : spacing;
        if (spreads) corner.X += gap.X;
        var index = 0;
        foreach (var child in Object.Children)
        {
            if (!IsArranged(child)) continue;
            var (row, column) = Math.DivRem(index++, columnCount);
            child.Frame!.PlaceInSlot(corner + (cell + gap) * new Vector2(column, -row), cell);
        }
    }

    private int CountColumns(float width)
    {
        if (columns > 0) return columns;
        const float tolerance = 0.01f; // tolerates rounding errors where the cells fit exactly
        return float.IsNaN(width) ? int.MaxValue : Math.Max(1, (int)((width + spacing.X + tolerance) / (cell.X + spacing.X)));
    }

    private static float GetTotalLength(int count, float cell, float spacing) => count == 0 ? 0 : count * cell + (count - 1) * spacing;
}

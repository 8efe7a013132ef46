using System.Numerics;
using Engine.Objects;

namespace Engine.Interface;

/// <summary>Equal cells, row by row from the upper left.</summary>
public sealed class Grid : Layout
{
    [Setup] private Vector2 cell = new(100);
    [Setup] private Vector2 spacing;
    [Setup] private int columns;

    /// <summary>Width and height of every child.</summary>
    public Vector2 Cell { get => cell; set => Change(ref cell, value); }

    /// <summary>Room between neighbours, across and down.</summary>
    public Vector2 Spacing { get => spacing; set => Change(ref spacing, value); }

    /// <summary>How many stand side by side; 0 for as many as fit.</summary>
    public int Columns { get => columns; set => Change(ref columns, value); }
}

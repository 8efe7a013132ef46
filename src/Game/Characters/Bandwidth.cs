namespace Game.Characters;

/// <summary>A range of sorting orders that is reserved for one character.</summary>
public sealed record Bandwidth(int size, int startIndex);

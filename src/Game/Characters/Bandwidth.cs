namespace Game.Characters;

/// <summary>A block of drawing orders that is kept for one person.</summary>
public sealed record Bandwidth(int size, int startIndex);

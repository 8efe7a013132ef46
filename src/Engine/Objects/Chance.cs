namespace Engine.Objects;

/// <summary>Decides everything that a game leaves to chance. A game without a window always has the same luck, so that whatever happened in it can happen again.</summary>
public static class Chance
{
    public static Random Dice { get; set; } = new();
}

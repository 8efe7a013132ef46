namespace Engine.Objects;

/// <summary>
/// The random numbers of the game. A game without a window starts from a fixed seed, so that everything that happens in it can be repeated.
/// </summary>
public static class GameRandom
{
    public static Random Shared { get; set; } = new();
}

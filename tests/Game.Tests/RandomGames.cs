namespace Game.Tests;

/// <summary>Selects the random games to play. A failure names its game, and GAME=17 plays only that one again.</summary>
internal static class RandomGames
{
    public static bool IsLong { get; } = Environment.GetEnvironmentVariable("LONG_CHECK") is not null;

    /// <summary>Whether a single game was selected. What all games together must achieve can't be expected of it.</summary>
    public static bool IsSingleGame => int.TryParse(Environment.GetEnvironmentVariable("GAME"), out _);

    /// <param name="few">The number of games in a quick check.</param>
    public static IEnumerable<int> Games(int few, int many) =>
        int.TryParse(Environment.GetEnvironmentVariable("GAME"), out var game) ? [game] : Enumerable.Range(1, IsLong ? many : few);

    /// <summary>
    /// Plays the games one after the other, each with its number as the random seed, and then reports all failures together.
    /// </summary>
    public static void Play(int few, int many, Action<int> play)
    {
        var failures = new List<Exception>();
        foreach (var game in Games(few, many))
        {
            try
            {
                play(game);
            }
            catch (Exception failure)
            {
                failures.Add(new InvalidOperationException($"In game {game}: {failure.Message}", failure));
            }
        }
        if (failures.Count > 0) throw new AggregateException(failures);
    }
}

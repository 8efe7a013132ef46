namespace Game.Tests;

/// <summary>Which random games are played. A failure names its game: GAME=17 plays that one again, and no other.</summary>
internal static class Luck
{
    public static bool IsLong { get; } = Environment.GetEnvironmentVariable("LONG_CHECK") is not null;

    /// <summary>One was named, and what is true of all together needn't be true of it.</summary>
    public static bool IsOneGame => int.TryParse(Environment.GetEnvironmentVariable("GAME"), out _);

    /// <param name="few">As many as a quick check has time for.</param>
    public static IEnumerable<int> Games(int few, int many) =>
        int.TryParse(Environment.GetEnvironmentVariable("GAME"), out var game) ? [game] : Enumerable.Range(1, IsLong ? many : few);

    /// <summary>Plays them one after the other, each with its number as the seed of all chance, and then tells of all that failed.</summary>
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

namespace Trellum.Algorithms;

/// <summary>Shuffles lists.</summary>
public static class CollectionsHelper
{
    private static readonly Random rng = new();

    public static void Shuffle<T>(IList<T> list)
    {
        for (var n = list.Count; n > 1;)
        {
            var k = rng.Next(n--);
            (list[k], list[n]) = (list[n], list[k]);
        }
    }
}

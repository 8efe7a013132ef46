using Engine.Objects;

namespace Trellum.Algorithms;

/// <summary>Shuffles lists.</summary>
public static class CollectionsHelper
{
    public static void Shuffle<T>(IList<T> list)
    {
        for (var n = list.Count; n > 1;)
        {
            var k = GameRandom.Shared.Next(n--);
            (list[k], list[n]) = (list[n], list[k]);
        }
    }
}

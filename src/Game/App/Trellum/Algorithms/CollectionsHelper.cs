/*
 * Reorders the list in place, walking down from the end and swapping each element with a randomly
 * picked one.
 */
using Engine.Objects;

namespace Trellum.Algorithms;

/// <summary>Shuffles lists.</summary>
public static class CollectionsHelper
{
    public static void Shuffle<T>(IList<T> list)
    {
        for (var last = list.Count - 1; last > 0; last--)
        {
            var other = GameRandom.Shared.Next(last + 1);
            (list[other], list[last]) = (list[last], list[other]);
        }
    }
}

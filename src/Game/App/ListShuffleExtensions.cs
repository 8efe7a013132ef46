using Trellum.Algorithms;

namespace Game.App;

/// <summary>Extension method for shuffling lists.</summary>
public static class ListShuffleExtensions
{
    public static void Shuffle<T>(this IList<T> list) => CollectionsHelper.Shuffle(list);
}

using Trellum.Algorithms;

namespace Game.App;

/// <summary>Lets a list shuffle itself.</summary>
public static class ListShuffleExtensions
{
    public static void Shuffle<T>(this IList<T> list) => CollectionsHelper.Shuffle(list);
}

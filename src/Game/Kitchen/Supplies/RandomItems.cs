using Engine.Content;
using Engine.Objects;

namespace Game.Kitchen.Supplies;

/// <summary>A table of random items with their weights.</summary>
public sealed class RandomItems : Asset, IContentChecked
{
    [Setup] public RandomItemsData[] dataArray = [];

    /// <summary>
    /// Finds a last row that would never be chosen, because the random number is always less than the sum of all weights.
    /// </summary>
    IEnumerable<string> IContentChecked.FindFaults(bool isInScene)
    {
        if (dataArray is [_, .., { Weight: 1 } last] && dataArray.Count(static row => row.Weight == 1) == 1)
            yield return $"{last.Items} is never chosen: the last row needs a higher weight, or has to be moved up";
    }
}

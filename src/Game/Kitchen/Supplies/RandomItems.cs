using Engine.Content;
using Engine.Objects;

namespace Game.Kitchen.Supplies;

/// <summary>A weighted table of things that may come.</summary>
public sealed class RandomItems : Asset, IContentChecked
{
    [Setup] public RandomItemsData[] dataArray = [];

    /// <summary>Of all lots the last is never drawn.</summary>
    IEnumerable<string> IContentChecked.FindFaults(bool isInScene)
    {
        if (dataArray is [_, .., { Weight: 1 } last] && dataArray.Count(static row => row.Weight == 1) == 1) yield return $"{last.Items} never comes: the last row needs more weight, or another place";
    }
}

using Engine.Objects;
using Game.App.Storing;

namespace Game.Kitchen.Supplies;

/// <summary>Items that are chosen at random, all with the same probability.</summary>
public sealed class RandomItemList : Asset
{
    [Setup] public RandomItemListData[]? itemsArray = [];

    /// <summary>Returns this many random items. The same one may be included several times.</summary>
    public List<RandomItemListData> GetRandomItems(int num) =>
        itemsArray is { Length: > 0 } items ? [.. Enumerable.Range(0, num).Select(_ => items[GameRandom.Shared.Next(items.Length)])] : [];

    public void Add(RandomItemListData row) => itemsArray = [.. itemsArray ?? [], row];

    public void UpdateRandomItemList(string json) => SerDes.DeserializeFileContentsOverwrite(json, this, SerDes.EncodingType.JSON);
}

using Engine.Objects;
using Game.App.Storing;

namespace Game.Kitchen.Supplies;

/// <summary>Things that may come, all equally often.</summary>
public sealed class RandomItemList : Asset
{
    [Setup] public RandomItemListData[]? itemsArray = [];

    /// <summary>So many by chance; the same one may come several times.</summary>
    public List<RandomItemListData> GetRandomItems(int num) =>
        itemsArray is { Length: > 0 } items ? [.. Enumerable.Range(0, num).Select(_ => items[Chance.Dice.Next(items.Length)])] : [];

    public void Add(RandomItemListData row) => itemsArray = [.. itemsArray ?? [], row];

    public void UpdateRandomItemList(string json) => SerDes.DeserializeFileContentsOverwrite(json, this, SerDes.EncodingType.JSON);
}

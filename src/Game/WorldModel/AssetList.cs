using Engine.Objects;
using Game.App;

namespace Game.WorldModel;

/// <summary>What people do with the things of a pack, one row a thing.</summary>
public sealed class AssetList : Asset
{
    [Setup] private AssetListData[] dataArray = [];
    [Setup] private AssetListData[] charactersArray = [];

    public IReadOnlyList<AssetListData> Objects => dataArray ?? [];

    public IReadOnlyList<AssetListData> Characters => charactersArray ?? [];

    public void Add(AssetListData row) => dataArray = [.. Objects, row];

    /// <summary>One row a name; a second is left out.</summary>
    public void AddCharacter(AssetListData row)
    {
        if (!Characters.Any(known => known.Name == row.Name)) charactersArray = [.. Characters, row];
    }

    /// <summary>Takes its rows from a text. Characters that the text doesn't name stay.</summary>
    public void UpdateAssetList(string json)
    {
        var before = Characters;
        SerDes.DeserializeFileContentsOverwrite(json, this, SerDes.EncodingType.JSON);
        foreach (var row in before) AddCharacter(row);
    }
}

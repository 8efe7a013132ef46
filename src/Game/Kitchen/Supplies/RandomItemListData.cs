namespace Game.Kitchen.Supplies;

/// <summary>A row of a <see cref="RandomItemList"/>.</summary>
public sealed class RandomItemListData
{
    public string name = "";

    /// <summary>Part of the file format, but not used: all items have the same probability.</summary>
    public string weight = "";

    public string Name => name;

    public string Weight => weight;
}

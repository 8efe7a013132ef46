namespace Game.Kitchen.Supplies;

/// <summary>A row of a plain list of things that may come.</summary>
public sealed class RandomItemListData
{
    public string name = "";

    /// <summary>Kept with the row; all come equally often.</summary>
    public string weight = "";

    public string Name => name;

    public string Weight => weight;
}

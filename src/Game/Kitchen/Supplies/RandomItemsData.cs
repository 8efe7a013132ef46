using Engine.Objects;

namespace Game.Kitchen.Supplies;

/// <summary>A row of a weighted table.</summary>
public sealed class RandomItemsData
{
    /// <summary>The name of one thing.</summary>
    [Setup] public string Items { get; private set; } = "";
    [Setup] public int Weight { get; private set; }
}

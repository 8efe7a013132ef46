using Engine.Objects;

namespace Game.Kitchen.Supplies;

/// <summary>A row of <see cref="RandomItems"/>.</summary>
public sealed class RandomItemsData
{
    /// <summary>The name of a single template.</summary>
    [Setup] public string Items { get; private set; } = "";
    [Setup] public int Weight { get; private set; }
}

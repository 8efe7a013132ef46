using Engine.Objects;

namespace Game.Kitchen.Supplies;

/// <summary>A weighted table of things that may come.</summary>
public sealed class RandomItems : Asset
{
    [Setup] public RandomItemsData[] dataArray = [];
}

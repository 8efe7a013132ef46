using Engine.Objects;

namespace Game.Behaviours;

/// <summary>A weighted table of things that may come.</summary>
public sealed class RandomItems : Asset
{
    [Setup] public RandomItemsData[] dataArray = [];
}

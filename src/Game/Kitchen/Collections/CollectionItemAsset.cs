using Engine.Objects;

namespace Game.Kitchen.Collections;

/// <summary>A single thing of a collection, for those who give it to the player themselves.</summary>
public sealed class CollectionItemAsset : Asset
{
    [Setup] public CollectionItemData data { get; private set; } = null!;
}

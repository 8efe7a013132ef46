using Engine.Objects;

namespace Game.Kitchen.Collections;

/// <summary>A single thing of a collection, for those who give it to the player themselves.</summary>
public sealed class CollectionItemAsset : Asset
{
    [Setup] public CollectionItemData data { get; private set; } = null!;

    /// <summary>Gives it to the player, with a banner.</summary>
    public void Unlock() => CollectionsListOverlay.Unlock(data, position: null, quietUnlock: false);

    /// <summary>Gives it to the player without a word.</summary>
    public void QuietUnlock() => CollectionsListOverlay.Unlock(data, position: null, quietUnlock: true);
}

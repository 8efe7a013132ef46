using Engine.Objects;

namespace Game.Kitchen.Collections;

/// <summary>A single collection item that other content can unlock.</summary>
public sealed class CollectionItemAsset : Asset
{
    [Setup] public CollectionItemData data { get; private set; } = null!;

    /// <summary>Unlocks the item and shows a banner.</summary>
    public void Unlock() => CollectionsListOverlay.Unlock(data, position: null, isQuiet: false);

    /// <summary>Unlocks the item without a banner.</summary>
    public void QuietUnlock() => CollectionsListOverlay.Unlock(data, position: null, isQuiet: true);
}

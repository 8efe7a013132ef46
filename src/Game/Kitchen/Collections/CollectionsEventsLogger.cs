using System.Numerics;
using Engine.Objects;
using Game.App.Services;

namespace Game.Kitchen.Collections;

/// <summary>Tells the makers what was found, and which collections are complete.</summary>
public sealed class CollectionsEventsLogger : Component
{
    private CollectionsListOverlay? collectionsListOverlay;

    protected override void OnCreated()
    {
        collectionsListOverlay = Get<CollectionsListOverlay>();
        collectionsListOverlay?.onItemUnlockedEvent += OnItemUnlocked;
        CollectionList.OnCollectionCompleted += OnCollectionCompleted;
    }

    protected override void OnDestroyed()
    {
        collectionsListOverlay?.onItemUnlockedEvent -= OnItemUnlocked;
        CollectionList.OnCollectionCompleted -= OnCollectionCompleted;
    }

    private static void OnItemUnlocked(string itemName, int numStars, Vector2? position) =>
        AnalyticsLogger.LogEvent("collection_item_unlocked", new AnalyticsLogger.Parameter("collection_item_name", itemName));

    private static void OnCollectionCompleted(string collectionName) =>
        AnalyticsLogger.LogEvent("collection_completed", new AnalyticsLogger.Parameter("collection_name", collectionName));
}

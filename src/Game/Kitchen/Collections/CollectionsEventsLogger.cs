/*
 * Reports newly unlocked items and completed collections to AnalyticsLogger, from OnCreated until
 * OnDestroyed. Items that are unlocked quietly aren't reported, because CollectionsListOverlay
 * raises no onItemUnlockedEvent for them.
 */
using System.Numerics;
using Analytics;
using Engine.Objects;
using Game.App.Services;

namespace Game.Kitchen.Collections;

/// <summary>Sends analytics events about unlocked items and complete collections.</summary>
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
        // OnCollectionCompleted is static and outlives this component, so the handler would go on
        // logging if it weren't removed here.
        CollectionList.OnCollectionCompleted -= OnCollectionCompleted;
    }

    /// <summary>
    /// Only the name is sent; the stars and the position are dropped.
    /// </summary>
    private static void OnItemUnlocked(string itemName, int numStars, Vector2? position) =>
        AnalyticsLogger.LogEvent(
            AnalyticsKeys.COLLECTION_ITEM_UNLOCKED_EVENT,
            new AnalyticsLogger.Parameter(AnalyticsKeys.COLLECTION_ITEM_NAME_PARAM, itemName));

    private static void OnCollectionCompleted(string collectionName) =>
        AnalyticsLogger.LogEvent(
            AnalyticsKeys.COLLECTION_COMPLETED_EVENT, new AnalyticsLogger.Parameter(AnalyticsKeys.COLLECTION_NAME_PARAM, collectionName));
}

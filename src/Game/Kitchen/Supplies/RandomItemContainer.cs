using Engine.Objects;
using Game.App.Services;
using Game.App.Storing;
using Game.Behaviours.Supplies;

namespace Game.Kitchen.Supplies;

/// <summary>A grocery box that gets a few more items with each countdown, until it is full.</summary>
public sealed class RandomItemContainer : RefilledContainer
{
    private static readonly RefillNotification refillNotification = new(
        StorageKeys.KITCHEN_GROCERY_COUNTER_ID, StorageKeys.KITCHEN_GROCERY_COUNTER_NOTIFICATION_SET_TIME);

    [Setup] private int itemsToBeSpawned = 3;
    [Setup] private Counter counter = null!;
    [Setup] private InteractionList onContainerOpened = new();

    private RandomItemPicker? randomItemPicker;
    private bool isContainerFull; // whether the player hasn't seen the new items yet

    protected override void OnStarted()
    {
        base.OnStarted();
        randomItemPicker = Get<RandomItemPicker>();
        if (randomItemPicker is null) return;
        randomItemPicker.onStartEvent += StartFirstTimer;
        randomItemPicker.onTriggeredEvent += SpawnRandomItems;
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        if (randomItemPicker is null) return;
        randomItemPicker.onStartEvent -= StartFirstTimer;
        randomItemPicker.onTriggeredEvent -= SpawnRandomItems;
    }

    [Operation]
    public void StartTimer()
    {
        counter.SetActive(!IsFull);
        if (IsFull) return;
        isContainerFull = false;
        if (notification is null) return;
        if (counter.TotalTimeSpan <= TimeSpan.Zero) refillNotification.CancelAndReset();
        var start = refillNotification.Moment ??= ExternalServices.Clock.GetLocalNow();
        refillNotification.Schedule(notification, start + counter.TotalTimeSpan);
    }

    /// <summary>Adds a few items. Called when the countdown has ended.</summary>
    [Operation]
    public void SpawnRandomItems()
    {
        refillNotification.CancelAndReset();
        if (randomItemPicker is null) return;
        isContainerFull = true;
        AddItems(Enumerable.Range(0, itemsToBeSpawned).Select(_ => randomItemPicker.PickRandomItem().name));
        if (IsFull) counter.SetActive(false);
        onSpawnItemsEvent.InvokeAll();
    }

    /// <summary>Reacts to the first time that the box is opened after new items were added.</summary>
    [Operation]
    public void OnContainerOpened()
    {
        if (!isContainerFull) return;
        isContainerFull = false;
        onContainerOpened.InvokeAll();
    }

    protected override void OnGeneratedItemRemoved(bool wasFull) => StartTimer();

    protected override void OnOtherItemRemoved()
    {
        if (generatedItems.Count > 0) return;
        numItemsGenerated = CountContents();
        if (!IsFull) StartTimer();
    }

    /// <summary>Starts the first countdown. Items from the last visit are counted, because the box would get too full otherwise.</summary>
    private void StartFirstTimer()
    {
        numItemsGenerated = Math.Max(numItemsGenerated, CountContents());
        StartTimer();
    }
}

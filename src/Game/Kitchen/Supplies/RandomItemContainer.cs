using Engine.Objects;
using Game.App.Services;
using Game.App.Storing;
using Game.Behaviours.Supplies;

namespace Game.Kitchen.Supplies;

/// <summary>A grocery box: a few more things come with each countdown, until it is full.</summary>
public sealed class RandomItemContainer : RefilledContainer
{
    private static readonly RefillNotice notice = new(StorageKeys.KITCHEN_GROCERY_COUNTER_ID, StorageKeys.KITCHEN_GROCERY_COUNTER_NOTIFICATION_SET_TIME);

    [Setup] private int itemsToBeSpawned = 3;
    [Setup] private Counter counter = null!;
    [Setup] private InteractionList onContainerOpened = new();

    private RandomItemPicker? randomItemPicker;
    private bool isContainerFull; // new things wait to be discovered

    protected override void OnStarted()
    {
        base.OnStarted();
        randomItemPicker = Get<RandomItemPicker>();
        if (randomItemPicker is null) return;
        randomItemPicker.onStartEvent += Begin;
        randomItemPicker.onTriggeredEvent += SpawnRandomItems;
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        if (randomItemPicker is null) return;
        randomItemPicker.onStartEvent -= Begin;
        randomItemPicker.onTriggeredEvent -= SpawnRandomItems;
    }

    [Operation]
    public void StartTimer()
    {
        counter.SetActive(!IsFull);
        if (IsFull) return;
        isContainerFull = false;
        if (notification is null) return;
        if (counter.TotalTimeSpan <= TimeSpan.Zero) notice.CancelAndReset();
        var start = notice.Moment ??= OutsideServices.Calendar.GetLocalNow();
        notice.Schedule(notification, start + counter.TotalTimeSpan);
    }

    /// <summary>The countdown has run out: brings a few more.</summary>
    [Operation]
    public void SpawnRandomItems()
    {
        notice.CancelAndReset();
        if (randomItemPicker is null) return;
        isContainerFull = true;
        Make(Enumerable.Range(0, itemsToBeSpawned).Select(_ => randomItemPicker.PickRandomItem().name));
        if (IsFull) counter.SetActive(false);
        onSpawnItemsEvent.InvokeAll();
    }

    /// <summary>The first look at what is new.</summary>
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

    /// <summary>What lay in it when the place was left counts as well, or it would overflow with every visit.</summary>
    private void Begin()
    {
        numItemsGenerated = Math.Max(numItemsGenerated, CountContents());
        StartTimer();
    }
}

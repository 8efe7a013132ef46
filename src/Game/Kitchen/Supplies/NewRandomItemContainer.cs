/*
 * Refills itself by a countdown to a moment that RefillNotification keeps, so the wait goes on
 * while the game is closed. Taking an item out can lead to RestartTimer, which drops the old
 * moment, and then to SetTimer, which chooses a new one and starts the counter. SpawnRandomItems
 * adds the missing items at the end. SetTimer also runs at the start and after Deserialize, where
 * it continues from the saved moment.
 */
using System.Globalization;
using Engine;
using Engine.Animation;
using Engine.Objects;
using Game.App.Navigation;
using Game.App.Services;
using Game.Behaviours.Supplies;
using Game.WorldModel;
using Game.WorldModel.Formats;

namespace Game.Kitchen.Supplies;

/// <summary>A fridge that is refilled some time after something was taken out, also while the game is closed.</summary>
public sealed class NewRandomItemContainer : RefilledContainer
{
    private const string STOP_COUNTER = "Stop";
    private const double SecondsWhenOverdue = 2;

    [Setup] private DynamicCounter counter = null!;
    [Setup] private Animator? counterAnimator;
    [Setup] private float timeToWait; // minutes
    [Setup] private RandomItemList? randomItemsList;
    [Setup] private string notificationIDKey = "";
    [Setup] private string notificationFireTimeKey = "";

    private RefillNotification refillNotification = null!;
    private bool playAnimation;
    /// <summary>
    /// While this is set, SetTimer does nothing, because a container that is only partly restored
    /// would look as if it needed a refill.
    /// </summary>
    private bool isRestoring;

    protected override void OnCreated()
    {
        base.OnCreated();
        refillNotification = new RefillNotification(notificationIDKey, notificationFireTimeKey);
    }

    protected override void OnStarted()
    {
        base.OnStarted();
        if (notificationIDKey == "") Log.Error("Set 'Notification ID' KeyString to the Notification ID");
        if (notificationFireTimeKey == "") Log.Error("Set 'Notification Set Time' KeyString to the Notification ID");
        if (randomItemsList is null) Log.Error("RandomItemsList object is null please set a relavent RandomItemsList Data Asset to it.");
        SetTimer();
    }

    /// <summary>Starts a countdown, or continues the one from before the game was closed.</summary>
    [Operation]
    public void SetTimer()
    {
        if (IsFull || isRestoring) return;
        var now = ExternalServices.Clock.GetLocalNow();
        var wait = TimeSpan.FromMinutes(timeToWait);
        // Without this limit, a clock that was set back could keep the fridge empty for a year.
        if (refillNotification.Moment is not { } end || end - now > wait)
        {
            // With a timeToWait of 30, a saved end of 12:30 is kept at 12:10, but at 11:00 it is
            // 90 minutes away and is replaced by 11:30.
            end = now + wait;
            refillNotification.Moment = end;
        }
        if (end > now) ScheduleNotification(end);
        else
        {
            refillNotification.Cancel(); // keeps the saved moment, because this method is called again when a save file has been read
            // An overdue refill still goes through the counter, with an end two seconds ahead. The
            // saved moment stays in the past, so another call comes here again instead of starting
            // a full wait.
            end = now.AddSeconds(SecondsWhenOverdue);
        }
        counter.SetEndTime(end.UtcDateTime);
        counter.SetActive(true);
    }

    /// <summary>Refills the fridge. Called when the countdown has ended.</summary>
    [Operation]
    public void SpawnRandomItems()
    {
        refillNotification.Cancel();
        if (IsFull)
        {
            counter.SetActive(false);
            return;
        }
        // Asks only for what is missing: with maxItems 6 and numItemsGenerated 4, two items.
        if (randomItemsList is not null)
            AddItems(randomItemsList.GetRandomItems(maxItems - numItemsGenerated).Select(static item => item.Name));
        // Checked again, because without a list nothing was added. The counter is then left on,
        // and no animation is due.
        if (IsFull)
        {
            counter.SetActive(false);
            playAnimation = true;
        }
        foreach (var door in doors)
            if (door.Alive() is { IsClosed: true }) onSpawnItemsEvent.InvokeAll();
    }

    /// <summary>Plays the animation once after each refill.</summary>
    [Operation]
    public void PlayYayAnimation()
    {
        if (playAnimation) counterAnimator?.SetTrigger(STOP_COUNTER);
        playAnimation = false;
    }

    public RandomItemContainerData Serialize(Func<Base, BaseData> getBaseData, bool isSerializedScene)
    {
        if (!isSerializedScene) return new RandomItemContainerData();
        return new RandomItemContainerData
        {
            objects = Serialize(getBaseData).objects,
            numItemsGenerated = numItemsGenerated,
            savedTime = ExternalServices.Now.ToString(CultureInfo.CurrentCulture),
            secondsElapsed = (int)counter.ElapsedTime.TotalSeconds,
        };
    }

    public IEnumerator<Wait> Deserialize(RandomItemContainerData? data, Action<BaseData, Action<SceneObject?>> getObject)
    {
        isRestoring = true;
        yield return StartRoutine(Deserialize((ContainerData?)data, getObject));
        // Has to be cleared before SetTimer is called below, which would otherwise return at once
        // and leave the container without a countdown.
        isRestoring = false;
        // Items that couldn't be restored are refilled.
        if (data is not null) numItemsGenerated = Math.Min(data.numItemsGenerated, CountContents());
        SetTimer();
    }

    public override void Serialize(DoorData data, Func<Base, BaseData> getBaseData, bool isSerializedScene)
    {
        if (PlaceName.Current.IsSaved) data.randomItemContainerData = Serialize(getBaseData, isSerializedScene);
    }

    /// <summary>
    /// A door whose data has no random container part is restored from its plain container data
    /// instead.
    /// </summary>
    public override IEnumerator<Wait> Deserialize(DoorData data, Action<BaseData, Action<SceneObject?>> getObject) =>
        Deserialize(data.randomItemContainerData ?? RandomItemContainerData.From(data.containerData), getObject);

    protected override void OnGeneratedItemRemoved(bool wasFull)
    {
        // Further removals don't prolong a running wait: with 30 minutes, items taken at 12:00 and
        // 12:05 are both replaced at 12:30.
        if (wasFull || !counter.isActive) RestartTimer();
    }

    protected override void OnOtherItemRemoved()
    {
        numItemsGenerated = CountContents();
        if (!IsFull && !counter.isActive) RestartTimer();
    }

    private void RestartTimer()
    {
        PlayYayAnimation();
        // Must come before SetTimer, which would otherwise continue the old moment, and refill
        // after two seconds if that has passed.
        refillNotification.CancelAndReset();
        SetTimer();
    }

    /// <summary>Schedules a notification that leads straight to this fridge.</summary>
    private void ScheduleNotification(DateTimeOffset end)
    {
        // Without a notification or a scene only the message is left out; SetTimer still starts
        // the counter.
        if (notification is null || Object.Scene is not { } scene) return;
        notification.IntentData = ProcessDeepLinkManager.CreateDeepLink(scene.Name, Object.Position.Flat());
        refillNotification.Schedule(notification, end);
    }
}

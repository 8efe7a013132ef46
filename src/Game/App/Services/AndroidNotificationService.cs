/*
 * One instance stays alive across scenes, registers the channel at its start and then asks the
 * notification service at a fixed interval to show what is due. The static methods schedule and
 * cancel notifications directly through that service and don't use the instance. A delayed
 * notification is turned into a timed one, so both take the same path to the service.
 */
using Engine;
using Engine.Content;
using Engine.Objects;

namespace Game.App.Services;

/// <summary>Sends notifications, and removes those already shown when the game starts. Persists across scenes.</summary>
[NotForPacks]
public sealed class AndroidNotificationService : Component
{
    private const string channelName = "Vessa's World";
    private const string notificationName = "Vessa's World Notification";
    private const string notificationDescription = "Game Notifications";
    private const float CheckInterval = 1;

    private static readonly NotificationChannel Channel = new(channelName, notificationName, notificationDescription);

    private static AndroidNotificationService? instance;

    public static AndroidNotificationService? Instance => instance.Alive();

    protected override void OnCreated() => this.TryKeepAcrossScenes(ref instance);

    protected override void OnStarted()
    {
        // A duplicate in a later scene must not clear the shown notifications again or start a
        // second loop.
        if (instance != this) return;
        ExternalServices.Notifications.Register(Channel);
        // Comes before the loop. With the desktop implementation, this also removes notifications
        // that became due while the game was closed, so the loop's first pass doesn't show them.
        ExternalServices.Notifications.RemoveAllShown();
        StartRoutine(ShowDue());
    }

    public static void CreateNewTimedNotification(Notification notification, DateTime deliveryTime, int id)
    {
        Log.Info($"AndroidNotificationService: notification {id} is scheduled for {deliveryTime:s}");
        var message = new TimedNotification(
            notification.Title, notification.Message, NullIfBlank(notification.SmallIcon), NullIfBlank(notification.LargeIcon),
            notification.IntentData, deliveryTime);
        ExternalServices.Notifications.Send(id, message, Channel);
    }

    /// <summary>
    /// The delay counts from the local time and may be a fraction: 0.5 is 30 seconds.
    /// </summary>
    public static void CreateNewDelayedNotification(Notification notification, float delayInMinutes, int id) =>
        CreateNewTimedNotification(notification, ExternalServices.Now.AddMinutes(delayInMinutes), id);

    /// <summary>
    /// Schedules a notification, unless one with this id is scheduled or shown already or the system doesn't support notifications.
    /// </summary>
    public static void CheckAndReplaceIfRequired(Notification notification, DateTime deliveryTime, int id)
    {
        Log.Info($"AndroidNotificationService: notification {id} is requested for {deliveryTime:s}");
        // Despite the method's name, an existing notification keeps its time and text. To change
        // it, cancel the id first.
        if (ExternalServices.Notifications.FindStatus(id) == NotificationStatus.Unknown)
            CreateNewTimedNotification(notification, deliveryTime, id);
    }

    /// <summary>
    /// Both calls are needed because a notification is either still scheduled or already shown, and
    /// the desktop implementation's calls each remove only one of these states.
    /// </summary>
    public static void CancelNotification(int id)
    {
        ExternalServices.Notifications.CancelScheduled(id);
        ExternalServices.Notifications.RemoveShown(id);
    }

    public static void CancelAllNotifications()
    {
        ExternalServices.Notifications.CancelAllScheduled();
        ExternalServices.Notifications.RemoveAllShown();
    }

    /// <summary>
    /// Turns an empty or blank icon name into null before it is passed on.
    /// </summary>
    private static string? NullIfBlank(string text) => string.IsNullOrWhiteSpace(text) ? null : text;

    private static IEnumerator<Wait> ShowDue()
    {
        while (true)
        {
            ExternalServices.Notifications.ShowDue();
            yield return Wait.RealSeconds(CheckInterval);
        }
    }
}

/*
 * Passes each call with its arguments unchanged to AndroidNotificationService, so callers needn't
 * name a platform; it keeps no state and checks nothing itself.
 */
namespace Game.App.Services;

/// <summary>Schedules notifications on the current platform.</summary>
public static class NotificationService
{
    /// <summary>
    /// The delivery time is a point in time; use CreateNewDelayedNotification for a wait counted
    /// from the call.
    /// </summary>
    public static void CreateNewTimedNotification(Notification notification, DateTime deliveryTime, int id) =>
        AndroidNotificationService.CreateNewTimedNotification(notification, deliveryTime, id);

    /// <summary>
    /// The delay is in minutes and may be fractional: 1.5 means 90 seconds.
    /// </summary>
    public static void CreateNewDelayedNotification(Notification notification, float delayInMinutes, int id) =>
        AndroidNotificationService.CreateNewDelayedNotification(notification, delayInMinutes, id);

    /// <summary>Schedules a notification, unless one with this id is scheduled or shown already.</summary>
    public static void CheckAndReplaceIfRequired(Notification notification, DateTime deliveryTime, int id) =>
        AndroidNotificationService.CheckAndReplaceIfRequired(notification, deliveryTime, id);

    public static void CancelNotification(int id) => AndroidNotificationService.CancelNotification(id);

    public static void CancelAllNotifications() => AndroidNotificationService.CancelAllNotifications();
}

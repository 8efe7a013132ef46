namespace Game.App.Services;

/// <summary>Calls the player back later, on whatever system the game runs.</summary>
public static class NotificationService
{
    public static void CreateNewTimedNotification(Notification notification, DateTime deliveryTime, int id) =>
        AndroidNotificationService.CreateNewTimedNotification(notification, deliveryTime, id);

    public static void CreateNewDelayedNotification(Notification notification, float delayInMinutes, int id) =>
        AndroidNotificationService.CreateNewDelayedNotification(notification, delayInMinutes, id);

    /// <summary>Leaves alone one that is on its way or has come.</summary>
    public static void CheckAndReplaceIfRequired(Notification notification, DateTime deliveryTime, int id) =>
        AndroidNotificationService.CheckAndReplaceIfRequired(notification, deliveryTime, id);

    public static void CancelNotification(int id) => AndroidNotificationService.CancelNotification(id);

    public static void CancelAllNotifications() => AndroidNotificationService.CancelAllNotifications();
}

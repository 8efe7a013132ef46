namespace Game.App.Services;

/// <summary>Schedules and removes system notifications.</summary>
public interface INotifications
{
    void Register(NotificationChannel channel);

    /// <summary>Schedules a notification. It replaces an earlier one with the same id.</summary>
    void Send(int id, TimedNotification notification, NotificationChannel channel);

    NotificationStatus FindStatus(int id);

    /// <summary>Cancels a notification that hasn't been shown yet. Does nothing if it has.</summary>
    void CancelScheduled(int id);

    void CancelAllScheduled();

    /// <summary>Removes a notification that has been shown.</summary>
    void RemoveShown(int id);

    void RemoveAllShown();

    /// <summary>Shows all notifications that are due, if the system doesn't do so itself. Called regularly.</summary>
    void ShowDue();
}

namespace Game.App.Services;

/// <summary>The system's notifications: they come when their time has come, whether the game runs or not.</summary>
public interface INotifications
{
    void Register(NotificationChannel channel);

    /// <summary>Takes the place of an earlier one with the same id.</summary>
    void Send(int id, TimedNotification notification, NotificationChannel channel);

    NotificationStatus FindStatus(int id);

    /// <summary>Keeps one from coming; one that has come stays.</summary>
    void CancelScheduled(int id);

    void CancelAllScheduled();

    /// <summary>Takes one away that has come.</summary>
    void RemoveShown(int id);

    void RemoveAllShown();

    /// <summary>Brings what is due, on systems that leave that to the game. Called every now and then.</summary>
    void ShowDue();
}

using System.Globalization;
using Engine.Storage;
using Game.App.Services;

namespace Game.Kitchen.Supplies;

/// <summary>
/// Notifies the player that a container was refilled, also while the game is closed.
/// Saves the notification's id and the moment of the countdown in two settings.
/// </summary>
public sealed class RefillNotification(string idKey, string momentKey)
{
    private const string TimeFormat = "yyyy-MM-ddTHH:mm:ss.fffffffzzz";

    private int Id => Settings.GetInt(idKey);

    /// <summary>
    /// When the countdown started or ends, depending on the container. Null before it is set, and after <see cref="CancelAndReset"/>.
    /// </summary>
    public DateTimeOffset? Moment
    {
        get => DateTimeOffset.TryParseExact(
            Settings.GetText(momentKey), TimeFormat, CultureInfo.InvariantCulture, DateTimeStyles.None, out var moment)
            ? moment : null;
        set => Settings.SetText(momentKey, value?.ToString(TimeFormat, CultureInfo.InvariantCulture) ?? "");
    }

    /// <summary>Schedules the notification, unless that has happened already.</summary>
    public void Schedule(Notification notification, DateTimeOffset time)
    {
        if (Id != 0)
        {
            NotificationService.CheckAndReplaceIfRequired(notification, time.LocalDateTime, Id);
            return;
        }
        Settings.SetInt(idKey, Random.Shared.Next(1, int.MaxValue));
        NotificationService.CreateNewTimedNotification(notification, time.LocalDateTime, Id);
    }

    public void Cancel()
    {
        if (Id != 0) NotificationService.CancelNotification(Id);
    }

    public void CancelAndReset()
    {
        Cancel();
        Settings.SetInt(idKey, 0);
        Settings.Delete(momentKey);
    }
}

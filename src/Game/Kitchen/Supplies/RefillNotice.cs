using System.Globalization;
using Engine.Storage;
using Game.App.Services;

namespace Game.Kitchen.Supplies;

/// <summary>Tells the player that a container has filled up, also while the game is closed. Two settings remember the message's number and a moment that belongs to it.</summary>
public sealed class RefillNotice(string idKey, string momentKey)
{
    private const string MomentFormat = "yyyy-MM-ddTHH:mm:ss.fffffffzzz";

    private int Id => Settings.GetInt(idKey);

    /// <summary>Kept while the game is closed; none before it is set or after <see cref="CancelAndReset"/>.</summary>
    public DateTimeOffset? Moment
    {
        get => DateTimeOffset.TryParseExact(Settings.GetText(momentKey), MomentFormat, CultureInfo.InvariantCulture, DateTimeStyles.None, out var moment) ? moment : null;
        set => Settings.SetText(momentKey, value?.ToString(MomentFormat, CultureInfo.InvariantCulture) ?? "");
    }

    /// <summary>One that is on its way already stays as it is.</summary>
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

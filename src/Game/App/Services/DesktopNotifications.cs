using Engine.Platform;
using Game.App.Storing;

namespace Game.App.Services;

/// <summary>Replaces a phone's notifications: they are stored in a file, and the desktop shows them while the game runs.</summary>
public sealed class DesktopNotifications(ReportFile reports) : INotifications
{
    private const string FileName = "notifications.json";

    private Dictionary<int, Entry>? entries;

    private Dictionary<int, Entry> Entries => entries ??= SerDes.FindRecord<Dictionary<int, Entry>>(FileName) ?? [];

    public void Register(NotificationChannel channel) => reports.Write("Notifications", $"{channel}");

    public void Send(int id, TimedNotification notification, NotificationChannel channel)
    {
        reports.Write("Notifications", $"{id} on \"{channel.Id}\": {notification}");
        Entries[id] = new Entry { Notification = notification };
        Save();
    }

    public NotificationStatus FindStatus(int id) => Entries.GetValueOrDefault(id) switch
    {
        null => NotificationStatus.Unknown,
        { IsDue: true } => NotificationStatus.Delivered,
        _ => NotificationStatus.Scheduled,
    };

    public void CancelScheduled(int id) => Remove(id, isDue: false);

    public void CancelAllScheduled()
    {
        foreach (var id in Entries.Keys) CancelScheduled(id);
    }

    public void RemoveShown(int id)
    {
        if (Remove(id, isDue: true)) Devices.Notifier.Hide(id);
    }

    public void RemoveAllShown()
    {
        foreach (var id in Entries.Keys) RemoveShown(id);
    }

    public void ShowDue()
    {
        foreach (var (id, entry) in Entries)
        {
            if (entry.IsShown || !entry.IsDue) continue;
            entry.IsShown = true;
            Devices.Notifier.Show(id, entry.Notification.Title, entry.Notification.Text, entry.Notification.IntentData);
            Save();
        }
    }

    private bool Remove(int id, bool isDue)
    {
        if (!Entries.TryGetValue(id, out var entry) || entry.IsDue != isDue) return false;
        Entries.Remove(id);
        Save();
        return true;
    }

    private void Save() => SerDes.Serialize(FileName, Entries, SerDes.EncodingType.JSON);

    /// <summary>A notification that was sent and not removed since.</summary>
    private sealed class Entry
    {
        public required TimedNotification Notification { get; init; }

        public bool IsShown { get; set; }

        /// <summary>
        /// Whether the notification is due.
        /// This includes those that became due while the game was closed, as a phone would have shown them.
        /// </summary>
        public bool IsDue => IsShown || Notification.FireTime <= ExternalServices.Now;
    }
}

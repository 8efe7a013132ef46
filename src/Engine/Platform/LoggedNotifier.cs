namespace Engine.Platform;

/// <summary>Takes the place of the desktop: the log shows what would be shown.</summary>
internal sealed class LoggedNotifier : INotifier
{
    public void Show(int id, string title, string message, string link) => Log.Info($"Notifier: shows {id}: {title}: {message}");

    public void Hide(int id) => Log.Info($"Notifier: hides {id}");
}

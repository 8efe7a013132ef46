namespace Engine.Platform;

/// <summary>Writes notifications to the log instead of showing them.</summary>
internal sealed class LoggedNotifier : INotifier
{
    public void Show(int id, string title, string message, string link) => Log.Info($"LoggedNotifier: shows {id}: {title}: {message}");

    public void Hide(int id) => Log.Info($"LoggedNotifier: hides {id}");
}

using Engine.Objects;
using Game.Gallery.Requests;

namespace Game.Gallery;

/// <summary>Announces how fetching goes, for the overlay that shows it and for those who count. Each wish ends once.</summary>
public sealed class DIYObjectDownloader : Component
{
    [Setup] private APIUIMessageData messageData = null!;

    /// <summary>Something is on its way: its name, what the player does to stop it, and true, since it is fetched.</summary>
    public static event Action<string, Action, bool>? OnDownloadStartedEvent;

    public static event Action<UploadEnd>? OnDownloadEndedEvent;

    /// <summary>The player has changed her mind.</summary>
    public static event Action? OnDownloadCancelledEvent;

    public void IntitializeShowingUI(string name, Transfer transfer) => OnDownloadStartedEvent.Raise(name, () => Cancel(transfer), true);

    public void EndDownload(string name) =>
        OnDownloadEndedEvent.Raise(new UploadEnd(messageData.downloadCompletedMessage.Replace("{name}", name, StringComparison.Ordinal), IsError: false, IsDownloading: true));

    /// <param name="retry">Begins anew.</param>
    public void FailDownload(Action retry) => OnDownloadEndedEvent.Raise(new UploadEnd(messageData.timedOutMessage, IsError: true, Retry: retry, Cancelled: OnCancelAssignments));

    private static void OnCancelAssignments() => OnDownloadCancelledEvent.Raise();

    private static void Cancel(Transfer transfer)
    {
        if (transfer.IsCancelled) return;
        transfer.Cancel();
        OnDownloadCancelledEvent.Raise();
    }
}

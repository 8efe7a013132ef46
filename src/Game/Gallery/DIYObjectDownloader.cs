using Analytics;
using Engine.Objects;
using Game.App.Services;
using Game.GalleryClient;

namespace Game.Gallery;

/// <summary>
/// Downloads objects and scenes, and raises events about the progress.
/// Callers end each transfer once, by <see cref="EndDownload"/> or <see cref="FailDownload"/>.
/// </summary>
public sealed class DIYObjectDownloader : Component
{
    private const string WebPage = "<div"; // contained in responses that come from something other than the gallery

    [Setup] private float timeoutWaitTime = 20;
    [Setup] private APIUIMessageData messageData = null!;

    /// <summary>Raised when a download starts, with its name, a callback that cancels it, and true for "download".</summary>
    public static event Action<string, Action, bool>? OnDownloadStartedEvent;

    public static event Action<TransferResult>? OnDownloadEndedEvent;

    /// <summary>Raised when the player has cancelled a download.</summary>
    public static event Action? OnDownloadCancelledEvent;

    /// <summary>Raised when the gallery has answered, with its response, the requested id, and whether a scene needs the object.</summary>
    public static event Action<string, string, bool>? OnFinishedDownloadingDataEvent;

    /// <summary>Starts a transfer and shows it to the player, who can cancel it.</summary>
    public Transfer IntitializeShowingUI(string diyObjectName)
    {
        var transfer = new Transfer(timeoutWaitTime);
        OnDownloadStartedEvent.Raise(diyObjectName, () => OnDownloadCancelled(transfer), true);
        return transfer;
    }

    /// <summary>Requests one object or scene, and waits for the transfer's reply.</summary>
    /// <param name="isSceneObject">Whether a scene needs the object.</param>
    public Routine InitializeDownload(
        Transfer transfer, string id, string diyObjectName, string fetchURL, string authorizationKey, bool isSceneObject) =>
        StartRoutine(ActuallyDownloadDIYObject(transfer, id, diyObjectName, $"{fetchURL}/{id}", authorizationKey, isSceneObject));

    private IEnumerator<Wait> ActuallyDownloadDIYObject(
        Transfer transfer, string id, string diyObjectName, string address, string authorizationKey, bool isSceneObject)
    {
        if (isSceneObject)
        {
            AnalyticsLogger.LogEvent(
                AnalyticsKeys.DIY_SCENE_DOWNLOAD_START, new(AnalyticsKeys.DIY_SCENE_ID_PARAM, id),
                new(AnalyticsKeys.DIY_SCENE_NAME_PARAM, diyObjectName));
        }
        yield return StartRoutine(transfer.Send(address, authorizationKey));
        if (transfer.Reply is not { IsSuccess: true } reply) yield break;
        var response = reply.Text;
        if (response.Contains(WebPage, StringComparison.Ordinal))
        {
            AnalyticsLogger.LogEvent(
                AnalyticsKeys.OBJECT_DOWNLOAD_ERROR_EVENT, new(AnalyticsKeys.DOWNLOAD_ERROR_NAME_PARAM, diyObjectName),
                new(AnalyticsKeys.OBJECT_DOWNLOAD_ERROR_TYPE_PARAM_NAME, AnalyticsKeys.IMAGES_NOT_FOUND_PARAM_VALUE));
        }
        OnFinishedDownloadingDataEvent.Raise(response, id, isSceneObject);
    }

    public void EndDownload(string name) =>
        OnDownloadEndedEvent.Raise(new TransferResult(
            APIUIMessageData.InsertName(name, messageData.DownloadCompletedMessage), IsError: false, IsDownloading: true));

    /// <summary>
    /// Reports a failed download.
    /// If the gallery itself has sent something unusable, it counts as gone, because trying again would be no use.
    /// </summary>
    /// <param name="retry">Starts the download again.</param>
    public void FailDownload(Transfer transfer, Action retry) =>
        OnDownloadEndedEvent.Raise(new TransferResult(
            messageData.TimedOutMessage, IsError: true, IsDownloading: true, Retry: retry, Cancelled: OnCancelAssignments,
            IsGone: transfer.Reply is { IsFinal: true }));

    private static void OnCancelAssignments() => OnDownloadCancelledEvent.Raise();

    private static void OnDownloadCancelled(Transfer transfer)
    {
        if (transfer.IsCancelled) return;
        transfer.Cancel();
        OnDownloadCancelledEvent.Raise();
    }
}

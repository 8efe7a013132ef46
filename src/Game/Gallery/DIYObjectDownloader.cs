using Analytics;
using Engine.Objects;
using Game.App.Services;
using Game.Post;

namespace Game.Gallery;

/// <summary>Fetches things and scenes, and announces how that goes, for the overlay that shows it and for those who count. Each wish ends once.</summary>
public sealed class DIYObjectDownloader : Component
{
    private const string WebPage = "<div"; // somebody else has answered

    [Setup] private float timeoutWaitTime = 20;
    [Setup] private APIUIMessageData messageData = null!;

    /// <summary>Something is on its way: its name, what the player does to stop it, and true, since it is fetched.</summary>
    public static event Action<string, Action, bool>? OnDownloadStartedEvent;

    public static event Action<UploadEnd>? OnDownloadEndedEvent;

    /// <summary>The player has changed her mind.</summary>
    public static event Action? OnDownloadCancelledEvent;

    /// <summary>The gallery has answered: what it said, the id that it was asked for, and whether a scene needs it.</summary>
    public static event Action<string, string, bool>? OnFinishedDownloadingDataEvent;

    /// <summary>The player wishes for something. Tells everybody that it is on its way, and how to stop it.</summary>
    public Transfer IntitializeShowingUI(string diyObjectName)
    {
        var wish = new Transfer(timeoutWaitTime);
        OnDownloadStartedEvent.Raise(diyObjectName, () => OnDownloadCancelled(wish), true);
        return wish;
    }

    /// <summary>Asks for one thing or scene, and waits for the wish's reply.</summary>
    /// <param name="isSceneObject">A scene needs it.</param>
    public Routine InitializeDownload(Transfer wish, string id, string diyObjectName, string fetchURL, string authorizationKey, bool isSceneObject) =>
        StartRoutine(ActuallyDownloadDIYObject(wish, id, diyObjectName, $"{fetchURL}/{id}", authorizationKey, isSceneObject));

    private IEnumerator<Wait> ActuallyDownloadDIYObject(Transfer wish, string id, string diyObjectName, string address, string authorizationKey, bool isSceneObject)
    {
        if (isSceneObject) AnalyticsLogger.LogEvent(AnalyticsKeys.DIY_SCENE_DOWNLOAD_START, new(AnalyticsKeys.DIY_SCENE_ID_PARAM, id), new(AnalyticsKeys.DIY_SCENE_NAME_PARAM, diyObjectName));
        yield return StartRoutine(wish.Ask(address, authorizationKey));
        if (wish.Reply is not { IsSuccess: true } reply) yield break;
        var answer = reply.Text;
        if (answer.Contains(WebPage, StringComparison.Ordinal))
            AnalyticsLogger.LogEvent(
                AnalyticsKeys.OBJECT_DOWNLOAD_ERROR_EVENT, new(AnalyticsKeys.DOWNLOAD_ERROR_NAME_PARAM, diyObjectName),
                new(AnalyticsKeys.OBJECT_DOWNLOAD_ERROR_TYPE_PARAM_NAME, AnalyticsKeys.IMAGES_NOT_FOUND_PARAM_VALUE));
        OnFinishedDownloadingDataEvent.Raise(answer, id, isSceneObject);
    }

    public void EndDownload(string name) =>
        OnDownloadEndedEvent.Raise(new UploadEnd(APIUIMessageData.About(name, messageData.DownloadCompletedMessage), IsError: false, IsDownloading: true));

    /// <summary>It didn't come. What came, and yet is nothing that this game can read, counts as gone: it could be tried again for ever.</summary>
    /// <param name="retry">Begins anew.</param>
    public void FailDownload(Transfer wish, Action retry) =>
        OnDownloadEndedEvent.Raise(new UploadEnd(messageData.TimedOutMessage, IsError: true, IsDownloading: true, Retry: retry, Cancelled: OnCancelAssignments, IsGone: wish.Reply is { IsFinal: true }));

    private static void OnCancelAssignments() => OnDownloadCancelledEvent.Raise();

    private static void OnDownloadCancelled(Transfer wish)
    {
        if (wish.IsCancelled) return;
        wish.Cancel();
        OnDownloadCancelledEvent.Raise();
    }
}

using Backend.Records;
using Engine.Objects;

namespace Game.GalleryClient;

/// <summary>
/// Uploads objects and scenes, one at a time, and raises events about the progress.
/// A failed upload waits until the player retries or cancels it, so that callers with several uploads can then go on.
/// </summary>
public sealed class DIYObjectUploader : Component
{
    private const string StatusMarker = "{\"status\"";

    private static DIYObjectUploader? instance;

    [Setup] private float timeoutWaitTime = 20;
    [Setup] private APIUIMessageData? aPIUIMessageData;
    [Setup] private UploadPermission uploadPermission = null!;

    private Transfer? transfer; // the player's current action, which may need several uploads
    private string object_id = "";
    private string display_name = "";
    private string postURL = "";
    private string authorizationKey = "";
    private string finalUploadData = "";
    private string idempotencyKey = "";
    private Action<string>? onAccepted;
    private bool isRetryRequested;

    /// <summary>Raised when an upload starts, with its name, a callback that cancels it, and false for "not a download".</summary>
    public static event Action<string, Action, bool>? OnUploadStartedEvent;

    public static event Action<TransferResult>? OnUploadEndedEvent;

    /// <summary>Raised when the player has cancelled an upload.</summary>
    public static event Action? OnUploadCancelledEvent;

    /// <summary>Raised when the gallery has accepted an upload, with its response and whether the player was shown the progress.</summary>
    public static event Action<string, bool>? OnReturnUploadResponseEvent;

    public static DIYObjectUploader? Instance => instance.Alive();

    protected override void OnCreated()
    {
        if (Instance is null) instance = this;
        else Destroy();
    }

    public static void Announce(TransferResult result) => OnUploadEndedEvent.Raise(result);

    /// <summary>Starts a new transfer and shows it to the player, who can cancel it.</summary>
    public void ShowUploadingOverlay(string objectId)
    {
        StartTransfer();
        AnnounceStart(objectId);
    }

    /// <summary>Uploads one object or scene. The routine ends when the gallery has accepted it or the player has cancelled.</summary>
    /// <param name="id">The full name.</param>
    /// <param name="displayName">The name that the player sees.</param>
    /// <param name="shouldShowUploadingUI">Whether the player sees the progress.</param>
    /// <param name="shouldShowUploadingMessage">
    /// Whether a grown-up has to agree first. The player then sees the progress in any case.
    /// </param>
    /// <param name="onAccepted">Called with the gallery's response, before any event is raised.</param>
    /// <param name="idempotencyKey">The key of a new upload, so that the gallery doesn't store it twice if it is repeated.</param>
    public Routine InitializeUploader(
        string id, string displayName, string postURL, string authorizationCode, string finalUploadData,
        bool shouldShowUploadingUI, bool shouldShowUploadingMessage, Action<string> onAccepted, string idempotencyKey = "")
    {
        object_id = id;
        display_name = displayName;
        this.postURL = postURL;
        authorizationKey = authorizationCode;
        this.finalUploadData = finalUploadData;
        this.onAccepted = onAccepted;
        this.idempotencyKey = idempotencyKey;
        return shouldShowUploadingMessage ? StartRoutine(UploadAfterShowingMessage()) : UploadObjectWithoutUI(shouldShowUploadingUI);
    }

    /// <summary>Repeats the failed upload.</summary>
    public void UploadObject()
    {
        isRetryRequested = true;
        AnnounceStart(display_name);
    }

    private void StartTransfer()
    {
        transfer?.Cancel(); // the previous one has ended or was abandoned
        transfer = new Transfer(timeoutWaitTime);
    }

    private void AnnounceStart(string name)
    {
        var currentTransfer = transfer!;
        OnUploadStartedEvent.Raise(name, () => OnUploadCancelled(currentTransfer), false);
    }

    private IEnumerator<Wait> UploadAfterShowingMessage()
    {
        yield return StartRoutine(uploadPermission.RequestPermission());
        if (!uploadPermission.IsGranted) yield break;
        StartTransfer();
        yield return UploadObjectWithoutUI(shouldShowUploadingUI: true);
    }

    /// <summary>Uploads without asking for permission.</summary>
    private Routine UploadObjectWithoutUI(bool shouldShowUploadingUI)
    {
        if (shouldShowUploadingUI) AnnounceStart(display_name);
        return StartRoutine(ActuallyUploadObject(shouldShowUploadingUI));
    }

    private IEnumerator<Wait> ActuallyUploadObject(bool shouldShowUploadingUI)
    {
        var currentTransfer = transfer!;
        while (!currentTransfer.IsCancelled)
        {
            yield return StartRoutine(currentTransfer.Send(postURL, authorizationKey, finalUploadData, idempotencyKey));
            if (currentTransfer.Reply is { IsSuccess: true } reply && FindReceipt(reply.Text) is { } receipt)
            {
                OnUploadFinished(receipt, shouldShowUploadingUI);
                yield break;
            }
            if (currentTransfer.IsCancelled) yield break;
            isRetryRequested = false;
            Announce(new TransferResult(
                aPIUIMessageData?.TimedOutMessage ?? "", IsError: true, Retry: UploadObject,
                Cancelled: () => OnUploadCancelled(currentTransfer)));
            yield return Wait.Until(() => isRetryRequested || currentTransfer.IsCancelled);
        }
    }

    /// <summary>
    /// Returns the response with the gallery's id, without anything that a server has put before it. Returns null if there is no id:
    /// something other than the gallery has answered, such as the login page of a hotel.
    /// </summary>
    private static string? FindReceipt(string reply)
    {
        var start = reply.LastIndexOf(StatusMarker, StringComparison.Ordinal);
        var response = start < 0 ? reply : reply[start..];
        return JsonText.Read<ObjectReceipt>(response) is { diy_object_id.Length: > 0 }
            || JsonText.Read<SceneReceipt>(response) is { scene_id.Length: > 0 } ? response : null;
    }

    private void OnUploadFinished(string receipt, bool shouldShowUploadingUI)
    {
        onAccepted.Raise(receipt);
        if (shouldShowUploadingUI) Announce(new TransferResult(receipt, IsError: false));
        OnReturnUploadResponseEvent.Raise(receipt, shouldShowUploadingUI);
    }

    private static void OnUploadCancelled(Transfer transfer)
    {
        if (transfer.IsCancelled) return;
        transfer.Cancel();
        OnUploadCancelledEvent.Raise();
    }
}

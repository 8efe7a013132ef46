using Backend.Records;
using Engine.Objects;

namespace Game.Post;

/// <summary>
/// Sends what players give to the gallery, one thing after the other, and announces how that goes.
/// What couldn't be sent waits until the player tries again or turns back, so whoever has more to send goes on from there.
/// </summary>
public sealed class DIYObjectUploader : Component
{
    private const string StatusMarker = "{\"status\"";

    private static DIYObjectUploader? instance;

    [Setup] private float timeoutWaitTime = 20;
    [Setup] private APIUIMessageData? aPIUIMessageData;
    [Setup] private GiftGate gate = null!;

    private Transfer? transfer; // the player's wish, which may take several gifts
    private string object_id = "";
    private string display_name = "";
    private string postURL = "";
    private string authorizationKey = "";
    private string finalUploadData = "";
    private string mark = "";
    private Action<string>? onTaken;
    private bool isAskedAgain;

    /// <summary>The player gives something: its name, what takes that back, and false, since nothing is fetched.</summary>
    public static event Action<string, Action, bool>? OnUploadStartedEvent;

    public static event Action<UploadEnd>? OnUploadEndedEvent;

    /// <summary>The player has taken it back.</summary>
    public static event Action? OnUploadCancelledEvent;

    /// <summary>The gallery has taken something: its reply, and whether the player was shown how it went.</summary>
    public static event Action<string, bool>? OnReturnUploadResponseEvent;

    public static DIYObjectUploader? Instance => instance.Alive();

    protected override void OnCreated()
    {
        if (Instance is null) instance = this;
        else Destroy();
    }

    public static void Announce(UploadEnd end) => OnUploadEndedEvent.Raise(end);

    /// <summary>Tells everybody that something is on its way, and how to stop it.</summary>
    public void ShowUploadingOverlay(string objectId)
    {
        BeginWish();
        AnnounceStart(objectId);
    }

    /// <summary>Sends one thing or scene. It ends when the gallery has taken it, or the player has taken it back.</summary>
    /// <param name="id">Its whole name.</param>
    /// <param name="displayName">What the player calls it.</param>
    /// <param name="shouldShowUploadingUI">The player is told when it has arrived.</param>
    /// <param name="shouldShowUploadingMessage">A grown-up is asked first, and then the player is shown that it is on its way.</param>
    /// <param name="onTaken">Takes note of the gallery's reply, before anybody else hears of it.</param>
    /// <param name="mark">Tells the gallery that what is sent once more is the same gift.</param>
    public Routine InitializeUploader(
        string id, string displayName, string postURL, string authorizationCode, string finalUploadData, bool shouldShowUploadingUI, bool shouldShowUploadingMessage, Action<string> onTaken, string mark = "")
    {
        (object_id, display_name, this.postURL, authorizationKey, this.finalUploadData, this.onTaken, this.mark) = (id, displayName, postURL, authorizationCode, finalUploadData, onTaken, mark);
        return shouldShowUploadingMessage ? StartRoutine(UploadAfterShowingMessage()) : UploadObjectWithoutUI(shouldShowUploadingUI);
    }

    /// <summary>Tries again.</summary>
    public void UploadObject()
    {
        isAskedAgain = true;
        AnnounceStart(display_name);
    }

    private void BeginWish()
    {
        transfer?.Cancel(); // what came before is over, or was given up
        transfer = new Transfer(timeoutWaitTime);
    }

    private void AnnounceStart(string name)
    {
        var wish = transfer!;
        OnUploadStartedEvent.Raise(name, () => OnUploadCancelled(wish), false);
    }

    private IEnumerator<Wait> UploadAfterShowingMessage()
    {
        yield return StartRoutine(gate.Pass());
        if (!gate.IsOpen) yield break;
        BeginWish();
        yield return UploadObjectWithoutUI(shouldShowUploadingUI: true);
    }

    /// <summary>Nobody is asked any more.</summary>
    private Routine UploadObjectWithoutUI(bool shouldShowUploadingUI)
    {
        if (shouldShowUploadingUI) AnnounceStart(display_name);
        return StartRoutine(ActuallyUploadObject(shouldShowUploadingUI));
    }

    private IEnumerator<Wait> ActuallyUploadObject(bool shouldShowUploadingUI)
    {
        for (var wish = transfer!; !wish.IsCancelled;)
        {
            yield return StartRoutine(wish.Ask(postURL, authorizationKey, finalUploadData, mark));
            if (wish.Reply is { IsSuccess: true } reply && FindReceipt(reply.Text) is { } receipt)
            {
                OnUploadFinished(receipt, shouldShowUploadingUI);
                yield break;
            }
            if (wish.IsCancelled) yield break;
            isAskedAgain = false;
            Announce(new UploadEnd(aPIUIMessageData?.TimedOutMessage ?? "", IsError: true, Retry: UploadObject, Cancelled: () => OnUploadCancelled(wish)));
            yield return Wait.Until(() => isAskedAgain || wish.IsCancelled);
        }
    }

    /// <summary>
    /// The answer with the gallery's id for the gift; a server may have said something before it. Nothing if there is no id:
    /// somebody else has answered, such as the login page of a hotel.
    /// </summary>
    private static string? FindReceipt(string reply)
    {
        var start = reply.LastIndexOf(StatusMarker, StringComparison.Ordinal);
        var answer = start < 0 ? reply : reply[start..];
        return JsonText.Read<ObjectReceipt>(answer) is { diy_object_id.Length: > 0 } || JsonText.Read<SceneReceipt>(answer) is { scene_id.Length: > 0 } ? answer : null;
    }

    private void OnUploadFinished(string receipt, bool shouldShowUploadingUI)
    {
        onTaken.Raise(receipt);
        if (shouldShowUploadingUI) Announce(new UploadEnd(receipt, IsError: false, IsUploadingScene: true));
        OnReturnUploadResponseEvent.Raise(receipt, shouldShowUploadingUI);
    }

    private static void OnUploadCancelled(Transfer wish)
    {
        if (wish.IsCancelled) return;
        wish.Cancel();
        OnUploadCancelledEvent.Raise();
    }
}

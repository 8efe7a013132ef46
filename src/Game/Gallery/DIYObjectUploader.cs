using Engine.Objects;
using Game.Gallery.Requests;

namespace Game.Gallery;

/// <summary>Sends what players give to the gallery, and announces how that goes. Whoever has more than one thing to send leads the way through all of them.</summary>
public sealed class DIYObjectUploader : Component
{
    private const string StatusMarker = "{\"status\"";

    private static DIYObjectUploader? instance;

    [Setup] private APIUIMessageData? aPIUIMessageData;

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

    public static void AnnounceReply(string reply, bool showsProgress) => OnReturnUploadResponseEvent.Raise(reply, showsProgress);

    /// <summary>Tells everybody that something is on its way, and how to stop it.</summary>
    public void ShowUploadingOverlay(string name, Transfer transfer) => OnUploadStartedEvent.Raise(name, () => Cancel(transfer), false);

    /// <summary>Sends one thing or scene, and answers what the gallery said; nothing if it didn't take it.</summary>
    /// <param name="showsProgress">The player hears of its end, and can try again.</param>
    public IEnumerator<Wait> Upload(Transfer transfer, string address, string key, string body, bool showsProgress, Action retry, Action<string> onTaken)
    {
        yield return StartRoutine(transfer.Ask(address, key, body));
        if (transfer.IsCancelled) yield break;
        if (transfer.Reply is not { IsSuccess: true } reply)
        {
            Announce(new UploadEnd(aPIUIMessageData?.timedOutMessage ?? transfer.Reply?.Error ?? "", IsError: true, Retry: retry));
            yield break;
        }
        // A server may have said something before its answer.
        var start = reply.Text.LastIndexOf(StatusMarker, StringComparison.Ordinal);
        var answer = start < 0 ? reply.Text : reply.Text[start..];
        onTaken(answer);
        if (showsProgress) Announce(new UploadEnd(answer, IsError: false, IsUploadingScene: true));
        AnnounceReply(answer, showsProgress);
    }

    private static void Cancel(Transfer transfer)
    {
        transfer.Cancel();
        OnUploadCancelledEvent.Raise();
    }
}

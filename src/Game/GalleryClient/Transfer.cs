using Engine.Objects;

namespace Game.GalleryClient;

/// <summary>All requests of one action of the player, such as downloading a house. After a cancel, no more are sent.</summary>
/// <param name="timeoutWaitTime">The seconds without data after which a request fails.</param>
public sealed class Transfer(float timeoutWaitTime)
{
    private WebRequest? request;

    public bool IsCancelled { get; private set; }

    /// <summary>The last response; null after a cancel.</summary>
    public WebReply? Reply { get; private set; }

    public void Cancel()
    {
        IsCancelled = true;
        Reply = null;
        request?.Abort();
    }

    /// <summary>Sends a request and waits for the <see cref="Reply"/>.</summary>
    public IEnumerator<Wait> Send(string address, string authorization, string? body = null, string idempotencyKey = "")
    {
        Reply = null;
        if (IsCancelled) yield break;
        request = new WebRequest(address, authorization, body, timeoutWaitTime, idempotencyKey);
        yield return request.Reply;
        if (!IsCancelled) Reply = request.Reply.Result;
    }
}

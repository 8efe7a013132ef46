using Engine.Objects;

namespace Game.Post;

/// <summary>One wish of the player, such as a whole house, however many requests it takes. Once it is cancelled, nothing more is asked.</summary>
/// <param name="timeoutWaitTime">How many seconds nothing may arrive.</param>
public sealed class Transfer(float timeoutWaitTime)
{
    private WebRequest? request;

    public bool IsCancelled { get; private set; }

    /// <summary>The last answer; nothing after a cancel.</summary>
    public WebReply? Reply { get; private set; }

    public void Cancel()
    {
        IsCancelled = true;
        Reply = null;
        request?.Abort();
    }

    /// <summary>Asks, and waits for the <see cref="Reply"/>.</summary>
    public IEnumerator<Wait> Ask(string address, string key, string? body = null, string mark = "")
    {
        Reply = null;
        if (IsCancelled) yield break;
        request = new WebRequest(address, key, body, timeoutWaitTime, mark);
        yield return request.Reply;
        if (!IsCancelled) Reply = request.Reply.Result;
    }
}

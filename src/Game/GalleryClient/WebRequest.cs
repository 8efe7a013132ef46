using System.Net;
using System.Text;
using Backend;
using Engine;
using Engine.Objects;
using Game.App.Storing;

namespace Game.GalleryClient;

/// <summary>
/// Sends one request to the gallery. It fails if almost no data arrives for a while, but not because the connection is slow.
/// </summary>
public sealed class WebRequest
{
    private const int MaxReplyBytes = 64 << 20;
    private const int MaxReasonBytes = 500; // a longer body doesn't explain a failure
    private const int FirstResponseFactor = 6; // the first response may take longer, because a new gallery is filled before
    private const float DefaultTimeout = 20;
    private const int MinBytesPerSecond = 1 << 10; // less counts as no data

    private static readonly SocketsHttpHandler Handler = new()
    {
        AllowAutoRedirect = false, AutomaticDecompression = DecompressionMethods.All, UseProxy = false,
    };

    private static readonly HttpClient Client = new(Handler) { Timeout = Timeout.InfiniteTimeSpan };

    private static readonly (string Name, string Value)[] UploadHeaders =
    [
        (OnlineGalleryConstants.CONNECTION, OnlineGalleryConstants.KEEP_ALIVE),
        (OnlineGalleryConstants.ACCEPT, OnlineGalleryConstants.ACCEPT_VALUE),
        (OnlineGalleryConstants.ACCEPT_ENCODING, OnlineGalleryConstants.ACCEPT_ENCODING_VALUE),
    ];

    private readonly CancellationTokenSource timeoutSource = new();
    private readonly TimeSpan responseTimeout;
    private volatile bool isAborted;

    /// <param name="authorization">Empty for public requests.</param>
    /// <param name="body">JSON to send with POST; null for GET.</param>
    /// <param name="timeoutWaitTime">The seconds without data after which the request fails.</param>
    /// <param name="idempotencyKey">The <see cref="GalleryProtocol.IdempotencyKey"/> of a new upload.</param>
    public WebRequest(
        string address, string authorization = "", string? body = null, float timeoutWaitTime = DefaultTimeout, string idempotencyKey = "")
    {
        responseTimeout = TimeSpan.FromSeconds(timeoutWaitTime);
        timeoutSource.CancelAfter(responseTimeout * FirstResponseFactor);
        var resolved = GalleryHost.Resolve(address);
        Reply = Loads.Follow(Task.Run(() => Send(resolved, authorization, body, idempotencyKey)), isLong: true);
        // The reply is never null, because Send catches all exceptions.
        Reply.Then(static reply => UploadedObjectLibrary.HandleGalleryIdentity(reply!.GalleryIdentity));
    }

    public Load<WebReply> Reply { get; }

    public void Abort()
    {
        isAborted = true;
        timeoutSource.Cancel();
    }

    private void RestartTimeout() => timeoutSource.CancelAfter(responseTimeout);

    private async Task<WebReply> Send(Task<string> address, string authorization, string? body, string idempotencyKey)
    {
        try
        {
            var url = await address.WaitAsync(timeoutSource.Token);
            RestartTimeout();
            using var request = new HttpRequestMessage(body is null ? HttpMethod.Get : HttpMethod.Post, url);
            if (body is not null)
                foreach (var (name, value) in UploadHeaders) request.Headers.TryAddWithoutValidation(name, value);
            if (authorization.Length > 0) request.Headers.TryAddWithoutValidation(OnlineGalleryConstants.AUTHORIZATION, authorization);
            if (idempotencyKey.Length > 0) request.Headers.TryAddWithoutValidation(GalleryProtocol.IdempotencyKey, idempotencyKey);
            if (authorization.Length > 0 || body is not null)
                request.Content = new ChunkedContent(Encoding.UTF8.GetBytes(body ?? ""), RestartTimeout);
            using var reply = await Client.SendAsync(request, HttpCompletionOption.ResponseHeadersRead, timeoutSource.Token);
            var result = new WebReply(
                (int)reply.StatusCode, await ReadBody(reply), reply.ReasonPhrase ?? "",
                FindHeader(GalleryProtocol.GalleryIdentity), FindHeader(GalleryProtocol.MissingIds));
            if (!result.IsSuccess)
            {
                // A gallery explains in a sentence what is wrong, such as the code word. Other servers may send a whole page,
                // or line breaks, after which the text would look like further messages of the game.
                var isExplained = result is { GalleryIdentity: not "", Body.Length: > 0 and <= MaxReasonBytes }
                    && !result.Text.Any(char.IsControl);
                var reason = isExplained ? result.Text : result.Error;
                Log.Warning($"{nameof(WebRequest)}: {url} has responded with status {result.Code} {reason}");
            }
            return result;

            string FindHeader(string name) => reply.Headers.TryGetValues(name, out var values) ? values.First() : "";
        }
        catch (Exception failure) // connections fail in many ways, and servers can send anything
        {
            if (!isAborted) Log.Info($"{nameof(WebRequest)}: the request has failed: {failure.Message}");
            return new WebReply(0, [], failure.Message);
        }
    }

    private async Task<byte[]> ReadBody(HttpResponseMessage reply)
    {
        await using var source = await reply.Content.ReadAsStreamAsync(timeoutSource.Token);
        using var body = new MemoryStream();
        var buffer = new byte[1 << 16];
        var nextTimeoutRestart = 0.0; // the length at which the timeout starts again
        int count;
        while ((count = await source.ReadAsync(buffer, timeoutSource.Token)) > 0)
        {
            body.Write(buffer, 0, count);
            if (body.Length > MaxReplyBytes) throw new IOException($"The response is larger than {MaxReplyBytes} bytes");
            if (body.Length < nextTimeoutRestart) continue;
            RestartTimeout();
            nextTimeoutRestart = body.Length + MinBytesPerSecond * responseTimeout.TotalSeconds;
        }
        return body.ToArray();
    }

    /// <summary>
    /// Sends the body in pieces, each of which restarts the timeout, so that large uploads over slow connections don't fail.
    /// </summary>
    private sealed class ChunkedContent : HttpContent
    {
        private const int ChunkSize = 1 << 16;

        private readonly byte[] body;
        private readonly Action onChunkSent;

        public ChunkedContent(byte[] body, Action onChunkSent)
        {
            this.body = body;
            this.onChunkSent = onChunkSent;
            Headers.TryAddWithoutValidation(OnlineGalleryConstants.CONTENT_TYPE, OnlineGalleryConstants.JSON);
        }

        protected override bool TryComputeLength(out long length)
        {
            length = body.Length;
            return true;
        }

        protected override async Task SerializeToStreamAsync(Stream stream, TransportContext? context)
        {
            for (var sent = 0; sent < body.Length; sent += ChunkSize)
            {
                await stream.WriteAsync(body.AsMemory(sent, Math.Min(ChunkSize, body.Length - sent)));
                onChunkSent();
            }
        }
    }
}

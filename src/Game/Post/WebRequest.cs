using System.Net;
using System.Text;
using Backend;
using Engine;
using Engine.Objects;
using Game.App.Storing;

namespace Game.Post;

/// <summary>
/// Sends one request to the gallery. It fails if almost no data arrives for a while, but not because the connection is slow.
/// </summary>
public sealed class WebRequest
{
    private const int LargestReply = 64 << 20;
    private const int OpeningIsSlower = 6; // factor; a new gallery is filled before it answers, which takes long on slow computers
    private const float UsualPatience = 20;
    private const int SlowestLine = 1 << 10; // bytes per second; less counts as no data

    private static readonly HttpClient Web = new(new SocketsHttpHandler { AllowAutoRedirect = false, AutomaticDecompression = DecompressionMethods.All, UseProxy = false }) { Timeout = Timeout.InfiniteTimeSpan };

    private static readonly (string Name, string Value)[] UploadHeaders =
    [
        (OnlineGalleryConstants.CONNECTION, OnlineGalleryConstants.KEEP_ALIVE),
        (OnlineGalleryConstants.ACCEPT, OnlineGalleryConstants.ACCEPT_VALUE),
        (OnlineGalleryConstants.ACCEPT_ENCODING, OnlineGalleryConstants.ACCEPT_ENCODING_VALUE),
    ];

    private readonly CancellationTokenSource patience = new();
    private readonly TimeSpan longestSilence;
    private volatile bool isGivenUp;

    /// <param name="key">The authorization; empty for public requests.</param>
    /// <param name="body">JSON to send with POST; null for GET.</param>
    /// <param name="timeoutWaitTime">The seconds without data after which the request fails.</param>
    /// <param name="mark">The <see cref="Wire.Mark"/> of a new upload.</param>
    public WebRequest(string address, string key = "", string? body = null, float timeoutWaitTime = UsualPatience, string mark = "")
    {
        longestSilence = TimeSpan.FromSeconds(timeoutWaitTime);
        patience.CancelAfter(longestSilence * OpeningIsSlower);
        var resolved = GalleryHost.Resolve(address);
        Reply = Loads.Follow(Task.Run(() => Send(resolved, key, body, mark)), isLong: true);
        // The reply is never null, because Send catches all exceptions.
        Reply.Then(static reply => UploadedObjectLibrary.Meet(reply!.Gallery));
    }

    public Load<WebReply> Reply { get; }

    public void Abort()
    {
        isGivenUp = true;
        patience.Cancel();
    }

    private void Wait() => patience.CancelAfter(longestSilence);

    private async Task<WebReply> Send(Task<string> address, string key, string? body, string mark)
    {
        try
        {
            var opened = await address.WaitAsync(patience.Token);
            Wait();
            using var request = new HttpRequestMessage(body is null ? HttpMethod.Get : HttpMethod.Post, opened);
            if (body is not null)
                foreach (var (name, value) in UploadHeaders) request.Headers.TryAddWithoutValidation(name, value);
            if (key.Length > 0) request.Headers.TryAddWithoutValidation(OnlineGalleryConstants.AUTHORIZATION, key);
            if (mark.Length > 0) request.Headers.TryAddWithoutValidation(Wire.Mark, mark);
            if (key.Length > 0 || body is not null) request.Content = new Parcel(Encoding.UTF8.GetBytes(body ?? ""), Wait);
            using var reply = await Web.SendAsync(request, HttpCompletionOption.ResponseHeadersRead, patience.Token);
            var answer = new WebReply(
                (int)reply.StatusCode, await Read(reply), reply.ReasonPhrase ?? "", Header(Wire.Gallery), Header(Wire.Missing));
            // The code word may be wrong, for instance.
            if (!answer.IsSuccess) Log.Warning($"{nameof(WebRequest)}: {opened} answers {answer.Code} {answer.Error}");
            return answer;

            string Header(string name) => reply.Headers.TryGetValues(name, out var its) ? its.First() : "";
        }
        catch (Exception failure) // connections fail in many ways, and servers can send anything
        {
            if (!isGivenUp) Log.Info($"{nameof(WebRequest)}: there is no answer: {failure.Message}");
            return new WebReply(0, [], failure.Message);
        }
    }

    private async Task<byte[]> Read(HttpResponseMessage reply)
    {
        await using var from = await reply.Content.ReadAsStreamAsync(patience.Token);
        using var all = new MemoryStream();
        var buffer = new byte[1 << 16];
        var enough = 0.0; // the length at which the timeout starts again
        for (int count; (count = await from.ReadAsync(buffer, patience.Token)) > 0; all.Write(buffer, 0, count))
        {
            if (all.Length + count > LargestReply) throw new IOException("The reply is too large");
            if (all.Length + count < enough) continue;
            Wait();
            enough = all.Length + count + SlowestLine * longestSilence.TotalSeconds;
        }
        return all.ToArray();
    }

    /// <summary>
    /// Sends the body in pieces, each of which restarts the timeout, so that large uploads over slow connections don't fail.
    /// </summary>
    private sealed class Parcel : HttpContent
    {
        private const int Piece = 1 << 16;

        private readonly byte[] body;
        private readonly Action hasSent;

        public Parcel(byte[] body, Action hasSent)
        {
            (this.body, this.hasSent) = (body, hasSent);
            Headers.TryAddWithoutValidation(OnlineGalleryConstants.CONTENT_TYPE, OnlineGalleryConstants.JSON);
        }

        protected override bool TryComputeLength(out long length)
        {
            length = body.Length;
            return true;
        }

        protected override async Task SerializeToStreamAsync(Stream stream, TransportContext? context)
        {
            for (var sent = 0; sent < body.Length; sent += Piece)
            {
                await stream.WriteAsync(body.AsMemory(sent, Math.Min(Piece, body.Length - sent)));
                hasSent();
            }
        }
    }
}

using System.Text.Json;
using Backend.Records;
using Microsoft.AspNetCore.Builder;
using Microsoft.AspNetCore.Hosting;
using Microsoft.AspNetCore.Http;
using Microsoft.AspNetCore.Http.Features;
using Microsoft.AspNetCore.HttpOverrides;
using Microsoft.AspNetCore.WebUtilities;
using Microsoft.Extensions.DependencyInjection;
using Microsoft.Extensions.Hosting;

namespace Backend;

/// <summary>The gallery's HTTP server for one machine, a family or a school. Stores and lists uploads, and serves content packs.</summary>
public sealed class GalleryServer : IAsyncDisposable
{
    private const int MaxRequestBytes = 32 << 20;
    private const int MaxAddressLength = 4096;
    private const int MaxConnections = 9000; // each is an open file, and the process crashes when it can't open more: macOS allows 10,240
    private const int MaxPageSize = 100;
    private const int MaxBytesInMemory = 64 << 10;

    private readonly WebApplication app;
    private readonly SemaphoreSlim parsingSlots = new(2); // parsing an upload of 30 MB takes ten times that memory
    private readonly Store store;
    private readonly UploadValidator uploadValidator;
    private readonly ClientAuthenticator authenticator;
    private readonly string packsFolder;

    private GalleryServer(string folder, string address, string code)
    {
        authenticator = new ClientAuthenticator(code);
        packsFolder = Path.Combine(folder, "packs");
        store = new Store(folder);
        uploadValidator = new UploadValidator(store);
        var builder = WebApplication.CreateEmptyBuilder(new WebApplicationOptions { ContentRootPath = folder });
        // Limits the memory of uploads that have to wait.
        builder.WebHost.UseSockets(static options => options.MaxReadBufferSize = MaxBytesInMemory);
        builder.WebHost.UseKestrelCore().UseUrls(address).ConfigureKestrel(static options =>
        {
            options.AddServerHeader = false;
            options.Limits.MaxRequestBodySize = MaxRequestBytes;
            options.Limits.MaxRequestLineSize = MaxAddressLength;
            options.Limits.MaxConcurrentConnections = MaxConnections;
        });
        builder.Services.AddSingleton<IHostLifetime, NoLifetime>();
        app = builder.Build();
        // A proxy on this computer forwards the client's address.
        app.UseForwardedHeaders(new ForwardedHeadersOptions { ForwardedHeaders = ForwardedHeaders.XForwardedFor });
        app.Run(HandleRequest);
    }

    /// <summary>
    /// Raised on any thread when a request fails unexpectedly, for instance because the disk is full. The server keeps running.
    /// </summary>
    public event Action<Exception>? Failed;

    /// <summary>The base address, ending with a slash.</summary>
    public string Address => app.Urls.First().TrimEnd('/') + "/";

    /// <param name="folder">Contains the database, and content packs in the subfolder "packs".</param>
    /// <param name="address">By default a free port that only this machine can reach.</param>
    /// <param name="code">The code word that every game has to send; empty if none is needed.</param>
    public static async Task<GalleryServer> Start(string folder, string address = "http://127.0.0.1:0", string code = "")
    {
        var server = new GalleryServer(Path.GetFullPath(folder), address, code);
        await server.app.StartAsync();
        return server;
    }

    public async ValueTask DisposeAsync() => await app.DisposeAsync();

    private async Task HandleRequest(HttpContext context)
    {
        context.Response.Headers[GalleryProtocol.GalleryIdentity] = store.Identity;
        try
        {
            var parts = (context.Request.Path.Value ?? "").Split('/')[1..];
            var clientId = await authenticator.Authenticate(
                context.Request.Headers.Authorization.ToString(), context.Connection.RemoteIpAddress, context.RequestAborted);
            if (clientId is not null && context.Request.Query.TryGetValue(GalleryProtocol.MissingIds, out var ids))
                context.Response.Headers[GalleryProtocol.MissingIds] = string.Join(',', store.FindMissing($"{ids}".Split(',')));
            if (HttpMethods.IsPost(context.Request.Method)) await HandlePost(context, parts, clientId);
            else if (HttpMethods.IsGet(context.Request.Method)) await HandleGet(context, parts, clientId);
            else context.Response.StatusCode = StatusCodes.Status405MethodNotAllowed;
        }
        catch (UploadRejectedException rejection) { await SendError(context, StatusCodes.Status400BadRequest, rejection.Message); }
        catch (JsonException) { await SendError(context, StatusCodes.Status400BadRequest, "The request contains invalid JSON"); }
        catch (BadHttpRequestException failure) { await SendError(context, failure.StatusCode, failure.Message); }
        catch (OperationCanceledException) when (context.RequestAborted.IsCancellationRequested) { } // the client has disconnected
        catch (Exception failure)
        {
            Failed?.Invoke(failure);
            await SendError(context, StatusCodes.Status500InternalServerError, "The gallery has failed to handle the request");
        }
    }

    private async Task HandlePost(HttpContext context, string[] parts, string? clientId)
    {
        if (clientId is null)
        {
            await SendError(context, StatusCodes.Status401Unauthorized, "The authorization is missing or wrong");
            return;
        }
        var idempotencyKey = context.Request.Headers[GalleryProtocol.IdempotencyKey].ToString();
        switch (parts)
        {
            case ["give-object"]:
                await Write(context, await ReceiveUpload<ObjectUpload, ObjectReceipt>(
                    context, upload => uploadValidator.StoreObject(upload, clientId, idempotencyKey, context.RequestAborted)));
                break;
            case ["give-scene"]:
                await Write(context, await ReceiveUpload<SceneUpload, SceneReceipt>(
                    context, upload => uploadValidator.StoreScene(upload, clientId, idempotencyKey, context.RequestAborted)));
                break;
            case ["like"]:
                var like = await Read<LikeData>(context);
                store.SetLike(like.scene_id ?? "", clientId, like.operation_type == "add");
                break;
            case ["fetched"]: store.CountDownload((await Read<DownloadCountInfo>(context)).scene_id ?? ""); break;
            default: context.Response.StatusCode = StatusCodes.Status404NotFound; break;
        }
    }

    /// <summary>
    /// Parses at most two uploads at a time. Each is first buffered on disk, so that a slow connection doesn't block the others.
    /// </summary>
    private async Task<TReceipt> ReceiveUpload<TUpload, TReceipt>(HttpContext context, Func<TUpload, Task<TReceipt>> handle)
        where TUpload : class
    {
        context.Request.EnableBuffering(MaxBytesInMemory);
        await context.Request.Body.DrainAsync(context.RequestAborted);
        context.Request.Body.Position = 0;
        await parsingSlots.WaitAsync(context.RequestAborted);
        try
        {
            var json = new byte[context.Request.Body.Length]; // parsing the stream directly would allocate twice as much for buffers
            await context.Request.Body.ReadExactlyAsync(json, context.RequestAborted);
            var upload = JsonSerializer.Deserialize<TUpload>(json, GalleryProtocol.Json);
            return await handle(upload ?? throw new UploadRejectedException("The request is empty"));
        }
        finally { parsingSlots.Release(); }
    }

    private Task HandleGet(HttpContext context, string[] parts, string? clientId)
    {
        switch (parts)
        {
            // Older games request screenshots without authorization. A gallery without a code word allows that, because it is public.
            case ["screenshots", var id] when clientId is not null || authenticator.HasNoCode: return SendScreenshots(context, id);
            case ["packs", var file]: return SendPack(context, file);
            // Games check for updates without authorization. They receive only the id of the newest item.
            case ["objects", .., "1", "0"] or ["scenes", .., "1", "0"] when clientId is null:
                return SendPage(context, parts, isUpdateCheck: true);
        }
        if (clientId is null) return SendError(context, StatusCodes.Status401Unauthorized, "The authorization is missing or wrong");
        switch (parts)
        {
            case ["objects" or "scenes", ..]: return SendPage(context, parts, isUpdateCheck: false);
            case ["object", var id]: return SendStoredUpload<Download.ActualDownloadData>(context, store.FindBody(Store.Kind.Thing, id));
            case ["scene", var id]: return SendStoredUpload<SceneUpload>(context, store.FindBody(Store.Kind.Scene, id));
        }
        context.Response.StatusCode = StatusCodes.Status404NotFound;
        return Task.CompletedTask;
    }

    /// <summary>Handles LIST/TYPE[/SUBTYPE]/COUNT[/OFFSET]. The type may be empty, and a subtype is never a number.</summary>
    private async Task SendPage(HttpContext context, string[] parts, bool isUpdateCheck)
    {
        var type = parts.ElementAtOrDefault(1) ?? "";
        var rest = parts.Skip(2).ToList();
        var subType = "";
        if (rest.Count > 0 && !int.TryParse(rest[0], out _))
        {
            subType = rest[0];
            rest.RemoveAt(0);
        }
        if (rest.Count is 0 or > 2 || !rest.TrueForAll(static number => int.TryParse(number, out var value) && value >= 0))
            throw new UploadRejectedException("The address has to end with COUNT or COUNT/OFFSET");
        var count = Math.Clamp(int.Parse(rest[0]), 1, MaxPageSize);
        var offset = rest.Count > 1 ? int.Parse(rest[1]) : 0;
        var isScenes = parts[0] == "scenes";
        var cards = isScenes
            ? store.List(Store.Kind.Scene, "", "", count, offset) : store.List(Store.Kind.Thing, type, subType, count, offset);
        try
        {
            var shown = isUpdateCheck
                ? cards.ConvertAll(static card => new Store.Card(card.Id, "", "", ArraySegment<byte>.Empty, 0, 0)) : cards;
            // Same JSON as GallerySceneData and Gallery, but with pictures as bytes: as strings they would take three times the memory.
            await (isScenes
                ? WritePage(context, shown.ConvertAll(static card => new
                {
                    scene_id = card.Id,
                    display_name = card.Name,
                    likes = $"{card.Likes}",
                    display_image = card.Thumbnail.AsMemory(),
                    downloads = $"{card.Downloads}",
                }))
                : WritePage(context, shown.ConvertAll(static card => new
                {
                    diy_object_id = card.Id,
                    display_name = card.Name,
                    display_image = card.Thumbnail.AsMemory(),
                    sub_type = card.SubType,
                })));
        }
        finally { cards.ForEach(static card => card.ReturnThumbnail()); }
    }

    private Task SendScreenshots(HttpContext context, string id)
    {
        var pictures = store.FindScreenshots(id) is { Length: > 0 } json
            ? JsonSerializer.Deserialize<List<string>>(json, GalleryProtocol.Json)! : [];
        return Write(context, new DisplayScreenShotsInfo
        {
            status = pictures.Count > 0 ? GalleryProtocol.Success : GalleryProtocol.Fail, data = new() { display_images = pictures },
        });
    }

    /// <summary>Sends a stored upload without parsing it.</summary>
    private static async Task SendStoredUpload<T>(HttpContext context, byte[]? body) where T : new()
    {
        if (body is null)
        {
            await Write(context, new Response<T> { status = GalleryProtocol.Fail });
            return;
        }
        context.Response.ContentType = "application/json";
        await context.Response.Body.WriteAsync("{\"status\":\"Success\",\"data\":"u8.ToArray(), context.RequestAborted);
        await context.Response.Body.WriteAsync(body, context.RequestAborted);
        await context.Response.Body.WriteAsync(",\"flag\":\"\"}"u8.ToArray(), context.RequestAborted);
    }

    private Task SendPack(HttpContext context, string name)
    {
        var file = new FileInfo(Path.Combine(packsFolder, Path.GetFileName(name)));
        if (name.StartsWith('.') || !file.Exists)
        {
            context.Response.StatusCode = StatusCodes.Status404NotFound;
            return Task.CompletedTask;
        }
        context.Response.ContentLength = file.Length;
        return context.Response.SendFileAsync(file.FullName, context.RequestAborted);
    }

    private static Task WritePage<T>(HttpContext context, List<T> items) =>
        Write(context, new Page<T> { status = items.Count > 0 ? GalleryProtocol.Success : GalleryProtocol.Fail, data = items });

    /// <summary>Reads a small request, such as a like. Its size is limited because any number of them may be read at once.</summary>
    private static async Task<T> Read<T>(HttpContext context) where T : class
    {
        context.Features.GetRequiredFeature<IHttpMaxRequestBodySizeFeature>().MaxRequestBodySize = MaxBytesInMemory;
        return await JsonSerializer.DeserializeAsync<T>(context.Request.Body, GalleryProtocol.Json, context.RequestAborted)
            ?? throw new UploadRejectedException("The request is empty");
    }

    private static Task Write<T>(HttpContext context, T reply)
    {
        context.Response.ContentType = "application/json";
        return JsonSerializer.SerializeAsync(context.Response.Body, reply, GalleryProtocol.Json, context.RequestAborted);
    }

    private static Task SendError(HttpContext context, int status, string message)
    {
        if (context.Response.HasStarted) return Task.CompletedTask;
        context.Response.StatusCode = status;
        return context.Response.WriteAsync(message);
    }

    /// <summary>Leaves signals such as Ctrl+C to the program that hosts the server.</summary>
    private sealed class NoLifetime : IHostLifetime
    {
        public Task WaitForStartAsync(CancellationToken cancel) => Task.CompletedTask;

        public Task StopAsync(CancellationToken cancel) => Task.CompletedTask;
    }
}

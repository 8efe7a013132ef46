using System.Text;
using Engine.Objects;
using Game.GalleryClient;

namespace Game.Gallery.Requests;

/// <summary>
/// Requests the pages of a list, one at a time. The first one is cached, and shown next time while the gallery is asked for changes.
/// </summary>
public sealed class FetchObjectsData : Component
{
    [Setup] private float timeoutWaitTime = 20;
    [Setup] private bool forcePull; // whether to wait for the gallery instead of showing the cached page

    private Routine? getRequest;

    /// <summary>Raised when a page is available. True means that it comes from the cache, and that the request is still running.</summary>
    internal event Action<List<GalleryItem>, bool>? onGalleryInfoFetchedEvent;

    /// <summary>Raised when the gallery can't be reached.</summary>
    public event Action? onNetworkErrorEvent;

    public bool isFetching => getRequest is { IsDone: false };

    /// <param name="offset">The number of items that were received before.</param>
    /// <param name="sub_type">The kind of objects; null for all.</param>
    internal void FetchDataForGallery(
        string fetchURL, OnlineGalleryGenerator.ObjectType fetchObjectType, int count, string authorizationCode, int offset,
        string? sub_type)
    {
        StopFetching();
        var address = string.IsNullOrWhiteSpace(sub_type)
            ? $"{fetchURL}/{fetchObjectType}/{count}/{offset}" : $"{fetchURL}/{fetchObjectType}/{sub_type}/{count}/{offset}";
        getRequest = StartRoutine(FetchData(address, authorizationCode, new CachedPage(fetchObjectType, sub_type), offset == 0));
    }

    public void StopFetching() => StopRoutine(getRequest);

    private IEnumerator<Wait> FetchData(string address, string authorizationCode, CachedPage cached, bool isFirst)
    {
        var request = new WebRequest(address, authorizationCode, timeoutWaitTime: timeoutWaitTime);
        try
        {
            if (isFirst && !forcePull)
            {
                var reading = cached.Read();
                yield return reading;
                if (reading.Result is not null) onGalleryInfoFetchedEvent.Raise(reading.Result, true);
            }
            yield return request.Reply;
        }
        finally { request.Abort(); }
        var reply = request.Reply.Result!;
        // Pages with photos have several megabytes.
        var page = Loads.Start(() => reply.IsSuccess ? GalleryItem.ReadPage(reply.Body, cached.IsForScene) : null);
        yield return page;
        if (page.Result is null)
        {
            onNetworkErrorEvent.Raise();
            yield break;
        }
        if (isFirst) cached.Replace(reply.Text);
        onGalleryInfoFetchedEvent.Raise(page.Result, false);
    }

    /// <summary>The cached first page of a list.</summary>
    private sealed record CachedPage(OnlineGalleryGenerator.ObjectType Type, string? SubType)
    {
        public string Tab => string.IsNullOrWhiteSpace(SubType) ? $"{Type}" : SubType;

        public bool IsForScene => Type == OnlineGalleryGenerator.ObjectType.Scene;

        public Load<List<GalleryItem>?> Read()
        {
            var text = Caching.GetCachedData(Tab) is [var first, ..] ? first : "";
            return Loads.Start(
                () => text != "" && GalleryItem.ReadPage(Encoding.UTF8.GetBytes(text), IsForScene) is { Count: > 0 } page ? page : null);
        }

        public void Replace(string text)
        {
            Caching.AddToCachingLibrary($"{Type}", text, SubType, isNew: true);
            Caching.SaveFilesToCache();
            if (IsForScene) UploadedObjectLibrary.ClearSceneDownloadCountData(); // the gallery's numbers contain these downloads now
        }
    }
}

using System.Text;
using Engine.Objects;
using Game.Post;

namespace Game.Gallery.Requests;

/// <summary>
/// Asks the gallery for the pages of a list, one at a time. The first one is kept: next time it is there at once, while the gallery is asked for what has changed.
/// </summary>
public sealed class FetchObjectsData : Component
{
    [Setup] private float timeoutWaitTime = 20;
    [Setup] private bool forcePull; // nothing is shown that may be out of date

    private Routine? getRequest;

    /// <summary>A page is there. If it comes from an earlier visit (true), the gallery is still being asked.</summary>
    internal event Action<List<GalleryItem>, bool>? onGalleryInfoFetchedEvent;

    /// <summary>Nobody answers.</summary>
    public event Action? onNetworkErrorEvent;

    public bool isFetching => getRequest is { IsDone: false };

    /// <param name="offset">How many things of the list are here already.</param>
    /// <param name="sub_type">The kind of things; nothing for all.</param>
    internal void FetchDataForGallery(string fetchURL, OnlineGalleryGenerator.ObjectType fetchObjectType, int count, string authorizationCode, int offset, string? sub_type)
    {
        StopFetching();
        var address = string.IsNullOrWhiteSpace(sub_type) ? $"{fetchURL}/{fetchObjectType}/{count}/{offset}" : $"{fetchURL}/{fetchObjectType}/{sub_type}/{count}/{offset}";
        getRequest = StartRoutine(FetchData(address, authorizationCode, new KeptPage(fetchObjectType, sub_type), offset == 0));
    }

    public void StopFetching() => StopRoutine(getRequest);

    private IEnumerator<Wait> FetchData(string address, string authorizationCode, KeptPage kept, bool isFirst)
    {
        var request = new WebRequest(address, authorizationCode, timeoutWaitTime: timeoutWaitTime);
        try
        {
            if (isFirst && !forcePull)
            {
                var known = kept.Read();
                yield return known;
                if (known.Result is not null) onGalleryInfoFetchedEvent.Raise(known.Result, true);
            }
            yield return request.Reply;
        }
        finally { request.Abort(); }
        var reply = request.Reply.Result!;
        var page = Loads.Start(() => reply.IsSuccess ? GalleryItem.ReadPage(reply.Body, kept.IsForScene) : null); // pages of photos weigh megabytes
        yield return page;
        if (page.Result is null)
        {
            onNetworkErrorEvent.Raise();
            yield break;
        }
        if (isFirst) kept.Replace(reply.Text);
        onGalleryInfoFetchedEvent.Raise(page.Result, false);
    }

    /// <summary>The first page of a list, as it lies among the player's data.</summary>
    private sealed record KeptPage(OnlineGalleryGenerator.ObjectType Type, string? SubType)
    {
        public string Tab => string.IsNullOrWhiteSpace(SubType) ? $"{Type}" : SubType;

        public bool IsForScene => Type == OnlineGalleryGenerator.ObjectType.Scene;

        public Load<List<GalleryItem>?> Read()
        {
            var text = Caching.GetCachedData(Tab) is [var first, ..] ? first : "";
            return Loads.Start(() => text != "" && GalleryItem.ReadPage(Encoding.UTF8.GetBytes(text), IsForScene) is { Count: > 0 } page ? page : null);
        }

        public void Replace(string text)
        {
            Caching.AddToCachingLibrary($"{Type}", text, SubType, isNew: true);
            Caching.SaveFilesToCache();
            if (IsForScene) UploadedObjectLibrary.ClearSceneDownloadCountData(); // the gallery has counted by now
        }
    }
}

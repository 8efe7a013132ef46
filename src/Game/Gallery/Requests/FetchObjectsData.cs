using Engine.Objects;

namespace Game.Gallery.Requests;

/// <summary>
/// Asks the gallery for the pages of a list, one at a time. The first one is kept: it is shown at once if nothing newer is there, and also when nobody answers.
/// </summary>
public sealed class FetchObjectsData : Component
{
    [Setup] private bool forcePull; // what is kept is only for when nobody answers

    private Routine? fetching;
    private Routine? asking;

    /// <summary>The page that came last; nothing if nobody answered.</summary>
    internal List<GalleryItem>? Page { get; private set; }

    /// <summary>That page comes from an earlier visit, so there may be more behind it.</summary>
    public bool IsKept { get; private set; }

    /// <param name="tab">Under this name the first page is kept.</param>
    internal Routine FetchDataForGallery(string address, string key, string tab, bool isFirst, bool isForScene)
    {
        StopFetching();
        return fetching = StartRoutine(Fetch(address, key, tab, isFirst, isForScene));
    }

    public void StopFetching()
    {
        StopRoutine(fetching);
        StopRoutine(asking); // or its answer would be taken for that to the next question
    }

    private IEnumerator<Wait> Fetch(string address, string key, string tab, bool isFirst, bool isForScene)
    {
        (Page, IsKept) = (null, isFirst && !forcePull && !OnlineGalleryUpdateChecker.CheckifShouldForcePull(tab));
        if (IsKept) yield return StartRoutine(ReadKept(tab, isForScene));
        if (Page is not null) yield break;
        yield return asking = StartRoutine(FetchData(address, key, tab, isFirst, isForScene));
        if (!isFirst || Page is not null) yield break;
        IsKept = true;
        yield return StartRoutine(ReadKept(tab, isForScene));
    }

    private IEnumerator<Wait> FetchData(string address, string key, string tab, bool isFirst, bool isForScene)
    {
        IsKept = false;
        var request = new WebRequest(address, key);
        try { yield return request.Reply; }
        finally { request.Abort(); }
        var reply = request.Reply.Result!;
        var page = Loads.Start(() => reply.IsSuccess ? GalleryItem.ReadPage(reply.Body, isForScene) : null); // pages of photos weigh megabytes
        yield return page;
        Page = page.Result;
        if (!isFirst || Page is null) yield break;
        Caching.AddToCachingLibrary(tab, reply.Text, isNew: true);
        if (isForScene) UploadedObjectLibrary.ClearSceneDownloadCountData(); // the gallery has counted by now
    }

    private IEnumerator<Wait> ReadKept(string tab, bool isForScene)
    {
        if (Caching.GetCachedData(tab) is not [var text, ..]) yield break;
        var page = Loads.Start(() => GalleryItem.ReadPage(System.Text.Encoding.UTF8.GetBytes(text), isForScene));
        yield return page;
        if (page.Result is { Count: > 0 }) Page = page.Result;
    }
}

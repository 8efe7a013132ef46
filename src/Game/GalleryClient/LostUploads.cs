using Backend;
using Engine.Objects;

namespace Game.GalleryClient;

/// <summary>
/// Finds uploads that a shared gallery has lost, because an older backup was restored or another gallery has taken its place.
/// They can then be uploaded again. Each place checks once when it opens.
/// </summary>
public sealed class LostUploads : Component
{
    private const int MaxBatchSize = 100; // limits the length of the address

    [Setup] private APIData apiData = null!;

    protected override void OnStarted()
    {
        if (!GalleryHost.IsShared) return; // the game's own gallery needn't start for this
        StartRoutine(Find(apiData, UploadedObjectLibrary.UnchangedUploadIds));
    }

    /// <param name="ids">The gallery's ids; null for what was never uploaded.</param>
    public static IEnumerator<Wait> Find(APIData apiData, IEnumerable<string?> ids)
    {
        foreach (var batch in ids.ToList().Chunk(MaxBatchSize))
        {
            var request = new WebRequest(
                $"{apiData.BrowseObjectAPI}//1/0?{GalleryProtocol.MissingIds}={string.Join(',', batch)}", apiData.AuthenticationCode);
            try { yield return request.Reply; }
            finally { request.Abort(); }
            UploadedObjectLibrary.MarkAsLost(request.Reply.Result!.MissingIds.Split(',', StringSplitOptions.RemoveEmptyEntries));
        }
    }
}

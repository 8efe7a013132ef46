using Backend;
using Engine.Objects;

namespace Game.Post;

/// <summary>
/// Finds out what the gallery lacks of all that this player gave: it may be another one than last time, or an older copy of it was put back.
/// Each place asks a shared gallery once, so that nothing is refused there as given already.
/// </summary>
public sealed class LostGifts : Component
{
    private const int MostAtOnce = 100; // an address has to be short

    [Setup] private APIData apiData = null!;

    protected override void OnStarted()
    {
        if (!GalleryHost.IsShared) return; // the own one needn't open for this
        StartRoutine(Find(apiData, UploadedObjectLibrary.Gifts));
    }

    /// <param name="ids">What the gallery calls them; nothing for what it was never given.</param>
    public static IEnumerator<Wait> Find(APIData apiData, IEnumerable<string?> ids)
    {
        foreach (var some in ids.ToList().Chunk(MostAtOnce))
        {
            var greeting = new WebRequest($"{apiData.BrowseObjectAPI}//1/0?{Wire.Missing}={string.Join(',', some)}", apiData.AuthenticationCode);
            try { yield return greeting.Reply; }
            finally { greeting.Abort(); }
            UploadedObjectLibrary.Miss(greeting.Reply.Result!.Missing.Split(',', StringSplitOptions.RemoveEmptyEntries));
        }
    }
}

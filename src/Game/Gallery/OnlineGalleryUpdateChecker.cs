using Engine.Objects;
using Game.Gallery.Requests;

namespace Game.Gallery;

/// <summary>
/// Looks once in a run whether the lists that are kept still begin with the newest. Then their first pages needn't be fetched again.
/// </summary>
public sealed class OnlineGalleryUpdateChecker : Component
{
    private static readonly Dictionary<string, bool> updateCheckerData = []; // by lists: whether there is something new
    private static bool hasCheckedForUpdates;

    [Setup] private APIData apiData = null!;
    [Setup] private List<string> fetchObjectTypesList = [];

    private Routine? checking;

    /// <summary>What was found out counts once: while the game runs, what is kept grows old again.</summary>
    public static bool CheckifShouldForcePull(string tab) => !updateCheckerData.Remove(tab, out var hasNews) || hasNews;

    [Operation]
    public void ActuallyInitializeUpdateChecker()
    {
        if (!hasCheckedForUpdates && checking is not { IsDone: false }) checking = StartRoutine(Check());
    }

    private IEnumerator<Wait> Check()
    {
        foreach (var tab in fetchObjectTypesList)
        {
            var isForScene = tab == nameof(OnlineGalleryGenerator.ObjectType.Scene);
            if (Caching.GetCachedData(tab) is not { } kept) continue;
            var request = new WebRequest(FindAddress(tab));
            try { yield return request.Reply; }
            finally { request.Abort(); }
            var newest = request.Reply.Result is { IsSuccess: true } reply ? GalleryItem.ReadPage(reply.Body, isForScene)?.FirstOrDefault() : null;
            updateCheckerData[tab] = newest is null || newest.Id != GalleryItem.ReadPage(System.Text.Encoding.UTF8.GetBytes(kept), isForScene)?.FirstOrDefault()?.Id;
        }
        hasCheckedForUpdates = true;
    }

    /// <summary>Asks for one thing, without a key: the answer is no more than its id.</summary>
    private string FindAddress(string tab) => tab switch
    {
        "Scene" => $"{apiData.BrowseSceneAPI}/{tab}/1/0",
        "Objects" or "Background" => $"{apiData.BrowseObjectAPI}/{tab}/1/0",
        _ => $"{apiData.GetImageBySubTypeAPI}/{FindCategory(tab)}/{tab}/1/0",
    };

    private static string FindCategory(string tab) => tab switch
    {
        "Small" or "Food" => "Objects",
        "Chair" or "Table" => "Furniture",
        "Outline" => "Character",
        "BG_Objects" => "Background",
        _ => "",
    };
}

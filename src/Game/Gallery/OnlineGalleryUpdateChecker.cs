using System.Text;
using Engine.Objects;
using Game.Post;

namespace Game.Gallery;

/// <summary>
/// Looks once in a run whether the lists that are kept still begin with the newest. Then nobody has to see that the gallery is asked once more.
/// The first one that a scene brings does it for all; later ones send whoever asks on to it.
/// </summary>
public sealed class OnlineGalleryUpdateChecker : Component
{
    private static readonly Dictionary<string, bool> updateCheckerData = []; // by lists: whether there is something new
    private static bool hasCheckedForUpdates;
    private static OnlineGalleryUpdateChecker? instance;

    [Setup] private APIData apiData = null!;
    [Setup] private List<string> fetchObjectTypesList = [];

    private Routine? checking;

    public static OnlineGalleryUpdateChecker? Instance => instance.Alive();

    protected override void OnCreated()
    {
        if (Instance is not null) return;
        instance = this;
        Object.KeepAcrossScenes();
    }

    /// <summary>Whether something new is to be expected. What was found out counts once: while the game runs, others give new things, and what is kept grows old again.</summary>
    public static bool CheckifShouldForcePull(string tab) => !updateCheckerData.Remove(tab, out var hasNews) || hasNews;

    [Operation]
    public void ActuallyInitializeUpdateChecker() => Instance?.Begin();

    private void Begin()
    {
        if (!hasCheckedForUpdates && checking is not { IsDone: false }) checking = StartRoutine(Check());
    }

    /// <summary>One list after the other. Whatever goes wrong counts as news.</summary>
    private IEnumerator<Wait> Check()
    {
        foreach (var currentObjectType in fetchObjectTypesList)
        {
            updateCheckerData[currentObjectType] = true;
            if (Caching.GetCachedData(currentObjectType) is not [var kept, ..]) continue; // a gallery that nobody has seen needn't open for this
            var request = new WebRequest(FindAddress(currentObjectType));
            try { yield return request.Reply; }
            finally { request.Abort(); }
            if (request.Reply.Result is not { IsSuccess: true } reply) continue;
            var newest = Loads.Start(() => (FindFirst(reply.Body, currentObjectType), FindFirst(Encoding.UTF8.GetBytes(kept), currentObjectType)));
            yield return newest;
            updateCheckerData[currentObjectType] = newest.Result is not ({ } there, { } here) || there != here;
        }
        hasCheckedForUpdates = true;
    }

    private static string? FindFirst(byte[] page, string tab) => GalleryItem.ReadPage(page, tab == nameof(OnlineGalleryGenerator.ObjectType.Scene))?.FirstOrDefault()?.Id;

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

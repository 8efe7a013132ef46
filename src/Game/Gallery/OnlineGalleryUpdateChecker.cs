using System.Text;
using Engine.Objects;
using Game.GalleryClient;

namespace Game.Gallery;

/// <summary>
/// Checks once per run whether the cached lists still begin with the newest items. If so, pages show no loading sign while they update.
/// Only the first instance does so, and stays loaded; later ones forward their calls to it.
/// </summary>
public sealed class OnlineGalleryUpdateChecker : Component
{
    private static readonly Dictionary<string, bool> updateCheckerData = []; // whether a list has changed, by its name
    private static bool hasCheckedForUpdates;
    private static OnlineGalleryUpdateChecker? instance;

    [Setup] private APIData apiData = null!;
    [Setup] private List<string> fetchObjectTypesList = [];

    private Routine? checkRoutine;

    public static OnlineGalleryUpdateChecker? Instance => instance.Alive();

    protected override void OnCreated()
    {
        if (Instance is not null) return;
        instance = this;
        Object.KeepAcrossScenes();
    }

    /// <summary>Whether a list may have changed. Each result counts only once, because other players go on uploading.</summary>
    public static bool CheckifShouldForcePull(string tab) => !updateCheckerData.Remove(tab, out var hasChanged) || hasChanged;

    [Operation]
    public void ActuallyInitializeUpdateChecker() => Instance?.Begin();

    private void Begin()
    {
        if (!hasCheckedForUpdates && checkRoutine is not { IsDone: false }) checkRoutine = StartRoutine(Check());
    }

    /// <summary>Checks one list after the other. If that fails, the list counts as changed.</summary>
    private IEnumerator<Wait> Check()
    {
        foreach (var currentObjectType in fetchObjectTypesList)
        {
            updateCheckerData[currentObjectType] = true;
            // The game's own gallery needn't start if nobody has seen it.
            if (Caching.GetCachedData(currentObjectType) is not [var cachedPage, ..]) continue;
            var request = new WebRequest(FindAddress(currentObjectType));
            try { yield return request.Reply; }
            finally { request.Abort(); }
            if (request.Reply.Result is not { IsSuccess: true } reply) continue;
            var ids = Loads.Start(
                () => (FindFirst(reply.Body, currentObjectType), FindFirst(Encoding.UTF8.GetBytes(cachedPage), currentObjectType)));
            yield return ids;
            updateCheckerData[currentObjectType] = ids.Result is not ({ } newestId, { } cachedId) || newestId != cachedId;
        }
        hasCheckedForUpdates = true;
    }

    private static string? FindFirst(byte[] page, string tab) =>
        GalleryItem.ReadPage(page, tab == nameof(OnlineGalleryGenerator.ObjectType.Scene))?.FirstOrDefault()?.Id;

    /// <summary>Returns the address of the list's newest item, which needs no authorization.</summary>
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

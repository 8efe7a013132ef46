using Engine.Objects;
using Engine.Storage;
using Game.GalleryClient;
using Game.UserScenes;

namespace Game.Gallery;

// Downloads the content packs that a scene needs.
public sealed partial class DIYSceneDownloader
{
    private const string HAS_DOWNLOADED_MODERN_HOME = "has_downloaded_modern_home";
    private const string HAS_DOWNLOADED_CITY_APARTMENT = "has_downloaded_city_apartment";
    private const string HAS_DOWNLOADED_VACATION_HOME = "has_downloaded_vacation_home";
    private const string HAS_DOWNLOADED_EMPTY_HOUSE5 = "has_downloaded_empty_house5";
    private const string HAS_DOWNLOADED_GROCERY_STORE_PACK = "has_downloaded_grocery_store_pack";

    // Scenes from older games don't name their packs. They can only need these.
    private static readonly OrderedDictionary<string, string> DefaultPacks = new()
    {
        ["Empty House 2"] = HAS_DOWNLOADED_MODERN_HOME, ["Grocery Store Pack"] = HAS_DOWNLOADED_GROCERY_STORE_PACK,
        ["Empty House 3"] = HAS_DOWNLOADED_CITY_APARTMENT,
        ["Empty House 4"] = HAS_DOWNLOADED_VACATION_HOME, ["Empty House 5"] = HAS_DOWNLOADED_EMPTY_HOUSE5,
    };

    /// <summary>
    /// Downloads one pack after the other. If one fails, its items are missing from the room until it has been downloaded.
    /// </summary>
    private IEnumerator<Wait> DownloadHomeDesignScenes(Transfer transfer, List<string>? dependencies)
    {
        foreach (var pack in dependencies is { Count: > 0 } named ? named.Distinct() : DefaultPacks.Keys)
        {
            if (transfer.IsCancelled) yield break;
            yield return StartRoutine(RemoteSceneDownloader.DownloadPack(pack));
            if (DefaultPacks.TryGetValue(pack, out var setting)) Settings.SetFlag(setting, true);
        }
    }
}

using System.Globalization;
using System.Text.Encodings.Web;
using System.Text.Json;
using System.Text.Json.Nodes;
using Backend;
using Engine.Objects;
using Game.App.Storing;

namespace Game.GalleryClient;

// The first page of each list, as the gallery sent it.
public sealed partial class Caching
{
    private const string JsonFileName = "CachingData.json";
    private const int numberOfAllowedCachingWrites = 1;
    private const float SaveDelay = 0.2f; // seconds; the first cards are about to appear

    private static readonly JsonSerializerOptions Json = new() { Encoder = JavaScriptEncoder.UnsafeRelaxedJsonEscaping };
    private static readonly Dictionary<string, CachedPages> cachingDataMap = []; // by the lists' names
    private static Caching? instance;

    [Setup] private int waitTimeInMinutes = 5;

    /// <summary>How many minutes a page counts as new. Only written into the file, for people who read it.</summary>
    public static int WaitTimeInMinutes { get; private set; } = 5;

    protected override void OnCreated()
    {
        instance = this;
        WaitTimeInMinutes = waitTimeInMinutes;
    }

    /// <summary>Caches a page, unless the list has one already.</summary>
    /// <param name="subType">The kind of objects, if the list contains only one kind.</param>
    /// <param name="isNew">Whether the page replaces an older one.</param>
    public static void AddToCachingLibrary(string tab, string page, string? subType = null, bool isNew = false)
    {
        var key = string.IsNullOrWhiteSpace(subType) ? tab : subType;
        var known = isNew ? null : Find(key);
        if (known?.Writes >= numberOfAllowedCachingWrites) return;
        cachingDataMap[key] = new CachedPages([.. known?.Texts ?? [], page], (known?.Writes ?? 0) + 1, DateTime.Now);
    }

    /// <summary>Returns the cached pages of a list, or null.</summary>
    public static List<string>? GetCachedData(string tab) => Find(tab) is { Texts: { Count: > 0 } texts } ? [.. texts] : null;

    public static void Remove(string tab)
    {
        cachingDataMap.Remove(tab);
        if (SerDes.Exists(GetFileName(tab), isPersistentData: true)) SerDes.Delete(GetFileName(tab));
    }

    /// <summary>Removes pages from memory that are saved on disk.</summary>
    public static void Clear()
    {
        foreach (var (tab, pages) in cachingDataMap)
            if (pages.IsWritten) cachingDataMap.Remove(tab);
    }

    /// <summary>Starts saving all new pages.</summary>
    public static void SerializeCachingData()
    {
        foreach (var (tab, pages) in cachingDataMap) Write(tab, pages);
    }

    /// <summary>Saves all new pages and scenes after a short delay, one list per frame.</summary>
    public static void SaveFilesToCache()
    {
        if (instance is { IsActiveAndEnabled: true, IsBeingDestroyed: false } caching) caching.StartRoutine(SaveOneByOne());
        else SerializeCachingData();
    }

    /// <summary>Saves all new pages and scenes without delay.</summary>
    [Operation]
    public void CallSerializeCachingData()
    {
        SerializeCachingData();
        SerializeDownloadScenesData();
        Clear();
    }

    private static IEnumerator<Wait> SaveOneByOne()
    {
        yield return Wait.Seconds(SaveDelay);
        foreach (var (tab, pages) in cachingDataMap.ToList())
        {
            Write(tab, pages);
            yield return Wait.Frame;
        }
        SerializeDownloadScenesData();
        Clear();
    }

    private static CachedPages? Find(string tab)
    {
        if (cachingDataMap.TryGetValue(tab, out var known)) return known;
        var saved = SerDes.FindRecord<CachingSaveData>(GetFileName(tab))?.cachingTabData;
        return saved?.cachingDataList is { } texts
            ? cachingDataMap[tab] = new CachedPages(texts, saved.numberOfCachingWrites, default, IsWritten: true) : null;
    }

    /// <summary>Removes something from the cached page of a list, because the gallery no longer has it or has another version.</summary>
    /// <param name="id">The gallery's id.</param>
    public static void RemoveFromPage(string tab, string id)
    {
        if (GetCachedData(tab) is not [var text, ..] || JsonText.Read<JsonObject>(text) is not { } page
            || page["data"] is not JsonArray cards)
            return;
        if (cards.RemoveAll(card => $"{card?["scene_id"] ?? card?["diy_object_id"]}" == id) == 0) return;
        AddToCachingLibrary(tab, page.ToJsonString(GalleryProtocol.Json), isNew: true);
        Write(tab, cachingDataMap[tab]);
    }

    private static string GetFileName(string tab) => $"{tab}_{JsonFileName}";

    private static void Write(string tab, CachedPages pages)
    {
        if (pages.IsWritten) return;
        var record = new CachingSaveData
        {
            cachingTabData = new CachingData { tabID = tab, cachingDataList = pages.Texts, numberOfCachingWrites = pages.Writes },
            lastDownloadedTime = pages.Time.AddMinutes(WaitTimeInMinutes).ToString(CultureInfo.CurrentCulture),
            originalDownloadTime = pages.Time.ToString(CultureInfo.CurrentCulture),
        };
        WriteInBackground(GetFileName(tab), record, () => cachingDataMap.GetValueOrDefault(tab) == pages, () => cachingDataMap.Remove(tab));
    }

    /// <summary>Serialises on another thread, because pages can have several megabytes.</summary>
    private static void WriteInBackground<T>(string file, T record, Func<bool> isCurrent, Action onWritten) =>
        Loads.Start(() => JsonSerializer.SerializeToUtf8Bytes(record, Json)).Then(content =>
        {
            if (!isCurrent()) return;
            SerDes.Serialize(file, content!, SerDes.EncodingType.Binary);
            onWritten();
        });

    public sealed class CachingSaveData
    {
        public CachingData? cachingTabData { get; set; }
        public string lastDownloadedTime { get; set; } = "";
        public string originalDownloadTime { get; set; } = "";
    }

    public sealed class CachingData
    {
        public string tabID { get; set; } = "";
        public List<string>? cachingDataList { get; set; }
        public int numberOfCachingWrites { get; set; }
    }

    private sealed record CachedPages(List<string> Texts, int Writes, DateTime Time, bool IsWritten = false);
}

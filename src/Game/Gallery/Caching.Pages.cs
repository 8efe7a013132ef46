/*
 * Keeps one page of text per tab in two places: a dictionary in memory and a JSON file for each
 * tab. A new page goes into memory only; SaveFilesToCache later writes it out and drops it from
 * memory once its file is written. Removing a tab clears both places. Write also serves the part
 * of the class that stores pictures.
 */
using System.Globalization;
using System.Text.Json;
using Engine.Objects;
using Game.App.Storing;

namespace Game.Gallery;

/// <summary>The first page of each list, as the gallery sent it.</summary>
public static partial class Caching
{
    private const string JsonFileName = "CachingData.json";
    private const int WaitTimeInMinutes = 5;

    private static readonly JsonSerializerOptions Json = new() { Encoder = System.Text.Encodings.Web.JavaScriptEncoder.UnsafeRelaxedJsonEscaping };
    private static readonly Dictionary<string, string> pages = []; // that aren't on the disk yet

    /// <summary>Takes the place of an earlier one, which would grow old.</summary>
    public static void AddToCachingLibrary(string tab, string page) => pages[tab] = page;

    /// <summary>
    /// An unsaved page wins over the file, which may be older. Null means that neither exists or
    /// that the file holds no page.
    /// </summary>
    public static string? GetCachedData(string tab) =>
        pages.GetValueOrDefault(tab) ?? (SerDes.Exists(FileOf(tab), isPersistentData: true)
            ? SerDes.Deserialize<CachingSaveData>(FileOf(tab), SerDes.EncodingType.JSON)?.cachingTabData?.cachingDataList?.FirstOrDefault()
            : null);

    public static void Remove(string tab)
    {
        pages.Remove(tab);
        if (SerDes.Exists(FileOf(tab), isPersistentData: true)) SerDes.Delete(FileOf(tab));
    }

    /// <summary>Writes the new pages. They can weigh megabytes, so they are put into words on another thread.</summary>
    public static void SaveFilesToCache()
    {
        foreach (var (tab, page) in pages)
        {
            // Read once, so that both times differ by exactly the wait: a page saved at 10:00 gets
            // 10:05 as lastDownloadedTime and 10:00 as originalDownloadTime.
            var now = DateTime.Now;
            var record = new CachingSaveData
            {
                cachingTabData = new CachingData { tabID = tab, cachingDataList = [page], numberOfCachingWrites = 1 },
                lastDownloadedTime = now.AddMinutes(WaitTimeInMinutes).ToString(CultureInfo.CurrentCulture), originalDownloadTime = now.ToString(CultureInfo.CurrentCulture),
            };
            Write(FileOf(tab), record, () => Forget(tab, page));
        }

        static void Forget(string tab, string written)
        {
            // A newer page may have been added while this one was being written. Comparing
            // references keeps that one for the next save.
            if (ReferenceEquals(pages.GetValueOrDefault(tab), written)) pages.Remove(tab);
        }
    }

    private static string FileOf(string tab) => $"{tab}_{JsonFileName}";

    private static void Write<T>(string file, T record, Action? onWritten = null) => Loads.Start(() => JsonSerializer.SerializeToUtf8Bytes(record, Json)).Then(content =>
    {
        // The content is JSON in UTF-8 bytes already, hence Binary here although the files are
        // read as JSON.
        SerDes.Serialize(file, content!, SerDes.EncodingType.Binary);
        onWritten?.Invoke();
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
}

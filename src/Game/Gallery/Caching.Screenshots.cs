/*
 * Remembers the gallery's picture answers for a few scenes, as one list that is read from its file
 * on first use and then stays in memory. Adding or forgetting a scene changes the list and
 * rewrites the whole file through Write, which serializes in the background.
 */
using Game.App.Storing;

namespace Game.Gallery;

/// <summary>The large pictures of the scenes that were looked at last.</summary>
public static partial class Caching
{
    private const string downloadedDisplayImagesJsonFileName = "downloadedDisplayImages.json";
    private const int DISPLAY_IMAGES_CACHE_SIZE = 6;

    private static List<DisplayImagesData>? displayImages; // the oldest first

    private static List<DisplayImagesData> DisplayImages => displayImages ??= SerDes.Exists(downloadedDisplayImagesJsonFileName, isPersistentData: true)
        ? SerDes.Deserialize<DisplayImagesCachingSaveData>(downloadedDisplayImagesJsonFileName, SerDes.EncodingType.JSON)?.displayImagesDataList ?? []
        : [];

    /// <summary>What the gallery answered when it was asked for them; empty if that isn't known any more.</summary>
    public static string GetDownloadedImagesFromCache(string sceneId) => DisplayImages.Find(scene => scene.sceneID == sceneId)?.imagesData ?? "";

    public static void AddDownloadedImagesCache(string sceneId, string images)
    {
        // A known scene keeps its first answer and its place, so the order is that of adding, not
        // of last use.
        if (DisplayImages.Exists(scene => scene.sceneID == sceneId)) return;
        // With six scenes stored, a seventh pushes out the one at index 0, the oldest.
        if (DisplayImages.Count == DISPLAY_IMAGES_CACHE_SIZE) DisplayImages.RemoveAt(0);
        DisplayImages.Add(new DisplayImagesData { sceneID = sceneId, imagesData = images });
        // Passes a copy, because the record is serialized on another thread while the list itself
        // may change.
        Write(downloadedDisplayImagesJsonFileName, new DisplayImagesCachingSaveData { displayImagesDataList = [.. DisplayImages] });
    }

    private static void ForgetImages(string sceneId)
    {
        // Without a match the file is left alone.
        if (DisplayImages.RemoveAll(scene => scene.sceneID == sceneId) > 0) Write(downloadedDisplayImagesJsonFileName, new DisplayImagesCachingSaveData { displayImagesDataList = [.. DisplayImages] });
    }

    public sealed class DisplayImagesCachingSaveData
    {
        public List<DisplayImagesData>? displayImagesDataList { get; set; }
    }

    public sealed class DisplayImagesData
    {
        public string sceneID { get; set; } = "";
        public string imagesData { get; set; } = "";
    }
}

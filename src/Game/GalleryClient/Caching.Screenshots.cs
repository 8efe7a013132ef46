using Game.App.Storing;

namespace Game.GalleryClient;

// The large pictures of the scenes that were viewed last.
public sealed partial class Caching
{
    private const string downloadedDisplayImagesJsonFileName = "downloadedDisplayImages.json";
    private const int DISPLAY_IMAGES_CACHE_SIZE = 6;

    private static List<DisplayImagesData>? displayImages; // the oldest first; null while they are only on disk

    private static List<DisplayImagesData> DisplayImages =>
        displayImages ??= SerDes.FindRecord<DisplayImagesCachingSaveData>(downloadedDisplayImagesJsonFileName)?.displayImagesDataList ?? [];

    /// <summary>Returns the gallery's response with a scene's pictures; empty if it isn't cached.</summary>
    public static string GetDownloadedImagesFromCache(string sceneId) =>
        DisplayImages.Find(scene => scene.sceneID == sceneId)?.imagesData ?? "";

    public static void AddDownloadedImagesCache(string sceneId, string images)
    {
        if (DisplayImages.Exists(scene => scene.sceneID == sceneId)) return;
        WriteImages(
            [.. DisplayImages.TakeLast(DISPLAY_IMAGES_CACHE_SIZE - 1), new DisplayImagesData { sceneID = sceneId, imagesData = images }]);
    }

    /// <summary>Removes the pictures of a scene that has changed.</summary>
    public static void RemoveImages(string sceneId)
    {
        if (DisplayImages.Exists(scene => scene.sceneID == sceneId)) WriteImages(DisplayImages.FindAll(scene => scene.sceneID != sceneId));
    }

    private static void WriteImages(List<DisplayImagesData> images)
    {
        displayImages = images;
        WriteInBackground(
            downloadedDisplayImagesJsonFileName, new DisplayImagesCachingSaveData { displayImagesDataList = images },
            () => displayImages == images, () => displayImages = null);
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

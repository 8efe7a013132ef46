using Backend.Records;
using Engine.Objects;
using Game.App.Storing;

namespace Game.GalleryClient;

/// <summary>
/// Caches the gallery's responses, to show them when it can't be reached. This part caches the cards of downloaded scenes.
/// </summary>
public sealed partial class Caching : Component
{
    private const string downloadedScenesJsonFileName = "downloadedSceneCachingData.json";
    private const string ScenesTab = "Scene"; // the name of the list that contains all scenes

    private static List<GallerySceneData>? downloadScenesData; // the newest last

    private static List<GallerySceneData> Scenes =>
        downloadScenesData ??= SerDes.FindRecord<SaveDownloadedScenesCachingData>(downloadedScenesJsonFileName)?.downloadedscenesDatalist
            ?? [];

    /// <summary>Returns the downloaded scenes, the newest last.</summary>
    public static List<GallerySceneData> GetDownloadedScenesData() => [.. Scenes];

    /// <summary>
    /// Adds a downloaded scene, and counts this download. In a known scene, only a picture's address is replaced by the picture.
    /// </summary>
    public static void AddDownloadedScenesToCache(GallerySceneData scene)
    {
        if (Scenes.Find(known => known.scene_id == scene.scene_id) is { } known)
        {
            if (!PNGDownloader.IsAddress(known.display_image)) return;
            known.display_image = scene.display_image;
        }
        else
        {
            if (long.TryParse(scene.downloads, out var downloads)) scene.downloads = $"{downloads + 1}";
            Scenes.Add(scene);
        }
        WriteScenes();
    }

    /// <summary>Saves the list of downloaded scenes and removes it from memory.</summary>
    public static void SerializeDownloadScenesData()
    {
        if (downloadScenesData is { Count: > 0 }) WriteScenes();
        downloadScenesData = null;
    }

    /// <summary>Removes a scene that was changed or deleted, its pictures, and its card on the cached page.</summary>
    public static void RemoveSceneFromCache(string sceneId)
    {
        if (string.IsNullOrWhiteSpace(sceneId)) return;
        if (Scenes.RemoveAll(known => known.scene_id == sceneId) > 0) WriteScenes();
        RemoveImages(sceneId);
        RemoveFromPage(ScenesTab, sceneId);
    }

    private static void WriteScenes() =>
        SerDes.Serialize(
            downloadedScenesJsonFileName, new SaveDownloadedScenesCachingData { downloadedscenesDatalist = Scenes },
            SerDes.EncodingType.JSON);

    public sealed class SaveDownloadedScenesCachingData
    {
        public List<GallerySceneData>? downloadedscenesDatalist { get; set; }
    }
}

using Backend.Records;
using Engine.Objects;
using Game.App.Storing;

namespace Game.Post;

/// <summary>Keeps what the gallery has told, so that it is found when nobody answers: here the cards of scenes that were fetched.</summary>
public sealed partial class Caching : Component
{
    private const string downloadedScenesJsonFileName = "downloadedSceneCachingData.json";
    private const string ScenesTab = "Scene"; // what the gallery calls them

    private static List<GallerySceneData>? downloadScenesData; // the newest last

    private static List<GallerySceneData> Scenes => downloadScenesData ??= SerDes.FindRecord<SaveDownloadedScenesCachingData>(downloadedScenesJsonFileName)?.downloadedscenesDatalist ?? [];

    /// <summary>The newest first.</summary>
    public static IEnumerable<GallerySceneData> GetDownloadedScenesData() => Scenes.AsEnumerable().Reverse();

    /// <summary>A scene is here now, which is one visit more than the gallery had told. Of one that is known, the picture itself takes the place of its address.</summary>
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

    /// <summary>Writes the list of fetched scenes, and forgets it until it is needed again.</summary>
    public static void SerializeDownloadScenesData()
    {
        if (downloadScenesData is { Count: > 0 }) WriteScenes();
        downloadScenesData = null;
    }

    /// <summary>A scene was changed or thrown away: what is kept of it is out of date.</summary>
    public static void RemoveSceneFromCache(string sceneId)
    {
        if (string.IsNullOrWhiteSpace(sceneId)) return;
        if (Scenes.RemoveAll(known => known.scene_id == sceneId) > 0) WriteScenes();
        ForgetImages(sceneId);
        ForgetOnPage(ScenesTab, sceneId);
    }

    private static void WriteScenes() => SerDes.Serialize(downloadedScenesJsonFileName, new SaveDownloadedScenesCachingData { downloadedscenesDatalist = Scenes }, SerDes.EncodingType.JSON);

    public sealed class SaveDownloadedScenesCachingData
    {
        public List<GallerySceneData>? downloadedscenesDatalist { get; set; }
    }
}

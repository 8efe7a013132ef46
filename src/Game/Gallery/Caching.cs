using Backend.Records;
using Game.App.Storing;

namespace Game.Gallery;

/// <summary>Keeps what the gallery has told, so that it is found when nobody answers: here the cards of scenes that were fetched.</summary>
public static partial class Caching
{
    private const string downloadedScenesJsonFileName = "downloadedSceneCachingData.json";

    private static List<SceneCard>? downloadScenesData;

    public static IReadOnlyList<SceneCard> GetDownloadedScenesData() => Scenes;

    private static List<SceneCard> Scenes => downloadScenesData ??= SerDes.Exists(downloadedScenesJsonFileName, isPersistentData: true)
        ? SerDes.Deserialize<SaveDownloadedScenesCachingData>(downloadedScenesJsonFileName, SerDes.EncodingType.JSON)?.downloadedscenesDatalist ?? []
        : [];

    /// <summary>A scene is here now. The newest stands first.</summary>
    public static void AddDownloadedScenesToCache(SceneCard scene)
    {
        Scenes.RemoveAll(known => known.scene_id == scene.scene_id);
        Scenes.Insert(0, scene);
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
        if (Scenes.RemoveAll(known => known.scene_id == sceneId) > 0) WriteScenes();
        ForgetImages(sceneId);
        Remove(nameof(OnlineGalleryGenerator.ObjectType.Scene));
    }

    private static void WriteScenes() => SerDes.Serialize(downloadedScenesJsonFileName, new SaveDownloadedScenesCachingData { downloadedscenesDatalist = Scenes }, SerDes.EncodingType.JSON);

    public sealed class SaveDownloadedScenesCachingData
    {
        public List<SceneCard>? downloadedscenesDatalist { get; set; }
    }
}

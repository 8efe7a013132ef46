using Engine.Drawing;
using Engine.Objects;
using Game.App.Navigation;
using Game.App.Storing;
using Game.Post;

namespace Game.UserScenes;

// Which scene is open, and what each is called. A scene is saved under the name that it was given first; what it is called today stands beside it.
public sealed partial class DIYSceneCoordinator
{
    internal const string DIY_SCENE_NAME_PREFIX = OwnScene.SavePrefix;
    private const string DIY_HOUSE_SCENE_NAME_PREFIX = OwnScene.HouseSavePrefix;
    private const string DIY_SCENE_NAME_SUFFIX = OwnScene.FileEnding;
    private const string DIY_SCENE_DISPLAY_NAME_DATA_FILE_NAME = "diySceneNameData.json";

    private static OrderedDictionary<string, string>? sceneNameToDisplayNameMap;

    /// <summary>The player has begun a new scene; names it.</summary>
    public static event Action<string>? OnSceneCreatedEvent;

    /// <summary>The name that the open scene is saved under, or that of the scene which is being given away.</summary>
    public static string CurrentDiySceneName { get => OwnScene.SaveName; private set => OwnScene.SaveName = value; }

    /// <summary>Pictures of the scene that is being given away: the small one first.</summary>
    public static List<Picture> CurrentDiySceneSprites { get; private set; } = [];

    public static void SetCurrentDIYSceneName(string name, bool isDiyHouse) => OwnScene.Announce(name, isDiyHouse);

    /// <summary>The open scene was furnished or painted anew: what the gallery has of it is out of date.</summary>
    internal static void MarkAsChanged()
    {
        if (UploadedObjectLibrary.IsUploaded(CurrentDiySceneName, isScene: true)) UploadedObjectLibrary.RemoveFromLibrary(CurrentDiySceneName, isScene: true);
    }

    /// <summary>What the player calls a scene.</summary>
    /// <param name="name">Its own name, or the one that it is saved under.</param>
    public static string GetDIYSceneDisplayName(string name)
    {
        var isHouse = name.Contains(DIY_HOUSE_SCENE_NAME_PREFIX, StringComparison.Ordinal);
        var scene = name.Replace(isHouse ? DIY_HOUSE_SCENE_NAME_PREFIX : DIY_SCENE_NAME_PREFIX, "", StringComparison.Ordinal);
        return sceneNameToDisplayNameMap?.GetValueOrDefault(scene) ?? scene;
    }

    /// <summary>A scene is called that, in small letters or large, or would share a picture with one that is.</summary>
    internal static bool IsTaken(string sceneName)
    {
        var (saveName, near) = (SaveNameOf(sceneName), DIYSceneSerializer.FindNamesThatShare(sceneName).ToHashSet(StringComparer.OrdinalIgnoreCase));
        return near.Any(PlaceName.IsReadyMade) || FindSavedScenes().Exists(near.Contains)
            || OwnScene.Exists(saveName) || UploadedObjectLibrary.IsUploaded(saveName, isScene: true);
    }

    internal static void AnnounceCreated(string name) => OnSceneCreatedEvent.Raise(name);

    /// <summary>What a scene is saved under.</summary>
    internal static string SaveNameOf(string sceneName) => $"{DIY_SCENE_NAME_PREFIX}{sceneName}";

    /// <summary>Its own name.</summary>
    internal static string SceneNameOf(string saveName) => saveName.Replace(DIY_SCENE_NAME_PREFIX, "", StringComparison.Ordinal);

    private static void SetDisplayName(string sceneName, string displayName)
    {
        (sceneNameToDisplayNameMap ??= [])[sceneName] = displayName;
        WriteDisplayNameDataToDisk();
    }

    private static void WriteDisplayNameDataToDisk()
    {
        var names = sceneNameToDisplayNameMap?.Select(static entry => new DisplayNameData { sceneName = entry.Key, displayName = entry.Value });
        SerDes.Serialize(DIY_SCENE_DISPLAY_NAME_DATA_FILE_NAME, new SerializedDisplayNameData { dataList = [.. names ?? []] }, SerDes.EncodingType.JSON);
    }

    private static void ReadDisplayNameDataFromDisk()
    {
        sceneNameToDisplayNameMap = [];
        var saved = SerDes.Deserialize<SerializedDisplayNameData>(DIY_SCENE_DISPLAY_NAME_DATA_FILE_NAME, SerDes.EncodingType.JSON);
        foreach (var name in saved?.dataList ?? []) sceneNameToDisplayNameMap.TryAdd(name.sceneName, name.displayName);
    }

    /// <summary>The file of all names that players gave. Scenes that are gone keep theirs.</summary>
    public sealed class SerializedDisplayNameData
    {
        public List<DisplayNameData>? dataList { get; set; }
    }

    /// <summary>What one scene is called.</summary>
    public sealed class DisplayNameData
    {
        public string sceneName { get; set; } = "";
        public string displayName { get; set; } = "";
    }
}

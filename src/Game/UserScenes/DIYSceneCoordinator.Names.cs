using Engine.Drawing;
using Engine.Objects;
using Game.App.Navigation;
using Game.App.Storing;
using Game.GalleryClient;

namespace Game.UserScenes;

// The names of own scenes. Files keep the scene name given first; a later name is only displayed, and saved in a file of its own.
public sealed partial class DIYSceneCoordinator
{
    internal const string DIY_SCENE_NAME_PREFIX = OwnScene.SavePrefix;
    private const string DIY_HOUSE_SCENE_NAME_PREFIX = OwnScene.HouseSavePrefix;
    private const string DIY_SCENE_NAME_SUFFIX = OwnScene.FileEnding;
    private const string DIY_SCENE_DISPLAY_NAME_DATA_FILE_NAME = "diySceneNameData.json";

    private static OrderedDictionary<string, string>? sceneNameToDisplayNameMap;

    /// <summary>Raised with the scene name when the player has begun a new scene.</summary>
    public static event Action<string>? OnSceneCreatedEvent;

    /// <summary>The save name of the open scene, or of the one that is being uploaded.</summary>
    public static string CurrentDiySceneName { get => OwnScene.SaveName; private set => OwnScene.SaveName = value; }

    /// <summary>The pictures of the scene that is being uploaded, the thumbnail first.</summary>
    public static List<Picture> CurrentDiySceneSprites { get; private set; } = [];

    public static void SetCurrentDIYSceneName(string name, bool isDiyHouse) => OwnScene.SetSaveName(name, isDiyHouse);

    /// <summary>Marks the gallery's copy of the open scene as out of date, after the player has changed furniture or walls.</summary>
    internal static void MarkAsChanged()
    {
        if (UploadedObjectLibrary.IsUploaded(CurrentDiySceneName, isScene: true))
            UploadedObjectLibrary.RemoveFromLibrary(CurrentDiySceneName, isScene: true);
    }

    /// <summary>Returns the name that the player sees.</summary>
    /// <param name="name">The scene name or the save name.</param>
    public static string GetDIYSceneDisplayName(string name)
    {
        var isHouse = name.Contains(DIY_HOUSE_SCENE_NAME_PREFIX, StringComparison.Ordinal);
        var scene = name.Replace(isHouse ? DIY_HOUSE_SCENE_NAME_PREFIX : DIY_SCENE_NAME_PREFIX, "", StringComparison.Ordinal);
        return sceneNameToDisplayNameMap?.GetValueOrDefault(scene) ?? scene;
    }

    /// <summary>Whether a scene has this name, ignoring case, or a name that leads to the same picture files.</summary>
    internal static bool IsTaken(string sceneName)
    {
        var saveName = GetSaveName(sceneName);
        var conflictingNames = DIYSceneSerializer.FindNamesSharingPictures(sceneName).ToHashSet(StringComparer.OrdinalIgnoreCase);
        return conflictingNames.Any(PlaceName.IsReadyMade) || FindSavedScenes().Exists(conflictingNames.Contains)
            || OwnScene.Exists(saveName) || UploadedObjectLibrary.IsUploaded(saveName, isScene: true);
    }

    internal static void AnnounceCreated(string name) => OnSceneCreatedEvent.Raise(name);

    /// <summary>Returns the save name of a scene, with which the names of its files begin.</summary>
    internal static string GetSaveName(string sceneName) => $"{DIY_SCENE_NAME_PREFIX}{sceneName}";

    /// <summary>Returns the scene name that belongs to a save name.</summary>
    internal static string GetSceneName(string saveName) => saveName.Replace(DIY_SCENE_NAME_PREFIX, "", StringComparison.Ordinal);

    private static void SetDisplayName(string sceneName, string displayName)
    {
        (sceneNameToDisplayNameMap ??= [])[sceneName] = displayName;
        WriteDisplayNameDataToDisk();
    }

    private static void WriteDisplayNameDataToDisk()
    {
        var names = sceneNameToDisplayNameMap?.Select(
            static entry => new DisplayNameData { sceneName = entry.Key, displayName = entry.Value });
        SerDes.Serialize(
            DIY_SCENE_DISPLAY_NAME_DATA_FILE_NAME, new SerializedDisplayNameData { dataList = [.. names ?? []] }, SerDes.EncodingType.JSON);
    }

    private static void ReadDisplayNameDataFromDisk()
    {
        sceneNameToDisplayNameMap = [];
        var saved = SerDes.Deserialize<SerializedDisplayNameData>(DIY_SCENE_DISPLAY_NAME_DATA_FILE_NAME, SerDes.EncodingType.JSON);
        foreach (var name in saved?.dataList ?? []) sceneNameToDisplayNameMap.TryAdd(name.sceneName, name.displayName);
    }

    /// <summary>The file of all display names. Those of deleted scenes stay in it.</summary>
    public sealed class SerializedDisplayNameData
    {
        public List<DisplayNameData>? dataList { get; set; }
    }

    /// <summary>The display name of a scene.</summary>
    public sealed class DisplayNameData
    {
        public string sceneName { get; set; } = "";
        public string displayName { get; set; } = "";
    }
}

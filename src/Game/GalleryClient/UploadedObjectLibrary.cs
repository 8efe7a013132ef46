using System.Text.Json.Serialization;
using Engine;
using Engine.Objects;
using Engine.Storage;
using Game.App.Storing;
using Game.WorldModel.DiyObjects;
using static Game.GalleryClient.ObjectDataToUpload;

namespace Game.GalleryClient;

/// <summary>
/// Saves which objects and scenes were uploaded or downloaded, and which scenes the player likes and has visited.
/// The key of an object is its name without the device's id, that of a scene "diy_" and its name.
/// </summary>
public static class UploadedObjectLibrary
{
    private const string JsonFileName = "UploadedObjectData";
    private const string likedScenesFileName = "liked-scenes.json";
    private const string playedScenesFileName = "played-scenes.json";
    private const string sceneDownloadsCountFileName = "downloaded-scenes-count-list.json";
    private const string GalleryKey = "GalleryID";
    private const long None = -1;

    private static OnlineRegistry objects = new();
    private static OnlineRegistry scenes = new();
    private static OrderedDictionary<string, long> likedSceneList = [];
    private static OrderedDictionary<string, long> sceneDownloadCountMapList = [];
    private static List<string> playedOnceList = [];
    private static bool isInitialized;

    /// <summary>
    /// Raised when the states of uploads have changed, because another gallery has answered or the gallery has lost some of them.
    /// </summary>
    public static event Action? OnGalleryChangedEvent;

    /// <summary>The keys of all objects made by other players.</summary>
    public static IEnumerable<string> DownloadedObjectKeys =>
        from entry in objects.Entries where entry.state == nameof(ObjectUploadingState.downloaded) select entry.inGameID;

    /// <summary>The gallery's ids of all uploads that haven't changed since.</summary>
    public static IEnumerable<string> UnchangedUploadIds =>
        from upload in objects.Entries.Concat(scenes.Entries)
        where upload.state == nameof(ObjectUploadingState.uploaded)
        select upload.onlineID;

    /// <summary>Reads the files, unless that has happened already.</summary>
    public static void Initialize()
    {
        if (isInitialized) return;
        isInitialized = true;
        DIYObject.onDiyObjectDeletedStaticEvent += static deleted =>
            DeleteFromLibrary(DIYObjectLibrary.GetNameWithoutDeviceId(deleted.Name), isScene: false);
        Log.Info("Initalizing UploadedObjectLibrary");
        var saved = Read<UploadedObjectSaveData>(JsonFileName);
        objects = new OnlineRegistry(saved.uploadedObjectsData);
        scenes = new OnlineRegistry(saved.uploadedScenesData);
        var liked = Read<LikedSceneList>(likedScenesFileName);
        likedSceneList = ZipCounts(liked.likedScenesKey, liked.likeCountValue);
        playedOnceList = Read<PlayedOnceList>(playedScenesFileName).playedScenes ?? [];
        var counts = Read<SceneDownloadCountLists>(sceneDownloadsCountFileName);
        sceneDownloadCountMapList = ZipCounts(counts.sceneOnlineID, counts.downloadCount);
    }

    // ---- objects and scenes

    /// <summary>Adds an object or a scene that was uploaded or downloaded.</summary>
    /// <param name="state">The name of an <see cref="ObjectDataToUpload.ObjectUploadingState"/>; null means uploaded.</param>
    /// <param name="version">Identifies what was downloaded, to detect when its maker uploads a newer version.</param>
    public static void AddToLibrary(string key, string onlineID, string? state, bool isScene, string? version = null)
    {
        if (GetRegistry(isScene).Find(key) is { } known)
        {
            if (isScene) return;
            known.state = nameof(ObjectUploadingState.uploaded);
        }
        else GetRegistry(isScene).Add(key, onlineID, state ?? nameof(ObjectUploadingState.uploaded), version);
        WriteRegistries();
    }

    /// <summary>Saves that the gallery has accepted an upload, perhaps under a new id.</summary>
    public static void SetUploaded(string key, string onlineID, bool isScene)
    {
        var elsewhere = GetRegistry(isScene).Find(key)?.elsewhere;
        GetRegistry(isScene).Remove(key);
        GetRegistry(isScene).Add(key, onlineID, nameof(ObjectUploadingState.uploaded), elsewhere: elsewhere);
        WriteRegistries();
        Settings.Delete(GetIdempotencySetting(key, isScene));
    }

    /// <summary>
    /// Returns the idempotency key for an upload that has no id yet; empty if it has one.
    /// It stays the same until the gallery's response arrives, so that a repeated upload isn't stored twice.
    /// </summary>
    public static string GetIdempotencyKey(string key, bool isScene)
    {
        if (GetOnlineObjectID(key, isScene) is { Length: > 0 }) return "";
        var setting = GetIdempotencySetting(key, isScene);
        if (!Settings.Has(setting))
        {
            Settings.SetText(setting, $"{Guid.NewGuid()}");
            Settings.Flush();
        }
        return Settings.GetText(setting);
    }

    /// <summary>
    /// Separates a downloaded object from its id, because its maker has uploaded a new version.
    /// If the player uploads a house that contains it, it is uploaded as a new object.
    /// </summary>
    public static void DetachFromGallery(string onlineID)
    {
        if (objects.KeyOf(onlineID) is not { } key) return;
        objects.Remove(key);
        objects.Add(key, "", nameof(ObjectUploadingState.insert));
    }

    /// <summary>Marks an upload as changed, so that it can be uploaded again.</summary>
    public static void RemoveFromLibrary(string key, bool isScene)
    {
        if (IsMadeByOthers(key, isScene)) return;
        if (GetRegistry(isScene).Find(key) is { } entry) MarkAsChanged(entry);
        WriteRegistries();
    }

    /// <summary>Removes an object or scene that the player has deleted.</summary>
    public static void DeleteFromLibrary(string key, bool isScene)
    {
        if (GetRegistry(isScene).Remove(key)) WriteRegistries();
        if (isScene) scenes.RemoveOnlineID(key);
        Settings.Delete(GetIdempotencySetting(key, isScene));
    }

    /// <summary>Marks an object or scene as changed because it was renamed. Its key stays the same.</summary>
    public static void SetInGameID(string oldKey, string newName, bool isScene)
    {
        if (isScene || newName != oldKey) RemoveFromLibrary(oldKey, isScene);
    }

    public static string? GetState(string key, bool isScene) => GetRegistry(isScene).Find(key)?.state;

    /// <summary>Whether the player can upload the object or scene, because it is new or has changed since its last upload.</summary>
    public static bool CanBeUploaded(string key, bool isScene) => GetState(key, isScene) is null or nameof(ObjectUploadingState.update);

    /// <summary>Whether the object or scene was uploaded or downloaded.</summary>
    public static bool IsUploaded(string key, bool isScene) => GetRegistry(isScene).Find(key) is not null;

    public static string? GetOnlineObjectID(string key, bool isScene) => GetRegistry(isScene).Find(key)?.onlineID;

    /// <summary>Returns the version that was downloaded; null for the player's own objects.</summary>
    public static string? GetVersion(string onlineID) => objects.KeyOf(onlineID) is { } key ? objects.Find(key)?.version : null;

    public static string? GetInGameID(string onlineID, bool isScene) => GetRegistry(isScene).KeyOf(onlineID);

    /// <summary>Whether the object or scene with this id exists here, because it was uploaded or downloaded.</summary>
    public static bool IsDownloaded(string onlineID, bool isScene) => GetRegistry(isScene).HasOnlineID(onlineID);

    public static bool IsDownloadedByName(string key, bool isScene) =>
        GetOnlineObjectID(key, isScene) is { } id && !string.IsNullOrWhiteSpace(id) && IsDownloaded(id, isScene);

    /// <summary>Whether another player made this scene, so that the menu of own scenes leaves it out.</summary>
    public static bool CheckIsDownloadedForDIYScenesMenu(string sceneKey) => IsMadeByOthers(sceneKey, isScene: true);

    /// <summary>Whether the player has uploaded this scene.</summary>
    public static bool IsActuallyUploaded(string sceneKey) =>
        GetState(sceneKey, isScene: true) is nameof(ObjectUploadingState.uploaded) or nameof(ObjectUploadingState.update);

    /// <summary>
    /// Checks which gallery has answered. If it isn't the same as before, its own entries are restored, and all others count as changed
    /// and can be uploaded again. Objects by other players are then uploaded with the houses that contain them.
    /// </summary>
    public static void HandleGalleryIdentity(string gallery)
    {
        var known = Settings.GetText(GalleryKey);
        if (gallery == "" || gallery == known) return;
        Settings.SetText(GalleryKey, gallery);
        if (known == "")
        {
            Settings.Flush();
            return;
        }
        Initialize();
        objects.SwitchGallery(known, gallery, GetStateInOtherGallery);
        scenes.SwitchGallery(
            known, gallery, static state => state is nameof(ObjectUploadingState.downloaded) ? state : nameof(ObjectUploadingState.update));
        DataFile.WriteTogether(() =>
        {
            WriteRegistries();
            Settings.Flush(); // if a crash came between the two, ids of one gallery would be taken for those of the other
        });
        OnGalleryChangedEvent.Raise();
    }

    /// <summary>Marks uploads that the gallery has lost, so that they can be uploaded again.</summary>
    public static void MarkAsLost(IReadOnlyCollection<string> onlineIDs)
    {
        var lost = onlineIDs.Select(static id => objects.Find(objects.KeyOf(id)) ?? scenes.Find(scenes.KeyOf(id)))
            .OfType<UploadedObjectData>().ToList();
        foreach (var upload in lost) upload.state = GetStateInOtherGallery(upload.state);
        if (lost.Count == 0) return;
        WriteRegistries();
        OnGalleryChangedEvent.Raise();
    }

    // ---- likes, visits and numbers of downloads

    /// <param name="count">The scene's number of likes, including this one.</param>
    public static void AddLikedScene(string onlineID, long count)
    {
        likedSceneList[onlineID] = count;
        WriteLikes();
    }

    public static void RemoveLikedScene(string onlineID)
    {
        if (likedSceneList.Remove(onlineID)) WriteLikes();
    }

    /// <summary>Returns the number of likes that was shown when the player liked the scene; -1 if the player doesn't like it.</summary>
    public static long IsSceneLiked(string onlineID) => likedSceneList.GetValueOrDefault(onlineID, None);

    /// <param name="count">The scene's number of downloads, including this one.</param>
    public static void AddSceneDownloadCount(string onlineID, long count)
    {
        sceneDownloadCountMapList[onlineID] = count;
        WriteDownloads();
    }

    /// <summary>Returns the last known number of downloads, or -1.</summary>
    public static long GetDownloadCount(string onlineID) => sceneDownloadCountMapList.GetValueOrDefault(onlineID, None);

    public static void ClearSceneDownloadCountData()
    {
        sceneDownloadCountMapList.Clear();
        WriteDownloads();
    }

    public static void AddPlayedScene(string onlineID)
    {
        if (IsPlayedOnce(onlineID)) return;
        playedOnceList.Add(onlineID);
        WritePlayed();
    }

    public static void RemovePlayedScene(string onlineID)
    {
        if (playedOnceList.Remove(onlineID)) WritePlayed();
    }

    public static bool IsPlayedOnce(string onlineID) => playedOnceList.Contains(onlineID);

    /// <summary>Marks an upload as changed, in other galleries as well. Objects by other players keep their state.</summary>
    private static void MarkAsChanged(UploadedObjectData entry)
    {
        if (entry.state != nameof(ObjectUploadingState.downloaded)) entry.state = nameof(ObjectUploadingState.update);
        foreach (var copy in entry.elsewhere?.Values.ToList() ?? [])
            if (copy.state == nameof(ObjectUploadingState.uploaded)) copy.state = nameof(ObjectUploadingState.update);
    }

    /// <summary>Returns the state of an object in a gallery that doesn't know it.</summary>
    private static string GetStateInOtherGallery(string state) =>
        state is nameof(ObjectUploadingState.downloaded) or nameof(ObjectUploadingState.insert)
            ? nameof(ObjectUploadingState.insert) : nameof(ObjectUploadingState.update);

    private static OnlineRegistry GetRegistry(bool isScene) => isScene ? scenes : objects;

    // Players' settings contain these names.
    private static string GetIdempotencySetting(string key, bool isScene) => $"Gift:{(isScene ? "Scene" : "Thing")}:{key}";

    /// <summary>
    /// Whether another player made the object or scene. Unlike <see cref="IsDownloaded"/>, this is false for the player's own uploads.
    /// </summary>
    private static bool IsMadeByOthers(string key, bool isScene) => GetState(key, isScene) == nameof(ObjectUploadingState.downloaded);

    /// <summary>Combines keys and counts by their positions. Surplus values of a damaged file are ignored.</summary>
    private static OrderedDictionary<string, long> ZipCounts(List<string>? keys, List<long>? counts)
    {
        var pairs = new OrderedDictionary<string, long>();
        foreach (var (key, count) in (keys ?? []).Zip(counts ?? [])) pairs.TryAdd(key, count);
        return pairs;
    }

    private static T Read<T>(string fileName) where T : class, new() => SerDes.FindRecord<T>(fileName) ?? new T();

    private static void WriteRegistries() =>
        Write(JsonFileName, new UploadedObjectSaveData { uploadedObjectsData = objects.Entries, uploadedScenesData = scenes.Entries });

    private static void WriteLikes() =>
        Write(likedScenesFileName, new LikedSceneList
        {
            likedScenesKey = [.. likedSceneList.Keys], likeCountValue = [.. likedSceneList.Values],
        });

    private static void WriteDownloads() =>
        Write(sceneDownloadsCountFileName, new SceneDownloadCountLists
        {
            sceneOnlineID = [.. sceneDownloadCountMapList.Keys], downloadCount = [.. sceneDownloadCountMapList.Values],
        });

    private static void WritePlayed() => Write(playedScenesFileName, new PlayedOnceList { playedScenes = playedOnceList });

    private static void Write(string fileName, object record) => SerDes.Serialize(fileName, record, SerDes.EncodingType.JSON);

    /// <summary>The entry of an object or scene in one gallery.</summary>
    public class OnlineCopy
    {
        public string onlineID { get; set; } = "";

        /// <summary>The name of an <see cref="ObjectDataToUpload.ObjectUploadingState"/>.</summary>
        public string state { get; set; } = "";

        [JsonIgnore(Condition = JsonIgnoreCondition.WhenWritingNull)]
        public string? version { get; set; }
    }

    /// <summary>An object or scene, with its entry in the current gallery.</summary>
    public sealed class UploadedObjectData : OnlineCopy
    {
        [JsonPropertyOrder(-1)]
        public string inGameID { get; set; } = "";

        /// <summary>The entries in galleries that were used before, by their identities.</summary>
        [JsonIgnore(Condition = JsonIgnoreCondition.WhenWritingNull)]
        public Dictionary<string, OnlineCopy>? elsewhere { get; set; }
    }

    /// <summary>The file of all objects and scenes.</summary>
    public sealed class UploadedObjectSaveData
    {
        public List<UploadedObjectData>? uploadedObjectsData { get; set; }
        public List<UploadedObjectData>? uploadedScenesData { get; set; }
    }

    /// <summary>The file of scenes that the player likes, with the number of likes of each.</summary>
    public sealed class LikedSceneList
    {
        public List<string>? likedScenesKey { get; set; }
        public List<long>? likeCountValue { get; set; }
    }

    /// <summary>The file of other players' scenes that the player has visited.</summary>
    public sealed class PlayedOnceList
    {
        public List<string>? playedScenes { get; set; }
    }

    /// <summary>The file of the scenes' numbers of downloads.</summary>
    public sealed class SceneDownloadCountLists
    {
        public List<string>? sceneOnlineID { get; set; }
        public List<long>? downloadCount { get; set; }
    }
}

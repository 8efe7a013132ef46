using System.Text.Json.Serialization;
using Engine;
using Engine.Objects;
using Engine.Storage;
using Game.App.Storing;
using Game.WorldModel.Made;
using static Game.Post.ObjectDataToUpload;

namespace Game.Post;

/// <summary>
/// Remembers what links things and scenes here with those in the gallery: what was given or fetched, and which scenes the player likes and has played.
/// Things go by their names without their maker, scenes by "diy_" and their names.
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
    private static bool initialized;

    /// <summary>Another gallery answers than before: what can be given is different now.</summary>
    public static event Action? OnGalleryChangedEvent;

    /// <summary>The keys of all things that others made.</summary>
    public static IEnumerable<string> FetchedThings => from thing in objects.Entries where thing.state == nameof(ObjectUploadingState.downloaded) select thing.inGameID;

    /// <summary>The gallery's ids for all that it has as it is here.</summary>
    public static IEnumerable<string> Gifts => from gift in objects.Entries.Concat(scenes.Entries) where gift.state == nameof(ObjectUploadingState.uploaded) select gift.onlineID;

    /// <summary>Reads all files, once a run.</summary>
    public static void Initialize()
    {
        if (initialized) return;
        initialized = true;
        DIYObject.onDiyObjectDeletedStaticEvent += static thing => DeleteFromLibrary(DIYObjectLibrary.GetNameWithoutDeviceId(thing.Name), isScene: false);
        Log.Info("Initalizing UploadedObjectLibrary");
        var saved = Read<UploadedObjectSaveData>(JsonFileName);
        (objects, scenes) = (new OnlineRegistry(saved.uploadedObjectsData), new OnlineRegistry(saved.uploadedScenesData));
        var liked = Read<LikedSceneList>(likedScenesFileName);
        likedSceneList = Pair(liked.likedScenesKey, liked.likeCountValue);
        playedOnceList = Read<PlayedOnceList>(playedScenesFileName).playedScenes ?? [];
        var counts = Read<SceneDownloadCountLists>(sceneDownloadsCountFileName);
        sceneDownloadCountMapList = Pair(counts.sceneOnlineID, counts.downloadCount);
    }

    // ---- things and scenes

    /// <summary>It is in the gallery from now on, or came from there.</summary>
    /// <param name="state">An <see cref="ObjectDataToUpload.ObjectUploadingState"/>; given by this player, if left out.</param>
    /// <param name="version">Tells what others made from what they make of it later.</param>
    public static void AddToLibrary(string key, string onlineID, string? state, bool isScene, string? version = null)
    {
        if (RegistryOf(isScene).Find(key) is { } known)
        {
            if (isScene) return;
            known.state = nameof(ObjectUploadingState.uploaded);
        }
        else RegistryOf(isScene).Add(key, onlineID, state ?? nameof(ObjectUploadingState.uploaded), version);
        WriteRegistries();
    }

    /// <summary>The gallery has taken it as it is here now, perhaps as something new.</summary>
    public static void SetGiven(string key, string onlineID, bool isScene)
    {
        var elsewhere = RegistryOf(isScene).Find(key)?.elsewhere;
        RegistryOf(isScene).Remove(key);
        RegistryOf(isScene).Add(key, onlineID, nameof(ObjectUploadingState.uploaded), elsewhere: elsewhere);
        WriteRegistries();
        Settings.Delete(MarkOf(key, isScene));
    }

    /// <summary>What the gallery is to know a gift by that has no id there. It is kept until the gallery's answer is here: whoever never hears it sends the same gift again, and no second one.</summary>
    public static string MarkGift(string key, bool isScene)
    {
        if (GetOnlineObjectID(key, isScene) is { Length: > 0 }) return "";
        var mark = MarkOf(key, isScene);
        if (!Settings.Has(mark))
        {
            Settings.SetText(mark, $"{Guid.NewGuid()}");
            Settings.Flush();
        }
        return Settings.GetText(mark);
    }

    /// <summary>Whoever made this thing has changed it, and the gallery has only the new one. The one that is here goes its own way, and along with houses like one from another gallery.</summary>
    public static void LetGo(string onlineID)
    {
        if (objects.KeyOf(onlineID) is not { } key) return;
        objects.Remove(key);
        objects.Add(key, "", nameof(ObjectUploadingState.insert));
    }

    /// <summary>It was changed here, so the gallery's copy is out of date.</summary>
    public static void RemoveFromLibrary(string key, bool isScene)
    {
        if (IsFetched(key, isScene)) return;
        if (RegistryOf(isScene).Find(key) is { } entry) MarkAsChanged(entry);
        WriteRegistries();
    }

    /// <summary>It is gone from here, and has nothing to do with the gallery any more.</summary>
    public static void DeleteFromLibrary(string key, bool isScene)
    {
        if (RegistryOf(isScene).Remove(key)) WriteRegistries();
        if (isScene) scenes.ForgetOnlineID(key);
        Settings.Delete(MarkOf(key, isScene));
    }

    /// <summary>It is shown under another name. It keeps its key.</summary>
    public static void SetInGameID(string oldKey, string newName, bool isScene)
    {
        if (isScene || newName != oldKey) RemoveFromLibrary(oldKey, isScene);
    }

    public static string? GetState(string key, bool isScene) => RegistryOf(isScene).Find(key)?.state;

    /// <summary>The gallery has it too, whoever made it.</summary>
    public static bool IsUploaded(string key, bool isScene) => RegistryOf(isScene).Find(key) is not null;

    public static string? GetOnlineObjectID(string key, bool isScene) => RegistryOf(isScene).Find(key)?.onlineID;

    /// <summary>What the gallery had when it was fetched; nothing for what the player gave.</summary>
    public static string? GetVersion(string onlineID) => objects.KeyOf(onlineID) is { } key ? objects.Find(key)?.version : null;

    public static string? GetInGameID(string onlineID, bool isScene) => RegistryOf(isScene).KeyOf(onlineID);

    /// <summary>What the gallery knows by this id is here, given or fetched.</summary>
    public static bool IsDownloaded(string onlineID, bool isScene) => RegistryOf(isScene).HasOnlineID(onlineID);

    public static bool IsDownloadedByName(string key, bool isScene) => GetOnlineObjectID(key, isScene) is { } id && !string.IsNullOrWhiteSpace(id) && IsDownloaded(id, isScene);

    /// <summary>Scenes of others are found in the gallery, not among the player's own.</summary>
    public static bool CheckIsDownloadedForDIYScenesMenu(string sceneKey) => IsFetched(sceneKey, isScene: true);

    /// <summary>The player gave this scene.</summary>
    public static bool IsActuallyUploaded(string sceneKey) =>
        GetState(sceneKey, isScene: true) is nameof(ObjectUploadingState.uploaded) or nameof(ObjectUploadingState.update);

    /// <summary>
    /// A gallery has answered. If it isn't the one that answered before, what it has counts again. All else counts as changed, and can be given once more;
    /// toys that others made go along with the houses in which they stand.
    /// </summary>
    public static void Meet(string gallery)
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
        objects.Move(known, gallery, StateElsewhere);
        scenes.Move(known, gallery, static state => state is nameof(ObjectUploadingState.downloaded) ? state : nameof(ObjectUploadingState.update));
        DataFile.WriteTogether(() =>
        {
            WriteRegistries();
            Settings.Flush(); // apart, a killed game would take the ids of one gallery for those of the other
        });
        OnGalleryChangedEvent.Raise();
    }

    /// <summary>The gallery is the same, and yet it never had these: they can be given once more.</summary>
    public static void Miss(IReadOnlyCollection<string> onlineIDs)
    {
        var lost = onlineIDs.Select(static id => objects.Find(objects.KeyOf(id)) ?? scenes.Find(scenes.KeyOf(id))).OfType<UploadedObjectData>().ToList();
        foreach (var gift in lost) gift.state = StateElsewhere(gift.state);
        if (lost.Count == 0) return;
        WriteRegistries();
        OnGalleryChangedEvent.Raise();
    }

    // ---- likes, visits and how often others fetched a scene

    /// <param name="count">How many likes the scene has now.</param>
    public static void AddLikedScene(string onlineID, long count)
    {
        likedSceneList[onlineID] = count;
        WriteLikes();
    }

    public static void RemoveLikedScene(string onlineID)
    {
        if (likedSceneList.Remove(onlineID)) WriteLikes();
    }

    /// <summary>The number of likes that was shown when the player liked the scene; -1 if the player doesn't.</summary>
    public static long IsSceneLiked(string onlineID) => likedSceneList.GetValueOrDefault(onlineID, None);

    /// <param name="count">How often the scene has been fetched, this player included.</param>
    public static void AddSceneDownloadCount(string onlineID, long count)
    {
        sceneDownloadCountMapList[onlineID] = count;
        WriteDownloads();
    }

    /// <summary>What was counted last; -1 if nothing was.</summary>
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

    /// <summary>What others made is never given again.</summary>
    private static void MarkAsChanged(UploadedObjectData entry)
    {
        if (entry.state != nameof(ObjectUploadingState.downloaded)) entry.state = nameof(ObjectUploadingState.update);
        foreach (var copy in entry.elsewhere?.Values.ToList() ?? [])
            if (copy.state == nameof(ObjectUploadingState.uploaded)) copy.state = nameof(ObjectUploadingState.update);
    }

    /// <summary>What becomes of a state where a thing isn't known.</summary>
    private static string StateElsewhere(string state) =>
        state is nameof(ObjectUploadingState.downloaded) or nameof(ObjectUploadingState.insert) ? nameof(ObjectUploadingState.insert) : nameof(ObjectUploadingState.update);

    private static OnlineRegistry RegistryOf(bool isScene) => isScene ? scenes : objects;

    private static string MarkOf(string key, bool isScene) => $"Gift:{(isScene ? "Scene" : "Thing")}:{key}";

    private static bool IsFetched(string key, bool isScene) => GetState(key, isScene) == nameof(ObjectUploadingState.downloaded);

    /// <summary>A count belongs to the key at the same place. What a damaged file has too much of belongs to nothing.</summary>
    private static OrderedDictionary<string, long> Pair(List<string>? keys, List<long>? counts)
    {
        var pairs = new OrderedDictionary<string, long>();
        foreach (var (key, count) in (keys ?? []).Zip(counts ?? [])) pairs.TryAdd(key, count);
        return pairs;
    }

    private static T Read<T>(string fileName) where T : class, new() => SerDes.FindRecord<T>(fileName) ?? new T();

    private static void WriteRegistries() => Write(JsonFileName, new UploadedObjectSaveData { uploadedObjectsData = objects.Entries, uploadedScenesData = scenes.Entries });

    private static void WriteLikes() => Write(likedScenesFileName, new LikedSceneList { likedScenesKey = [.. likedSceneList.Keys], likeCountValue = [.. likedSceneList.Values] });

    private static void WriteDownloads() =>
        Write(sceneDownloadsCountFileName, new SceneDownloadCountLists { sceneOnlineID = [.. sceneDownloadCountMapList.Keys], downloadCount = [.. sceneDownloadCountMapList.Values] });

    private static void WritePlayed() => Write(playedScenesFileName, new PlayedOnceList { playedScenes = playedOnceList });

    private static void Write(string fileName, object record) => SerDes.Serialize(fileName, record, SerDes.EncodingType.JSON);

    /// <summary>What a gallery has of a thing or scene.</summary>
    public class OnlineCopy
    {
        public string onlineID { get; set; } = "";

        /// <summary>The name of an <see cref="ObjectDataToUpload.ObjectUploadingState"/>.</summary>
        public string state { get; set; } = "";

        [JsonIgnore(Condition = JsonIgnoreCondition.WhenWritingNull)]
        public string? version { get; set; }
    }

    /// <summary>A thing or scene here, and what the gallery calls it.</summary>
    public sealed class UploadedObjectData : OnlineCopy
    {
        [JsonPropertyOrder(-1)]
        public string inGameID { get; set; } = "";

        /// <summary>What other galleries have of it that answered before.</summary>
        [JsonIgnore(Condition = JsonIgnoreCondition.WhenWritingNull)]
        public Dictionary<string, OnlineCopy>? elsewhere { get; set; }
    }

    /// <summary>The file of all things and scenes.</summary>
    public sealed class UploadedObjectSaveData
    {
        public List<UploadedObjectData>? uploadedObjectsData { get; set; }
        public List<UploadedObjectData>? uploadedScenesData { get; set; }
    }

    /// <summary>The file of the scenes that the player likes, and how many likes each had.</summary>
    public sealed class LikedSceneList
    {
        public List<string>? likedScenesKey { get; set; }
        public List<long>? likeCountValue { get; set; }
    }

    /// <summary>The file of the others' scenes that the player has been to.</summary>
    public sealed class PlayedOnceList
    {
        public List<string>? playedScenes { get; set; }
    }

    /// <summary>The file of how often scenes had been fetched.</summary>
    public sealed class SceneDownloadCountLists
    {
        public List<string>? sceneOnlineID { get; set; }
        public List<long>? downloadCount { get; set; }
    }
}

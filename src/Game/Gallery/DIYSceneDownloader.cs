using Analytics;
using Backend;
using Backend.Records;
using Engine.Content;
using Engine.Objects;
using Engine.Storage;
using Game.App.Services;
using Game.Places.Saving;
using Game.Post;
using Game.UserScenes;
using Game.WorldModel.Formats;

namespace Game.Gallery;

/// <summary>
/// Fetches a scene that somebody gave to the gallery: the packs that it needs, the things that stand in it, and the room itself.
/// Nothing is kept before all of it has arrived, and then everything at once: whatever ends it early leaves nothing behind.
/// </summary>
[NotForPacks]
public sealed partial class DIYSceneDownloader : Component
{
    private const string Prefix = DIYSceneCoordinator.DIY_SCENE_NAME_PREFIX;
    private const int MostThings = 500;
    private const long MostBytes = 256 << 20; // all of it waits in memory for the last one
    private const long MostPixels = 4 * PictureFile.MostPixelsOfThing; // 240 of the largest photos that children take

    [Setup] private APIData apiData = null!;
    [Setup] private DIYObjectDownloader dIYObjectDownloader = null!;
    [Setup] private SaveDownloadedObjects saveDownloadedObjects = null!;
    [Setup] private GameSerializer gameSerializer = null!;

    private readonly List<SaveDownloadedObjects.Parcel> inProgressDownloadedSceneObjectList = [];
    private readonly Dictionary<string, string> onlineMapToObjectNameMap = []; // what the gallery's things are called here
    private Routine? fetching;
    private Transfer? transfer;

    /// <summary>A scene is here now, saved under this name.</summary>
    public static event Action<string>? OnFinishedDownloadingSceneEvent;

    public static event Action? OnSceneDownloadedEvent;

    /// <summary>It didn't come, whoever's wish that was.</summary>
    public static event Action? OnSceneDownloadCancelledEvent;

    private bool IsEnough =>
        inProgressDownloadedSceneObjectList.Sum(static parcel => parcel.Size) > MostBytes || inProgressDownloadedSceneObjectList.Sum(static parcel => parcel.Pixels) > MostPixels;

    internal static void Announce(string saveName) => OnFinishedDownloadingSceneEvent.Raise(saveName);

    /// <param name="id">The gallery's id for the scene.</param>
    /// <param name="diyName">What it is called.</param>
    public void Initialize(string id, string diyName)
    {
        if (fetching is { IsDone: false } && transfer is { IsCancelled: false }) return;
        StopRoutine(fetching); // the player has had enough of it, and it only waits for its last answer
        fetching = StartRoutine(Fetch(id, diyName));
    }

    private IEnumerator<Wait> Fetch(string id, string diyName)
    {
        var saveName = (string?)null;
        onlineMapToObjectNameMap.Clear();
        inProgressDownloadedSceneObjectList.Clear();
        var wish = transfer = dIYObjectDownloader.IntitializeShowingUI(diyName);
        try
        {
            yield return dIYObjectDownloader.InitializeDownload(wish, id, diyName, apiData.DownloadSceneAPI, apiData.AuthenticationCode, isSceneObject: false);
            if (GetDownloadedData(wish.Reply?.Text ?? "") is not { } scene || ReadRoom(scene.game_data) is not { } room) yield break;
            yield return StartRoutine(DownloadHomeDesignScenes(wish, scene.dependency_list));
            yield return StartRoutine(DownloadSceneObjects(wish, diyName, scene.diy_object_ids));
            if (wish.Reply is not { IsSuccess: true }) yield break; // the line is broken, or the player has had enough
            saveName = SaveAll(room, scene.display_name, id);
        }
        finally
        {
            inProgressDownloadedSceneObjectList.Clear();
            End(saveName, id, diyName, wish);
        }
    }

    /// <summary>The room and all that came for it are one: a friend without her house, or half of her, would be a stranger.</summary>
    private string SaveAll(GameData room, string displayName, string id)
    {
        var saveName = "";
        var things = new List<SaveDownloadedObjects.SavedThing>();
        DataFile.WriteTogether(() =>
        {
            things.AddRange(inProgressDownloadedSceneObjectList.Select(saveDownloadedObjects.Keep).OfType<SaveDownloadedObjects.SavedThing>());
            foreach (var thing in things) onlineMapToObjectNameMap[thing.Id] = thing.Name;
            room.UpdateObjectNames(onlineMapToObjectNameMap);
            saveDownloadedObjects.NameHeldThings(things, room, onlineMapToObjectNameMap);
            saveName = SaveScene(room, displayName, id);
        });
        things.ForEach(SaveDownloadedObjects.Announce);
        return saveName;
    }

    private static SceneUpload? GetDownloadedData(string response) => JsonText.Read<DownloadResponseData>(response) is { status: not Wire.Fail, data: { } scene } ? scene : null;

    /// <summary>
    /// One after the other. What the gallery no longer has is left out, unless it is here. Whoever has changed since she was fetched comes as somebody new:
    /// the house shall look as it was given, and nobody who lives here is replaced.
    /// </summary>
    private IEnumerator<Wait> DownloadSceneObjects(Transfer transfer, string diyName, List<string> objectsToDownloadIDs)
    {
        foreach (var currentID in objectsToDownloadIDs.Where(static id => !string.IsNullOrWhiteSpace(id)).Distinct().Take(MostThings))
        {
            if (IsEnough) yield break;
            var known = GalleryStores.FindHere(currentID);
            if (known is not null) onlineMapToObjectNameMap[currentID] = known;
            var version = known is null ? null : UploadedObjectLibrary.GetVersion(currentID);
            if (known is not null && version is null) continue; // the player made it herself
            yield return StartRoutine(saveDownloadedObjects.Fetch(transfer, currentID, diyName, isSceneObject: true, inProgressDownloadedSceneObjectList.Add, version));
            if (transfer.Reply is not { IsSuccess: true }) yield break;
        }
    }

    private void End(string? saveName, string id, string diyName, Transfer transfer)
    {
        if (saveName is null)
        {
            if (!transfer.IsCancelled && !IsGone) dIYObjectDownloader.FailDownload(transfer, () => Initialize(id, diyName));
            OnSceneDownloadCancelledEvent.Raise();
            return;
        }
        dIYObjectDownloader.EndDownload(diyName);
        Announce(saveName);
        OnSceneDownloadedEvent.Raise();
        AnalyticsLogger.LogEvent(AnalyticsKeys.DIY_OBJECT_DOWNLOADED_EVENT, new AnalyticsLogger.Parameter(AnalyticsKeys.DIY_TYPE_PARAM, AnalyticsKeys.DIY_TYPE_SCENE_VALUE));
        AnalyticsLogger.LogEvent(AnalyticsKeys.DIY_SCENE_DOWNLOADED, new(AnalyticsKeys.SCENE_NAME_PARAM, saveName), new(AnalyticsKeys.DOWNLOADED_SCENE_ID_PARAM, id));
    }

    /// <summary>What is no room, or would keep this game busy for minutes, isn't even unpacked.</summary>
    private static GameData? ReadRoom(string base64)
    {
        var bytes = BinaryConverter.ConvertStringToBinary(base64);
        try { return RoomRecord.CountThings(bytes) <= RoomRecord.MostThings ? GameSerializer.BytesToGameData(bytes) : null; }
        catch (MessagePack.MessagePackSerializationException) { return null; }
    }

    /// <summary>Nobody's own scene is written over: a second "Castle" is "Castle 2".</summary>
    private string SaveScene(GameData room, string displayName, string id)
    {
        var given = displayName.StartsWith(Prefix, StringComparison.Ordinal) ? displayName[Prefix.Length..] : displayName;
        var wanted = SaveDownloadedObjects.ToShownName(given) is { Length: > 0 } name ? name : "Scene";
        var free = wanted;
        for (var number = 2; DIYSceneCoordinator.IsTaken(free); number++) free = $"{wanted} {number}";
        gameSerializer.DirectSerializeSceneToFile(GameSerializer.GameDataToBytes(room), Prefix + free);
        UploadedObjectLibrary.AddToLibrary(Prefix + free, id, nameof(ObjectDataToUpload.ObjectUploadingState.downloaded), isScene: true);
        return Prefix + free;
    }

    /// <summary>What the gallery says of a single scene.</summary>
    public sealed class DownloadResponseData : Answer<SceneUpload>;
}

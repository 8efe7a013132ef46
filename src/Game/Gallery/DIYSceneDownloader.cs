using Analytics;
using Backend;
using Backend.Records;
using Engine.Content;
using Engine.Objects;
using Engine.Storage;
using Game.App.Services;
using Game.App.Storing;
using Game.GalleryClient;
using Game.Places.Saving;
using Game.UserScenes;
using Game.WorldModel.Formats;

namespace Game.Gallery;

/// <summary>
/// Downloads a scene from the gallery: the packs that it needs, the objects in it, and the room itself.
/// Room and objects are saved together at the very end, so that a failed download leaves nothing behind.
/// </summary>
[NotForPacks]
public sealed partial class DIYSceneDownloader : Component
{
    private const string Prefix = DIYSceneCoordinator.DIY_SCENE_NAME_PREFIX;
    private const int MaxObjects = 500;
    private const long MaxBytes = 256 << 20; // all objects stay in memory until the last one is downloaded
    private const long MaxPixels = 4 * PictureFile.MaxPixelsPerObject; // 240 of the largest photos that children can take

    [Setup] private APIData apiData = null!;
    [Setup] private DIYObjectDownloader dIYObjectDownloader = null!;
    [Setup] private SaveDownloadedObjects saveDownloadedObjects = null!;
    [Setup] private GameSerializer gameSerializer = null!;

    private readonly List<SaveDownloadedObjects.DownloadedObject> inProgressDownloadedSceneObjectList = [];
    private readonly Dictionary<string, string> onlineMapToObjectNameMap = []; // the objects' names here, by the gallery's ids
    private Routine? fetchRoutine;
    private Transfer? transfer;

    /// <summary>Raised when a downloaded scene has been saved, with its save name.</summary>
    public static event Action<string>? OnFinishedDownloadingSceneEvent;

    public static event Action? OnSceneDownloadedEvent;

    /// <summary>Raised when a download has failed or was cancelled.</summary>
    public static event Action? OnSceneDownloadCancelledEvent;

    private bool IsLimitReached =>
        inProgressDownloadedSceneObjectList.Sum(static download => download.Size) > MaxBytes
            || inProgressDownloadedSceneObjectList.Sum(static download => download.Pixels) > MaxPixels;

    internal static void Announce(string saveName) => OnFinishedDownloadingSceneEvent.Raise(saveName);

    /// <param name="id">The gallery's id of the scene.</param>
    /// <param name="diyName">The name that the player sees.</param>
    public void Initialize(string id, string diyName)
    {
        if (fetchRoutine is { IsDone: false } && transfer is { IsCancelled: false }) return;
        StopRoutine(fetchRoutine); // the player has cancelled it, and it only waits for its last response
        fetchRoutine = StartRoutine(Fetch(id, diyName));
    }

    private IEnumerator<Wait> Fetch(string id, string diyName)
    {
        string? saveName = null;
        onlineMapToObjectNameMap.Clear();
        inProgressDownloadedSceneObjectList.Clear();
        var currentTransfer = transfer = dIYObjectDownloader.IntitializeShowingUI(diyName);
        try
        {
            yield return dIYObjectDownloader.InitializeDownload(
                currentTransfer, id, diyName, apiData.DownloadSceneAPI, apiData.AuthenticationCode, isSceneObject: false);
            if (GetDownloadedData(currentTransfer.Reply?.Text ?? "") is not { } scene || ReadRoom(scene.game_data) is not { } room)
                yield break;
            yield return StartRoutine(DownloadHomeDesignScenes(currentTransfer, scene.dependency_list));
            yield return StartRoutine(DownloadSceneObjects(currentTransfer, diyName, scene.diy_object_ids));
            if (currentTransfer.Reply is not { IsSuccess: true }) yield break; // the connection has failed, or the player has cancelled
            saveName = SaveAll(room, scene.display_name, id);
        }
        finally
        {
            inProgressDownloadedSceneObjectList.Clear();
            End(saveName, id, diyName, currentTransfer);
        }
    }

    /// <summary>
    /// Saves the room and all downloaded objects in one step, so that a crash can't leave a character without its house, or half of it.
    /// </summary>
    private string SaveAll(GameData room, string displayName, string id)
    {
        var saveName = "";
        var savedObjects = new List<SaveDownloadedObjects.SavedObject>();
        DataFile.WriteTogether(() =>
        {
            savedObjects.AddRange(
                inProgressDownloadedSceneObjectList.Select(saveDownloadedObjects.Save).OfType<SaveDownloadedObjects.SavedObject>());
            foreach (var saved in savedObjects) onlineMapToObjectNameMap[saved.Id] = saved.Name;
            room.UpdateDownloadedObjects(onlineMapToObjectNameMap, UserInfo.User_ID);
            saveDownloadedObjects.RenameHeldItems(savedObjects, room, onlineMapToObjectNameMap);
            saveName = SaveScene(room, displayName, id);
        });
        savedObjects.ForEach(SaveDownloadedObjects.Announce);
        return saveName;
    }

    private static SceneUpload? GetDownloadedData(string response) =>
        JsonText.Read<DownloadResponseData>(response) is { status: not GalleryProtocol.Fail, data: { } scene } ? scene : null;

    /// <summary>
    /// Downloads one object after the other, leaving out those that the gallery no longer has. An object that was downloaded before
    /// and has changed since is added as another one: the house looks as it was uploaded, and nothing of the player's is replaced.
    /// </summary>
    private IEnumerator<Wait> DownloadSceneObjects(Transfer transfer, string diyName, List<string> objectsToDownloadIDs)
    {
        foreach (var currentID in objectsToDownloadIDs.Where(static id => !string.IsNullOrWhiteSpace(id)).Distinct().Take(MaxObjects))
        {
            if (IsLimitReached) yield break;
            var known = OwnCreations.FindLocalName(currentID);
            if (known is not null) onlineMapToObjectNameMap[currentID] = known;
            var version = known is null ? null : UploadedObjectLibrary.GetVersion(currentID);
            if (known is not null && version is null) continue; // the player made it
            yield return StartRoutine(saveDownloadedObjects.Fetch(
                transfer, currentID, diyName, isSceneObject: true, inProgressDownloadedSceneObjectList.Add, version));
            if (transfer.Reply is not { IsSuccess: true }) yield break;
        }
    }

    private void End(string? saveName, string id, string diyName, Transfer transfer)
    {
        if (saveName is null)
        {
            if (!transfer.IsCancelled && !IsDestroyed) dIYObjectDownloader.FailDownload(transfer, () => Initialize(id, diyName));
            OnSceneDownloadCancelledEvent.Raise();
            return;
        }
        dIYObjectDownloader.EndDownload(diyName);
        Announce(saveName);
        OnSceneDownloadedEvent.Raise();
        AnalyticsLogger.LogEvent(
            AnalyticsKeys.DIY_OBJECT_DOWNLOADED_EVENT,
            new AnalyticsLogger.Parameter(AnalyticsKeys.DIY_TYPE_PARAM, AnalyticsKeys.DIY_TYPE_SCENE_VALUE));
        AnalyticsLogger.LogEvent(
            AnalyticsKeys.DIY_SCENE_DOWNLOADED, new(AnalyticsKeys.SCENE_NAME_PARAM, saveName),
            new(AnalyticsKeys.DOWNLOADED_SCENE_ID_PARAM, id));
    }

    /// <summary>Returns null if the data is no room, or one with so much in it that loading would take minutes.</summary>
    private static GameData? ReadRoom(string base64)
    {
        var bytes = BinaryConverter.ConvertStringToBinary(base64);
        try { return SavedRoomCounter.CountItems(bytes) <= SavedRoomCounter.MaxItems ? GameSerializer.BytesToGameData(bytes) : null; }
        catch (MessagePack.MessagePackSerializationException) { return null; }
    }

    /// <summary>Never overwrites another scene: a second "Castle" is saved as "Castle 2".</summary>
    private string SaveScene(GameData room, string displayName, string id)
    {
        var originalName = displayName.StartsWith(Prefix, StringComparison.Ordinal) ? displayName[Prefix.Length..] : displayName;
        var baseName = SaveDownloadedObjects.ToShownName(originalName) is { Length: > 0 } name ? name : "Scene";
        var freeName = baseName;
        for (var number = 2; DIYSceneCoordinator.IsTaken(freeName); number++) freeName = $"{baseName} {number}";
        gameSerializer.DirectSerializeSceneToFile(GameSerializer.GameDataToBytes(room), Prefix + freeName);
        UploadedObjectLibrary.AddToLibrary(
            Prefix + freeName, id, nameof(ObjectDataToUpload.ObjectUploadingState.downloaded), isScene: true);
        return Prefix + freeName;
    }

    /// <summary>The gallery's response with a single scene.</summary>
    public sealed class DownloadResponseData : Response<SceneUpload>;
}

using Backend;
using Backend.Records;
using Engine.Content;
using Engine.Objects;
using Game.App.Storing;
using Game.Gallery;
using Game.Gallery.Requests;
using Game.WorldModel.Formats;
using Game.WorldModel.Made;
using Game.WorldModel.Saving;

namespace Game.UserScenes;

/// <summary>
/// Fetches a scene that somebody gave to the gallery: the packs that it needs, the things that stand in it, and the room itself.
/// It comes whole or not at all; whatever ends it early takes back what it has added.
/// </summary>
[NotForPacks]
public sealed class DIYSceneDownloader : Component
{
    private const string Prefix = "diy_";
    private const string Suffix = "_gameData";
    private const int MostThings = 500;

    [Setup] private APIData apiData = null!;
    [Setup] private DIYObjectDownloader dIYObjectDownloader = null!;
    [Setup] private SaveDownloadedObjects saveDownloadedObjects = null!;
    [Setup] private GameSerializer gameSerializer = null!;

    private Routine? fetching;

    /// <summary>A scene is here now, saved under this name.</summary>
    public static event Action<string>? OnFinishedDownloadingSceneEvent;

    public static event Action? OnSceneDownloadedEvent;

    /// <summary>It didn't come, whoever's wish that was.</summary>
    public static event Action? OnSceneDownloadCancelledEvent;

    internal static void Announce(string saveName) => OnFinishedDownloadingSceneEvent.Raise(saveName);

    /// <param name="id">The gallery's id for the scene.</param>
    /// <param name="diyName">What it is called.</param>
    public void Initialize(string id, string diyName)
    {
        if (fetching is not { IsDone: false }) fetching = StartRoutine(Fetch(id, diyName));
    }

    private IEnumerator<Wait> Fetch(string id, string diyName)
    {
        var (transfer, added, saveName) = (new Transfer(), new List<SaveDownloadedObjects.SavedThing>(), (string?)null);
        dIYObjectDownloader.IntitializeShowingUI(diyName, transfer);
        try
        {
            yield return StartRoutine(transfer.Ask($"{apiData.DownloadSceneAPI}/{id}", apiData.AuthenticationCode));
            if (JsonText.Read<DownloadResponseData>(transfer.Reply?.Text ?? "") is not { status: Wire.Success, data: { } scene } || ReadRoom(scene.game_data) is not { } room) yield break;
            foreach (var pack in scene.dependency_list.Distinct()) yield return StartRoutine(RemoteScenesList.Fetch(pack));
            var namesHere = new Dictionary<string, string>(); // by the gallery's ids
            foreach (var thing in scene.diy_object_ids.Distinct().Take(MostThings))
            {
                if (FindHere(thing) is { } known)
                {
                    namesHere[thing] = known;
                    continue;
                }
                yield return StartRoutine(saveDownloadedObjects.Fetch(transfer, thing, saved =>
                {
                    added.Add(saved);
                    namesHere[thing] = saved.Name;
                }));
                if (transfer.Reply is not { IsSuccess: true }) yield break; // the line is broken; what the gallery no longer has is left out
            }
            if (transfer.IsCancelled) yield break;
            room.UpdateObjectNames(namesHere);
            saveName = Keep(room, scene.display_name, id);
        }
        finally
        {
            if (saveName is null) added.ForEach(saveDownloadedObjects.Forget);
            End(saveName, id, diyName, transfer);
        }
    }

    private void End(string? saveName, string id, string diyName, Transfer transfer)
    {
        if (saveName is null)
        {
            if (!transfer.IsCancelled && !IsGone) dIYObjectDownloader.FailDownload(() => Initialize(id, diyName));
            OnSceneDownloadCancelledEvent.Raise();
            return;
        }
        dIYObjectDownloader.EndDownload(diyName);
        Announce(saveName);
        OnSceneDownloadedEvent.Raise();
    }

    /// <summary>What a thing of the gallery is called here, if it was given from here or fetched before.</summary>
    private string? FindHere(string onlineId)
    {
        if (UploadedObjectLibrary.GetInGameID(onlineId, isScene: false) is not { } key) return null;
        return Enum.GetValues<DiyObjectType>().Any(type => GalleryStores.StoreOf(type, Object).GetFilesByID(key).Count > 0) ? key : $"{key}#{UserInfo.User_ID}";
    }

    private static GameData? ReadRoom(string base64)
    {
        try { return GameSerializer.BytesToGameData(Convert.FromBase64String(base64)); }
        catch (Exception failure) when (failure is FormatException or MessagePack.MessagePackSerializationException) { return null; }
    }

    /// <summary>Nobody's own scene is written over: a second "Castle" is "Castle 2".</summary>
    private string Keep(GameData room, string displayName, string id)
    {
        var given = displayName.StartsWith(Prefix, StringComparison.Ordinal) ? displayName[Prefix.Length..] : displayName;
        var wanted = SaveDownloadedObjects.ToShownName(given) is { Length: > 0 } name ? name : "Scene";
        var free = wanted;
        for (var number = 2; SerDes.Exists($"{Prefix}{free}{Suffix}", isPersistentData: true) || UploadedObjectLibrary.IsUploaded(Prefix + free, isScene: true); number++) free = $"{wanted} {number}";
        gameSerializer.DirectSerializeSceneToFile(GameSerializer.GameDataToBytes(room), Prefix + free);
        UploadedObjectLibrary.AddToLibrary(Prefix + free, id, nameof(ObjectDataToUpload.ObjectUploadingState.downloaded), isScene: true);
        return Prefix + free;
    }

    /// <summary>What the gallery says of a single scene.</summary>
    public sealed class DownloadResponseData : Answer<SceneUpload>;
}

using System.Text.Json;
using Analytics;
using Backend;
using Backend.Records;
using Engine.Content;
using Engine.Objects;
using Game.App.Services;
using Game.Places.Saving;
using Game.Post;
using Game.UserScenes;
using Game.WorldModel.Formats;
using Game.WorldModel.Made;

namespace Game.Gallery;

/// <summary>
/// Gives a scene of the player's own to the gallery, with everything in it that she made. Its things go first, and the room waits for them: it says which is which.
/// The saved room stays as it is.
/// </summary>
[NotForPacks]
public sealed partial class GenerateSceneUploadData : Component
{
    [Setup] private APIData apiData = null!;
    [Setup] private DIYObjectUploader dIYObjectUploader = null!;
    [Setup] private CreateObjectUploadData createObjectUploadData = null!;
    [Setup] private GameSerializer gameSerializer = null!;
    [Setup] private GiftGate gate = null!;

    private string currentSceneName = "";
    private Routine? asking;
    private Routine? giving;

    /// <summary>These things have to be in the gallery before the room that needs them.</summary>
    public static event Action<List<ObjectDataToUpload>>? OnUploadDIYObjectEvent;

    /// <summary>The scene given last; as soon as the gallery has taken it, with the id that it has there.</summary>
    public static SceneData? LastuploadedSceneData { get; set; }

    /// <summary>Gives the scene that the player has just agreed to give.</summary>
    [Operation]
    public void CreateGameData()
    {
        if (asking is { IsDone: false }) return;
        StopRoutine(giving); // the player has had enough of it, or it was lost
        currentSceneName = DIYSceneCoordinator.CurrentDiySceneName;
        giving = StartRoutine(Give(DIYSceneCoordinator.CurrentDiySceneSprites.ConvertAll(BinaryConverter.ConvertTextureToBase64)));
    }

    private IEnumerator<Wait> Give(List<string> pictures)
    {
        yield return asking = StartRoutine(gate.Pass());
        if (!gate.IsOpen) yield break;
        CreateObjectUploadData.LastObjectUploadedData = null; // it may never have got there, and nobody takes note of it any more
        dIYObjectUploader.ShowUploadingOverlay(DIYSceneCoordinator.GetDIYSceneDisplayName(currentSceneName));
        GameData? room = null;
        gameSerializer.DeserializeGameData(currentSceneName, saved => room = saved);
        if (room is null || IsTooFull(room))
        {
            DIYObjectUploader.Announce(new UploadEnd("", IsError: true, Retry: room is null ? CreateGameData : null));
            yield break;
        }
        var things = UploadObjectsData(room);
        OnUploadDIYObjectEvent.Raise(things);
        HashSet<string>? uploadedIDs = null;
        yield return createObjectUploadData.UploadObjectsInScene(things, ids => uploadedIDs = ids);
        if (uploadedIDs is null) yield break; // the player has had enough
        SetUploadedIDS(room, uploadedIDs);
        LastuploadedSceneData = Describe(room, uploadedIDs, pictures);
        var finalUploadData = JsonSerializer.Serialize<SceneUpload>(LastuploadedSceneData, Wire.Json);
        yield return dIYObjectUploader.InitializeUploader(
            currentSceneName, DIYSceneCoordinator.GetDIYSceneDisplayName(currentSceneName), apiData.UploadSceneAPI, apiData.AuthenticationCode, finalUploadData,
            shouldShowUploadingUI: true, shouldShowUploadingMessage: false, AddToUploadedObjectsLibrary, UploadedObjectLibrary.MarkGift(currentSceneName, isScene: true));
    }

    /// <summary>The gallery wouldn't take it, nor would another child's game.</summary>
    private static bool IsTooFull(GameData room) => RoomRecord.CountThings(GameSerializer.GameDataToBytes(room)) > RoomRecord.MostThings;

    /// <summary>All that stands in it is in the gallery now: the room says what is called how there.</summary>
    private void SetUploadedIDS(GameData room, HashSet<string> uploadedIDs)
    {
        room.objectNameToOnlineIDMap = [];
        foreach (var id in uploadedIDs)
            if (UploadedObjectLibrary.GetInGameID(id, isScene: false) is { } key) room.objectNameToOnlineIDMap[DIYObjectLibrary.GetNameWithoutDeviceId(key)] = id;
        NameCopies(room);
    }

    private SceneData Describe(GameData room, HashSet<string> uploadedIDs, List<string> pictures)
    {
        var displayName = DIYSceneCoordinator.GetDIYSceneDisplayName(currentSceneName);
        var known = UploadedObjectLibrary.GetOnlineObjectID(currentSceneName, isScene: true);
        return new SceneData
        {
            user_id = "1", type = $"{OnlineGalleryGenerator.ObjectType.Scene}", version = room.version ?? "", display_image = pictures,
            display_name = displayName.Contains(DIYSceneCoordinator.DIY_SCENE_NAME_PREFIX, StringComparison.Ordinal) ? displayName : DIYSceneCoordinator.SaveNameOf(displayName),
            diy_object_ids = [.. uploadedIDs], game_data = BinaryConverter.ConvertBinaryToString(GameSerializer.GameDataToBytes(room)), dependency_list = packDependencyList,
            operation_type = known is null ? nameof(ObjectDataToUpload.ObjectUploadingState.insert) : nameof(ObjectDataToUpload.ObjectUploadingState.update),
            scene_id = known ?? "",
        };
    }

    private void AddToUploadedObjectsLibrary(string response)
    {
        if (JsonText.Read<ResponseData>(response) is not { scene_id.Length: > 0 } receipt) return;
        UploadedObjectLibrary.SetGiven(currentSceneName, receipt.scene_id, isScene: true);
        LastuploadedSceneData?.scene_id = receipt.scene_id;
        FinishedUploadingScene(currentSceneName, receipt.scene_id);
    }

    private static void FinishedUploadingScene(string currentSceneName, string diySceneId) => AnalyticsLogger.LogEvent(AnalyticsKeys.DIY_SCENE_UPLOADED,
        new AnalyticsLogger.Parameter(AnalyticsKeys.SCENE_NAME_PARAM, DIYSceneCoordinator.SceneNameOf(currentSceneName)), new AnalyticsLogger.Parameter(AnalyticsKeys.DOWNLOADED_SCENE_ID_PARAM, diySceneId));

    /// <summary>A scene as the gallery takes it.</summary>
    public sealed class SceneData : SceneUpload;

    /// <summary>The gallery's answer.</summary>
    public sealed class ResponseData : SceneReceipt;
}

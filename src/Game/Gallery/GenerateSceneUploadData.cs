using System.Text.Json;
using Analytics;
using Backend;
using Backend.Records;
using Engine.Content;
using Engine.Objects;
using Game.App.Services;
using Game.GalleryClient;
using Game.Places.Saving;
using Game.UserScenes;
using Game.WorldModel.DiyObjects;
using Game.WorldModel.Formats;

namespace Game.Gallery;

/// <summary>
/// Uploads one of the player's scenes with everything in it that the player made.
/// The objects are uploaded first, because the room contains their ids. The saved room stays as it is.
/// </summary>
[NotForPacks]
public sealed partial class GenerateSceneUploadData : Component
{
    [Setup] private APIData apiData = null!;
    [Setup] private DIYObjectUploader dIYObjectUploader = null!;
    [Setup] private CreateObjectUploadData createObjectUploadData = null!;
    [Setup] private GameSerializer gameSerializer = null!;
    [Setup] private UploadPermission uploadPermission = null!;

    private string currentSceneName = "";
    private Routine? permissionRoutine;
    private Routine? uploadRoutine;

    /// <summary>Raised with the objects that have to be uploaded before the room.</summary>
    public static event Action<List<ObjectDataToUpload>>? OnUploadDIYObjectEvent;

    /// <summary>The last scene that was sent. It contains the gallery's id as soon as the gallery has accepted it.</summary>
    public static SceneData? LastuploadedSceneData { get; set; }

    /// <summary>Uploads the current scene. Call it when the player has agreed.</summary>
    [Operation]
    public void CreateGameData()
    {
        if (permissionRoutine is { IsDone: false }) return;
        StopRoutine(uploadRoutine); // the player has cancelled it, or it has failed
        currentSceneName = DIYSceneCoordinator.CurrentDiySceneName;
        uploadRoutine = StartRoutine(Upload(DIYSceneCoordinator.CurrentDiySceneSprites.ConvertAll(BinaryConverter.ConvertTextureToBase64)));
    }

    private IEnumerator<Wait> Upload(List<string> pictures)
    {
        yield return permissionRoutine = StartRoutine(uploadPermission.RequestPermission());
        if (!uploadPermission.IsGranted) yield break;
        CreateObjectUploadData.LastObjectUploadedData = null; // may be left from a failed upload
        dIYObjectUploader.ShowUploadingOverlay(DIYSceneCoordinator.GetDIYSceneDisplayName(currentSceneName));
        GameData? room = null;
        gameSerializer.DeserializeGameData(currentSceneName, saved => room = saved);
        if (room is null || IsTooFull(room))
        {
            DIYObjectUploader.Announce(new TransferResult("", IsError: true, Retry: room is null ? CreateGameData : null));
            yield break;
        }
        var objects = UploadObjectsData(room);
        OnUploadDIYObjectEvent.Raise(objects);
        HashSet<string>? uploadedIDs = null;
        yield return createObjectUploadData.UploadObjectsInScene(objects, ids => uploadedIDs = ids);
        if (uploadedIDs is null) yield break; // the player has cancelled
        SetUploadedIDS(room, uploadedIDs);
        LastuploadedSceneData = Describe(room, uploadedIDs, pictures);
        var finalUploadData = JsonSerializer.Serialize<SceneUpload>(LastuploadedSceneData, GalleryProtocol.Json);
        yield return dIYObjectUploader.InitializeUploader(
            currentSceneName, DIYSceneCoordinator.GetDIYSceneDisplayName(currentSceneName),
            apiData.UploadSceneAPI, apiData.AuthenticationCode, finalUploadData,
            shouldShowUploadingUI: true, shouldShowUploadingMessage: false, AddToUploadedObjectsLibrary,
            UploadedObjectLibrary.GetIdempotencyKey(currentSceneName, isScene: true));
    }

    /// <summary>Whether the room contains more than the gallery and other players' games accept.</summary>
    private static bool IsTooFull(GameData room) =>
        SavedRoomCounter.CountItems(GameSerializer.GameDataToBytes(room)) > SavedRoomCounter.MaxItems;

    /// <summary>Adds the gallery's ids of all uploaded objects to the room.</summary>
    private void SetUploadedIDS(GameData room, HashSet<string> uploadedIDs)
    {
        room.objectNameToOnlineIDMap = [];
        foreach (var id in uploadedIDs)
            if (UploadedObjectLibrary.GetInGameID(id, isScene: false) is { } key)
                room.objectNameToOnlineIDMap[DIYObjectLibrary.GetNameWithoutDeviceId(key)] = id;
        NameCopies(room);
    }

    private SceneData Describe(GameData room, HashSet<string> uploadedIDs, List<string> pictures)
    {
        var displayName = DIYSceneCoordinator.GetDIYSceneDisplayName(currentSceneName);
        var known = UploadedObjectLibrary.GetOnlineObjectID(currentSceneName, isScene: true);
        return new SceneData
        {
            user_id = "1", type = $"{OnlineGalleryGenerator.ObjectType.Scene}", version = room.version ?? "", display_image = pictures,
            display_name = displayName.Contains(DIYSceneCoordinator.DIY_SCENE_NAME_PREFIX, StringComparison.Ordinal)
                ? displayName : DIYSceneCoordinator.GetSaveName(displayName),
            diy_object_ids = [.. uploadedIDs], game_data = BinaryConverter.ConvertBinaryToString(GameSerializer.GameDataToBytes(room)),
            dependency_list = packDependencyList,
            operation_type = known is null
                ? nameof(ObjectDataToUpload.ObjectUploadingState.insert) : nameof(ObjectDataToUpload.ObjectUploadingState.update),
            scene_id = known ?? "",
        };
    }

    private void AddToUploadedObjectsLibrary(string response)
    {
        if (JsonText.Read<ResponseData>(response) is not { scene_id.Length: > 0 } receipt) return;
        UploadedObjectLibrary.SetUploaded(currentSceneName, receipt.scene_id, isScene: true);
        LastuploadedSceneData?.scene_id = receipt.scene_id;
        FinishedUploadingScene(currentSceneName, receipt.scene_id);
    }

    private static void FinishedUploadingScene(string currentSceneName, string diySceneId) =>
        AnalyticsLogger.LogEvent(
            AnalyticsKeys.DIY_SCENE_UPLOADED,
            new(AnalyticsKeys.SCENE_NAME_PARAM, DIYSceneCoordinator.GetSceneName(currentSceneName)),
            new(AnalyticsKeys.DOWNLOADED_SCENE_ID_PARAM, diySceneId));

    /// <summary>A scene that is uploaded to the gallery.</summary>
    public sealed class SceneData : SceneUpload;

    /// <summary>The gallery's response.</summary>
    public sealed class ResponseData : SceneReceipt;
}

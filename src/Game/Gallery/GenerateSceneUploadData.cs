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
/// Gives a scene of the player's own to the gallery, with everything in it that she made. Its things go first; the room that is sent says which is which.
/// The saved room stays as it is.
/// </summary>
[NotForPacks]
public sealed partial class GenerateSceneUploadData : Component
{
    [Setup] private APIData apiData = null!;
    [Setup] private DIYObjectUploader dIYObjectUploader = null!;
    [Setup] private GameSerializer gameSerializer = null!;
    [Setup] private GiftGate gate = null!;

    private string currentSceneName = "";
    private SceneData data = new();
    private GameData gameData = new();
    private Routine? giving;

    /// <summary>These things have to be in the gallery before the room that needs them.</summary>
    public static event Action<List<ObjectDataToUpload>>? OnUploadDIYObjectEvent;

    /// <summary>The scene given last, as it was sent.</summary>
    public static SceneData? LastuploadedSceneData { get; set; }

    protected override void OnDestroyed() => OnObjectUploadingCancelled();

    /// <summary>Gives the scene that the player has just agreed to give.</summary>
    [Operation]
    public void CreateGameData()
    {
        if (giving is { IsDone: false }) return;
        currentSceneName = DIYSceneCoordinator.CurrentDiySceneName;
        var pictures = DIYSceneCoordinator.CurrentDiySceneSprites.ConvertAll(BinaryConverter.ConvertTextureToBase64);
        giving = StartRoutine(PassGate(pictures));
    }

    private IEnumerator<Wait> PassGate(List<string> pictures)
    {
        yield return StartRoutine(gate.Pass());
        if (gate.IsOpen) ContinueUploading(pictures);
    }

    private void ContinueUploading(List<string> pictures)
    {
        var currentDisplayName = DIYSceneCoordinator.GetDIYSceneDisplayName(currentSceneName);
        dIYObjectUploader.ShowUploadingOverlay(currentDisplayName);
        GameData? saved = null;
        gameSerializer.DeserializeGameData(currentSceneName, room => saved = room);
        if (saved is null)
        {
            DIYObjectUploader.Announce(new UploadEnd("", IsError: true, Retry: CreateGameData));
            return;
        }
        gameData = saved;
        data = new SceneData
        {
            user_id = "1", type = $"{OnlineGalleryGenerator.ObjectType.Scene}", version = gameData.version ?? "", display_image = pictures,
            display_name = currentDisplayName.Contains(DIYSceneCoordinator.DIY_SCENE_NAME_PREFIX, StringComparison.Ordinal) ? currentDisplayName : DIYSceneCoordinator.SaveNameOf(currentDisplayName),
        };
        CreateObjectUploadData.OnFinishedUploadingMultipleEvent += SetUploadedIDS;
        DIYObjectUploader.OnUploadCancelledEvent += OnObjectUploadingCancelled;
        OnUploadDIYObjectEvent.Raise(UploadObjectsData(gameData));
    }

    /// <summary>All that stands in it is in the gallery now: the room follows.</summary>
    private void SetUploadedIDS(HashSet<string> uploadedIDs)
    {
        OnObjectUploadingCancelled();
        gameData.objectNameToOnlineIDMap = [];
        foreach (var id in uploadedIDs)
            if (UploadedObjectLibrary.GetInGameID(id, isScene: false) is { } key) gameData.objectNameToOnlineIDMap[DIYObjectLibrary.GetNameWithoutDeviceId(key)] = id;
        NameCopies();
        var known = UploadedObjectLibrary.GetOnlineObjectID(currentSceneName, isScene: true);
        data.diy_object_ids = [.. uploadedIDs];
        data.game_data = BinaryConverter.ConvertBinaryToString(GameSerializer.GameDataToBytes(gameData));
        data.operation_type = known is null ? nameof(ObjectDataToUpload.ObjectUploadingState.insert) : nameof(ObjectDataToUpload.ObjectUploadingState.update);
        data.scene_id = known ?? "";
        data.dependency_list = packDependencyList;
        LastuploadedSceneData = data;
        var finalUploadData = JsonSerializer.Serialize<SceneUpload>(data, Wire.Json);
        dIYObjectUploader.InitializeUploader(currentSceneName, DIYSceneCoordinator.GetDIYSceneDisplayName(currentSceneName), apiData.UploadSceneAPI, apiData.AuthenticationCode, finalUploadData, shouldShowUploadingUI: true, shouldShowUploadingMessage: false, AddToUploadedObjectsLibrary);
    }

    private void AddToUploadedObjectsLibrary(string response)
    {
        if (JsonText.Read<ResponseData>(response) is not { scene_id.Length: > 0 } receipt) return;
        UploadedObjectLibrary.DeleteFromLibrary(currentSceneName, isScene: true); // else it would count as changed for ever, once it was
        UploadedObjectLibrary.AddToLibrary(currentSceneName, receipt.scene_id, nameof(ObjectDataToUpload.ObjectUploadingState.uploaded), isScene: true);
        FinishedUploadingScene(currentSceneName, receipt.scene_id);
    }

    private static void FinishedUploadingScene(string currentSceneName, string diySceneId) => AnalyticsLogger.LogEvent(AnalyticsKeys.DIY_SCENE_UPLOADED,
        new AnalyticsLogger.Parameter(AnalyticsKeys.SCENE_NAME_PARAM, DIYSceneCoordinator.SceneNameOf(currentSceneName)), new AnalyticsLogger.Parameter(AnalyticsKeys.DOWNLOADED_SCENE_ID_PARAM, diySceneId));

    /// <summary>The room isn't sent any more.</summary>
    private void OnObjectUploadingCancelled()
    {
        CreateObjectUploadData.OnFinishedUploadingMultipleEvent -= SetUploadedIDS;
        DIYObjectUploader.OnUploadCancelledEvent -= OnObjectUploadingCancelled;
    }

    /// <summary>A scene as the gallery takes it.</summary>
    public sealed class SceneData : SceneUpload;

    /// <summary>The gallery's answer.</summary>
    public sealed class ResponseData : SceneReceipt;
}

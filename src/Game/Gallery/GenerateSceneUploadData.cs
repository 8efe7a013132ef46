using System.Text.Json;
using Backend;
using Backend.Records;
using Engine.Content;
using Engine.Drawing;
using Engine.Objects;
using Game.App.Services;
using Game.Gallery.Requests;
using Game.UserScenes;
using Game.WorldModel.Formats;
using Game.WorldModel.Made;
using Game.WorldModel.Saving;

namespace Game.Gallery;

/// <summary>
/// Gives a scene of the player's own to the gallery, with everything in it that she made. Its things go first; the room that is sent says which is which.
/// The saved room stays as it is.
/// </summary>
[NotForPacks]
public sealed class GenerateSceneUploadData : Component
{
    private const string Prefix = "diy_";

    [Setup] private APIData apiData = null!;
    [Setup] private DIYObjectUploader dIYObjectUploader = null!;
    [Setup] private CreateObjectUploadData createObjectUploadData = null!;
    [Setup] private GameSerializer gameSerializer = null!;
    [Setup] private GiftGate gate = null!;

    private Routine? giving;

    /// <summary>The scene given last.</summary>
    public static SceneData? LastuploadedSceneData { get; set; }

    /// <summary>Gives the scene that the player has just agreed to give.</summary>
    [Operation]
    public void CreateGameData()
    {
        if (giving is not { IsDone: false }) giving = StartRoutine(Give(DIYSceneCoordinator.CurrentDiySceneName, [.. DIYSceneCoordinator.CurrentDiySceneSprites]));
    }

    private IEnumerator<Wait> Give(string sceneName, List<Picture> pictures)
    {
        yield return StartRoutine(gate.Pass());
        if (!gate.IsOpen) yield break;
        var (transfer, displayName) = (new Transfer(), DIYSceneCoordinator.GetDIYSceneDisplayName(sceneName));
        dIYObjectUploader.ShowUploadingOverlay(displayName, transfer);
        GameData? room = null;
        gameSerializer.DeserializeGameData(sceneName, data => room = data);
        if (room is null)
        {
            DIYObjectUploader.Announce(new UploadEnd("", IsError: true));
            yield break;
        }
        var ids = new Dictionary<string, string>();
        foreach (var thing in FindThings(room))
        {
            yield return StartRoutine(createObjectUploadData.Give(transfer, thing, showsProgress: false, CreateGameData, id => ids[thing.object_id] = id));
            if (!ids.ContainsKey(thing.object_id)) yield break; // all or nothing; what the gallery has by now isn't sent twice
        }
        room.objectNameToOnlineIDMap = ids;
        var scene = Describe(sceneName, displayName, room, pictures);
        var body = JsonSerializer.Serialize<SceneUpload>(scene, Wire.Json);
        yield return StartRoutine(dIYObjectUploader.Upload(transfer, apiData.UploadSceneAPI, apiData.AuthenticationCode, body, showsProgress: true, CreateGameData, AddToUploadedObjectsLibrary));

        void AddToUploadedObjectsLibrary(string answer)
        {
            if (JsonText.Read<ResponseData>(answer) is not { scene_id.Length: > 0 } receipt) return;
            UploadedObjectLibrary.AddToLibrary(sceneName, receipt.scene_id, nameof(ObjectDataToUpload.ObjectUploadingState.uploaded), isScene: true);
            scene.scene_id = receipt.scene_id;
            LastuploadedSceneData = scene;
            AnalyticsLogger.LogEvent("diy_scene_uploaded", new AnalyticsLogger.Parameter("scene_name", sceneName.Replace(Prefix, "", StringComparison.Ordinal)), new AnalyticsLogger.Parameter("scene_id", receipt.scene_id));
        }
    }

    private static SceneData Describe(string sceneName, string displayName, GameData room, List<Picture> pictures)
    {
        var known = UploadedObjectLibrary.GetOnlineObjectID(sceneName, isScene: true);
        return new SceneData
        {
            user_id = "1",
            type = $"{OnlineGalleryGenerator.ObjectType.Scene}",
            diy_object_ids = [.. room.objectNameToOnlineIDMap!.Values.Distinct()],
            game_data = Convert.ToBase64String(GameSerializer.GameDataToBytes(room)),
            display_image = [.. pictures.Select(static picture => picture.IsGone ? "" : Convert.ToBase64String(picture.EncodePng()))],
            display_name = displayName.Contains(Prefix, StringComparison.Ordinal) ? displayName : Prefix + displayName,
            version = room.version ?? "",
            operation_type = known is null ? nameof(ObjectDataToUpload.ObjectUploadingState.insert) : nameof(ObjectDataToUpload.ObjectUploadingState.update),
            scene_id = known ?? "",
            dependency_list = [.. WithAllInThem(room.objects ?? []).Select(static thing => thing.section).OfType<string>().Where(static section => !string.IsNullOrWhiteSpace(section)).Distinct()],
        };
    }

    /// <summary>Everything in the room, in people's hands and on its walls that players made.</summary>
    private List<ObjectDataToUpload> FindThings(GameData room)
    {
        CharacterData? people = null;
        gameSerializer.DeserializeCharacterData(data => people = data);
        var here = WithAllInThem(room.objects ?? []).ToList();
        var held = here.Select(thing => people?.snapPointDataMap?.GetValueOrDefault(thing.diyObjectData?.name ?? thing.name ?? "")).OfType<SnapPointData>().SelectMany(static points => WithAllInThem(points.Held));
        var things = here.Concat(held).Select(static thing => thing.diyObjectData).OfType<DIYObjectData>().Select(static made => ((DiyObjectType)made.type, made.name ?? ""));
        var walls = room.diyBgSaveData?.bgReskinnerMap?.Select(static look => (look.Key == "Floor" ? DiyObjectType.Floor : DiyObjectType.Background, look.Value)) ?? [];
        return [.. things.Concat(walls).Distinct().Select(Find).OfType<ObjectDataToUpload>()];
    }

    /// <summary>Nothing, if it came with the game: that has no files.</summary>
    private ObjectDataToUpload? Find((DiyObjectType Type, string Name) made)
    {
        var files = Enum.IsDefined(made.Type) ? GalleryStores.StoreOf(made.Type, Object).GetFilesByID(made.Name) : [];
        return files.Count == 0 ? null : new ObjectDataToUpload { files = files, imageType = made.Type, original_object_id = made.Name, object_id = DIYObjectLibrary.GetNameWithoutDeviceId(made.Name) };
    }

    private static IEnumerable<BaseData> WithAllInThem(IEnumerable<BaseData> things) => things.SelectMany(static thing => WithAllInThem(thing.Held).Prepend(thing));

    /// <summary>A scene as the gallery takes it.</summary>
    public sealed class SceneData : SceneUpload;

    /// <summary>The gallery's answer.</summary>
    public sealed class ResponseData : SceneReceipt;
}

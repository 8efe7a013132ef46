using System.Text.Json;
using Backend;
using Backend.Records;
using Engine;
using Engine.Content;
using Engine.Drawing;
using Engine.Objects;
using Engine.Storage;
using Game.App.Storing;
using Game.Characters;
using Game.Diy.People;
using Game.GalleryClient;
using Game.Picker;
using Game.Picker.People;
using Game.Places.Saving;
using Game.WorldModel.DiyObjects;
using static Game.GalleryClient.ObjectDataToUpload;

namespace Game.Gallery;

/// <summary>Uploads objects and characters made by the player: a single one, or all that a house needs, one after the other.</summary>
[NotForPacks]
public sealed partial class CreateObjectUploadData : Component
{
    /// <summary>The name of the only picture of a character without photos.</summary>
    internal const string PresetPicture = "Preset";

    [Setup] private List<AbstractedDIYObjectTypeData> diyObjectTypeDataList = [];
    [Setup] private Picture baseDisplayImage = null!;
    [Setup] private APIData apiData = null!;
    [Setup] private DIYObjectUploader diyObjectUploader = null!;
    [Setup] private GameSerializer gameSerializer = null!;
    [Setup] private CharacterDataList? charactersList;

    private string objecId = "";
    private string? uploadedId; // from the gallery's response; null until then
    private Routine? uploadRoutine;

    /// <summary>Raised when all objects of a house are in the gallery, with their ids.</summary>
    public static event Action<HashSet<string>>? OnFinishedUploadingMultipleEvent;

    /// <summary>The last object that was uploaded by itself; null after that was logged.</summary>
    public static DIYObjectUploadData? LastObjectUploadedData { get; set; }

    protected override void OnCreated()
    {
        DIYSpawnButton.OnUploadingEvent += CreateObjectData;
        CharacterPickerButton.OnUploadingEvent += CreateObjectData;
    }

    protected override void OnDestroyed()
    {
        DIYSpawnButton.OnUploadingEvent -= CreateObjectData;
        CharacterPickerButton.OnUploadingEvent -= CreateObjectData;
    }

    /// <summary>Uploads a single object or character.</summary>
    public void CreateObjectData(DIYSpawnButton.UploadRequest request) => Begin(CreateObjectData(new ObjectDataToUpload
    {
        files = [.. request.Files], imageType = request.DiyType, original_object_id = request.Id,
        object_id = DIYObjectLibrary.GetNameWithoutDeviceId(request.Id),
        operation_type = request.OperationType, user_image_id = request.UploadedId ?? "",
    }, isSingleUpload: true));

    /// <summary>Uploads all objects that a house needs.</summary>
    /// <param name="onFinished">Called with the gallery's ids when all uploads have succeeded.</param>
    public Routine UploadObjectsInScene(List<ObjectDataToUpload> objectsToUpload, Action<HashSet<string>> onFinished) =>
        Begin(ActuallyUploadSceneObject(objectsToUpload, onFinished));

    private Routine Begin(IEnumerator<Wait> steps)
    {
        StopRoutine(uploadRoutine); // it may still wait for the player to retry or cancel
        return uploadRoutine = StartRoutine(steps);
    }

    /// <summary>Leaves out what hasn't changed since its last upload.</summary>
    private IEnumerator<Wait> ActuallyUploadSceneObject(List<ObjectDataToUpload> objectsToUpload, Action<HashSet<string>> onFinished)
    {
        var uploadedObjectsID = new HashSet<string>();
        var knownIDs = objectsToUpload.Select(
            static objectData => UploadedObjectLibrary.GetOnlineObjectID(objectData.object_id, isScene: false));
        yield return StartRoutine(LostUploads.Find(apiData, knownIDs));
        foreach (var objectData in objectsToUpload)
        {
            var known = UploadedObjectLibrary.GetOnlineObjectID(objectData.object_id, isScene: false);
            var isUnchanged = UploadedObjectLibrary.GetState(objectData.object_id, isScene: false)
                is nameof(ObjectUploadingState.uploaded) or nameof(ObjectUploadingState.downloaded);
            // Copies of the game's own characters are always uploaded again: the originals may wear other clothes by now.
            if (known is not null && isUnchanged && !objectData.IsCopy)
            {
                uploadedObjectsID.Add(known);
                continue;
            }
            objectData.operation_type = string.IsNullOrEmpty(known)
                ? nameof(ObjectUploadingState.insert) : nameof(ObjectUploadingState.update);
            objectData.user_image_id = known ?? "";
            if (!CanBeUploaded(objectData)) continue;
            yield return StartRoutine(CreateObjectData(objectData, isSingleUpload: false));
            if (uploadedId is null) yield break; // the player has cancelled
            uploadedObjectsID.Add(uploadedId);
        }
        onFinished(uploadedObjectsID);
        OnFinishedUploadingMultipleEvent.Raise(uploadedObjectsID);
    }

    private bool CanBeUploaded(ObjectDataToUpload objectData)
    {
        var isValid = diyObjectTypeDataList.Exists(row => row.imageType == objectData.imageType)
            && (objectData.imageType == DiyObjectType.PresetCharacter
                || objectData.files is { Count: > 0 } files && files.Exists(static file => DataFile.Exists(DataFolder.Resolve(file))));
        if (!isValid) Log.Warning($"{Path}: {objectData.object_id} can't be uploaded, because its pictures are missing");
        return isValid;
    }

    /// <param name="isSingleUpload">
    /// Whether to ask for a grown-up's permission and to show the progress. For a house, both happen elsewhere.
    /// </param>
    private IEnumerator<Wait> CreateObjectData(ObjectDataToUpload objectData, bool isSingleUpload)
    {
        objecId = objectData.object_id;
        uploadedId = null;
        if (!CanBeUploaded(objectData)) yield break;
        var body = Describe(objectData);
        var finalUploadData = JsonSerializer.Serialize<ObjectUpload>(body, GalleryProtocol.Json);
        LastObjectUploadedData = isSingleUpload ? body : null;
        body.sub_type = $"{objectData.imageType}"; // only for the analytics event: the data to send is complete already
        yield return diyObjectUploader.InitializeUploader(
            objectData.original_object_id, GetName(objectData), apiData.UploadObjectAPI, apiData.AuthenticationCode,
            finalUploadData, isSingleUpload, isSingleUpload, AddToUploadedObjectsLibrary,
            UploadedObjectLibrary.GetIdempotencyKey(objectData.object_id, isScene: false));
    }

    private void AddToUploadedObjectsLibrary(string response)
    {
        if (JsonText.Read<ResponseData>(response) is not { diy_object_id.Length: > 0 } receipt) return;
        UploadedObjectLibrary.SetUploaded(objecId, uploadedId = receipt.diy_object_id, isScene: false);
    }

    private string GetName(ObjectDataToUpload objectData)
    {
        if (objectData.IsCopy) return objectData.original_object_id;
        OwnCreations.GetSerializer(objectData.imageType, Object).GetObjectDisplayName(objectData.original_object_id, out var name);
        return name;
    }

    private DIYObjectUploadData Describe(ObjectDataToUpload objectData)
    {
        var kind = diyObjectTypeDataList.Find(row => row.imageType == objectData.imageType)!;
        var pictures = (objectData.files ?? []).Select(ReadPicture).OfType<UploadedPicture>().ToList();
        if (pictures.Count == 0)
        {
            pictures.Add(Photograph(objectData) ?? new UploadedPicture
            {
                name = PresetPicture, image = BinaryConverter.ConvertTextureToBase64(baseDisplayImage),
            });
        }
        var portrait = kind.correspondingTypeName == OnlineGalleryGenerator.ObjectType.Character
            ? FindPicture(DIYSerializer.DISPLAY_IMAGE_SUFFIX) ?? FindPicture(nameof(CreateCharacterFromImages.BodyPartLabels.Head)) : null;
        return new DIYObjectUploadData
        {
            user_id = 1,
            type = $"{kind.correspondingTypeName}",
            sub_type = $"{kind.correspondingSubObjectType}",
            diy_object_id = objectData.original_object_id,
            display_name = $"{GetName(objectData)}:{typeof(CreateObjectUploadData).Assembly.GetName().Version}",
            images = pictures,
            display_image = (portrait ?? pictures[^1]).image,
            images_data = SerializeDescription(objectData),
            operation_type = objectData.operation_type,
            user_image_id = objectData.user_image_id,
        };

        UploadedPicture? FindPicture(string label) =>
            pictures.FindLast(picture => picture.name.Contains($"_{label}_", StringComparison.Ordinal));
    }

    /// <summary>Names the file relative to the data folder: the full path may contain the name of the computer's user.</summary>
    private static UploadedPicture? ReadPicture(string file)
    {
        if (!DataFile.Exists(DataFolder.Resolve(file))) return null;
        return new UploadedPicture
        {
            name = DIYSerializer.SAVED_IMAGE_PATH + System.IO.Path.GetFileName(file),
            image = BinaryConverter.ConvertBinaryToString(SerDes.ReadImage(file)),
        };
    }

    /// <summary>The section of the gallery that lists objects of one type.</summary>
    public sealed class AbstractedDIYObjectTypeData
    {
        [Setup] public DiyObjectType imageType { get; private set; }
        [Setup] public OnlineGalleryGenerator.ObjectType correspondingTypeName { get; private set; }
        [Setup] public OnlineGalleryGenerator.SubObjectType correspondingSubObjectType { get; private set; }
    }

    /// <summary>The gallery's response.</summary>
    public sealed class ResponseData : ObjectReceipt;
}

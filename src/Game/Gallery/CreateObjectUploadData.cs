using System.Text.Json;
using Backend;
using Backend.Records;
using Engine;
using Engine.Content;
using Engine.Objects;
using Engine.Storage;
using Game.Characters;
using Game.Gallery.Requests;
using Game.Picker;
using Game.WorldModel.Made;
using Game.WorldModel.Saving;

namespace Game.Gallery;

/// <summary>Gives things and people that players made to the gallery: one by itself, or all that a house needs, one after the other.</summary>
[NotForPacks]
public sealed partial class CreateObjectUploadData : Component
{
    private const string PresetPicture = "Preset";

    [Setup] private List<AbstractedDIYObjectTypeData> diyObjectTypeDataList = [];
    [Setup] private APIData apiData = null!;
    [Setup] private DIYObjectUploader diyObjectUploader = null!;
    [Setup] private GameSerializer gameSerializer = null!;
    [Setup] private GiftGate gate = null!;

    /// <summary>The thing sent last, until somebody has taken note of it.</summary>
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

    /// <summary>The player gives one thing, or one person.</summary>
    public void CreateObjectData(DIYSpawnButton.UploadRequest wish) => StartRoutine(GiveOne(new ObjectDataToUpload
    {
        files = [.. wish.Files], imageType = wish.DiyType, original_object_id = wish.Id, object_id = DIYObjectLibrary.GetNameWithoutDeviceId(wish.Id),
    }));

    /// <summary>Gives a thing unless the gallery has it as it is here. Answers the gallery's id, or nothing if it couldn't be given.</summary>
    internal IEnumerator<Wait> Give(Transfer transfer, ObjectDataToUpload thing, bool showsProgress, Action retry, Action<string> onGiven)
    {
        var known = UploadedObjectLibrary.GetOnlineObjectID(thing.object_id, isScene: false);
        if (known is not null && UploadedObjectLibrary.GetState(thing.object_id, isScene: false) != nameof(ObjectDataToUpload.ObjectUploadingState.update))
        {
            onGiven(known);
            yield break;
        }
        if (Describe(thing, known) is not { } body)
        {
            Log.Warning($"{Path}: {thing.object_id} can't be given, since nothing is left of its pictures");
            yield break;
        }
        var text = JsonSerializer.Serialize<ObjectUpload>(body, Wire.Json);
        LastObjectUploadedData = body;
        body.sub_type = $"{thing.imageType}"; // for those who count what is given
        yield return StartRoutine(diyObjectUploader.Upload(transfer, apiData.UploadObjectAPI, apiData.AuthenticationCode, text, showsProgress, retry, AddToUploadedObjectsLibrary));

        void AddToUploadedObjectsLibrary(string answer)
        {
            if (JsonText.Read<ResponseData>(answer) is not { diy_object_id.Length: > 0 } receipt) return;
            UploadedObjectLibrary.AddToLibrary(thing.object_id, receipt.diy_object_id, null, isScene: false);
            onGiven(receipt.diy_object_id);
        }
    }

    private IEnumerator<Wait> GiveOne(ObjectDataToUpload thing)
    {
        yield return StartRoutine(gate.Pass());
        if (!gate.IsOpen) yield break;
        var transfer = new Transfer();
        diyObjectUploader.ShowUploadingOverlay(NameOf(thing), transfer);
        yield return StartRoutine(Give(transfer, thing, showsProgress: true, () => StartRoutine(GiveOne(thing)), static _ => { }));
    }

    private string NameOf(ObjectDataToUpload thing)
    {
        GalleryStores.StoreOf(thing.imageType, Object).GetObjectDisplayName(thing.original_object_id, out var name);
        return name;
    }

    private DIYObjectUploadData? Describe(ObjectDataToUpload thing, string? knownId)
    {
        if (diyObjectTypeDataList.Find(row => row.imageType == thing.imageType) is not { } kind) return null;
        var pictures = (thing.files ?? []).Select(ReadPicture).OfType<UploadedPicture>().ToList();
        if (pictures.Count == 0) return null;
        var portrait = kind.correspondingTypeName == OnlineGalleryGenerator.ObjectType.Character
            ? pictures.FindLast(static picture => picture.name.Contains($"_{DIYSerializer.DISPLAY_IMAGE_SUFFIX}_", StringComparison.Ordinal)) : null;
        return new DIYObjectUploadData
        {
            user_id = 1,
            type = $"{kind.correspondingTypeName}",
            sub_type = $"{kind.correspondingSubObjectType}",
            diy_object_id = thing.original_object_id,
            display_name = $"{NameOf(thing)}:{typeof(CreateObjectUploadData).Assembly.GetName().Version}",
            images = pictures,
            display_image = (portrait ?? pictures[^1]).image,
            images_data = DescribeWhole(thing),
            operation_type = knownId is null ? nameof(ObjectDataToUpload.ObjectUploadingState.insert) : nameof(ObjectDataToUpload.ObjectUploadingState.update),
            user_image_id = knownId ?? "",
        };
    }

    /// <summary>Its name leads from the data folder on: what lies before that may hold the name of whoever uses the machine.</summary>
    private static UploadedPicture? ReadPicture(string file)
    {
        if (!File.Exists(DataFolder.Resolve(file))) return null;
        return new UploadedPicture { name = DIYSerializer.SAVED_IMAGE_PATH + System.IO.Path.GetFileName(file), image = Convert.ToBase64String(DataFile.Read(DataFolder.Resolve(file))) };
    }

    /// <summary>Where things of a kind are found in the gallery.</summary>
    public sealed class AbstractedDIYObjectTypeData
    {
        [Setup] public DiyObjectType imageType { get; private set; }
        [Setup] public OnlineGalleryGenerator.ObjectType correspondingTypeName { get; private set; }
        [Setup] public OnlineGalleryGenerator.SubObjectType correspondingSubObjectType { get; private set; }
    }

    /// <summary>The gallery's answer.</summary>
    public sealed class ResponseData : ObjectReceipt;
}

using System.Security.Cryptography;
using System.Text;
using Analytics;
using Backend;
using Backend.Records;
using Engine.Content;
using Engine.Drawing;
using Engine.Objects;
using Engine.Storage;
using Game.App.Services;
using Game.Characters;
using Game.GalleryClient;
using Game.Places.Saving;
using Game.WorldModel.DiyObjects;

namespace Game.Gallery;

/// <summary>Downloads objects and characters, and saves them under names that aren't taken here.</summary>
[NotForPacks]
public sealed partial class SaveDownloadedObjects : Component
{
    private const string FAIL_FLAG = GalleryProtocol.Fail;
    private const int MaxNameLength = 40;

    [Setup] private APIData apiData = null!;
    [Setup] private DIYObjectDownloader dIYObjectDownloader = null!;
    [Setup] private DiyDefaultNames diyDefaultNames = null!;
    [Setup] private GameSerializer gameSerializer = null!;
    [Setup] private CharacterDataList? charactersList;

    /// <summary>
    /// Raised when an object was saved, with its type, its files and its full name. Its creator adds it to the catalogue.
    /// </summary>
    public static event Action<DiyObjectType, List<string>, string>? OnObjectSavedEvent;

    /// <summary>Raised when a dressed character was saved, with its name.</summary>
    public static event Action<string>? OnCustomCharactersSavedEvent;

    /// <summary>Raised when a response was read, whether or not it contained something usable.</summary>
    public static event Action? OnFinishedDownloadingDataEvent;

    /// <summary>Downloads and saves one object or character.</summary>
    /// <param name="id">The gallery's id.</param>
    public void StartDownload(string id, string name) => StartRoutine(FetchOne(id, name));

    /// <summary>Downloads an object without saving it. The callback isn't called if the gallery has nothing usable under this id.</summary>
    /// <param name="name">The name that the player sees: that of the object, or of the scene that needs it.</param>
    /// <param name="localVersion">The version that exists here; it isn't passed on again.</param>
    internal IEnumerator<Wait> Fetch(
        Transfer transfer, string id, string name, bool isSceneObject, Action<DownloadedObject> onDownloaded, string? localVersion = null)
    {
        yield return dIYObjectDownloader.InitializeDownload(
            transfer, id, name, apiData.DownloadObjectAPI, apiData.AuthenticationCode, isSceneObject);
        if (transfer.Reply is not { IsSuccess: true } reply) yield break;
        var reading = Loads.Start(() => Read(reply.Text) is { } download ? (download, FindVersion(download)) : default);
        yield return reading;
        if (reading.Result is ({ } data, var version) && version != localVersion)
        {
            var pictures = new List<Picture?>();
            yield return StartRoutine(
                PNGDownloader.LoadPictures(Object, data.image_gallery.ConvertAll(static entry => entry.image), pictures));
            var pixels = pictures.Sum(static picture => (long)(picture?.Width ?? 0) * (picture?.Height ?? 0));
            var files = Loads.Start(() => pictures.ConvertAll(EncodeAndDestroy));
            yield return files;
            data.image_gallery.ForEach(static entry => entry.image = ""); // a house may have to wait for many more
            if (!transfer.IsCancelled) onDownloaded(new DownloadedObject(id, version, data, files.Result!, pixels, isSceneObject));
        }
        OnFinishedDownloadingDataEvent.Raise();
    }

    /// <summary>
    /// Saves an object; returns null if it is invalid.
    /// Call it within <see cref="DataFile.WriteTogether(Action)"/>, together with everything
    /// that belongs to it, and <see cref="Announce"/> afterwards.
    /// </summary>
    internal SavedObject? Save(DownloadedObject download)
    {
        var (id, version, data, pictures, _, isSceneObject) = download;
        if (FindType(data) is not { } type) return null;
        RemoveMissingEntry(id);
        var shownName = ToShownName(data.display_name) is { Length: > 0 } validName ? validName : diyDefaultNames.GetPrefixFor(type);
        shownName = FindFreeName(shownName, type);
        var name = type == DiyObjectType.PresetCharacter
            ? UniqueNames.MakeForDressed(shownName) : UniqueNames.MakeFor(shownName, OwnCreations.FindNames());
        var key = DIYObjectLibrary.GetNameWithoutDeviceId(name);
        var store = OwnCreations.GetSerializer(type, Object);
        var files = new List<string>();
        foreach (var (entry, picture) in data.image_gallery.Zip(pictures))
            if (picture is not null && MakeFileName(entry.name, type, name) is { } file) files.Add(store.AlternateSaveImage(picture, file));
        if (files.Count == 0 && !HasNoPhotos(data)) return null;
        store.SetObjectDisplayName(name, shownName);
        SaveDescription(type, name, data.images_data, isSceneObject);
        UploadedObjectLibrary.DetachFromGallery(id);
        UploadedObjectLibrary.AddToLibrary(key, id, nameof(ObjectDataToUpload.ObjectUploadingState.downloaded), isScene: false, version);
        return new SavedObject(id, type, name, files);
    }

    /// <summary>Raises the event for a saved object. Call it when its files are written.</summary>
    internal static void Announce(SavedObject saved)
    {
        if (saved.Type == DiyObjectType.PresetCharacter) OnCustomCharactersSavedEvent.Raise(saved.Name);
        else OnObjectSavedEvent.Raise(saved.Type, saved.Files, saved.Name);
    }

    private IEnumerator<Wait> FetchOne(string id, string name)
    {
        SavedObject? saved = null;
        var transfer = dIYObjectDownloader.IntitializeShowingUI(name);
        yield return StartRoutine(Fetch(transfer, id, name, isSceneObject: false, SaveAndAnnounce));
        if (transfer.IsCancelled) yield break;
        if (saved is null)
        {
            dIYObjectDownloader.FailDownload(transfer, () => StartDownload(id, name));
            yield break;
        }
        dIYObjectDownloader.EndDownload(name);
        AnalyticsLogger.LogEvent(
            AnalyticsKeys.DIY_OBJECT_DOWNLOADED_EVENT,
            new AnalyticsLogger.Parameter(AnalyticsKeys.DIY_TYPE_PARAM, ParameterNameHelper.GetDiyObjectTypeName(saved.Type)));

        void SaveAndAnnounce(DownloadedObject download)
        {
            DataFile.WriteTogether(() => saved = Save(download));
            if (saved is not null) Announce(saved);
        }
    }

    /// <summary>Returns null unless the response is complete and of a usual size: anybody may have sent it.</summary>
    private static Download.ActualDownloadData? Read(string reply)
    {
        if (JsonText.Read<Download.DownloadData>(reply) is not { status: not FAIL_FLAG, data: { display_name: not null } data })
            return null;
        if (data.image_gallery is not { Count: > 0 and <= PictureFile.MaxPicturesPerObject } pictures) return null;
        if (!pictures.TrueForAll(static picture => picture is { name: not null, image: not null })) return null;
        var pixels = pictures.Sum(static picture => PictureFile.CountPixels(BinaryConverter.ConvertStringToBinary(picture.image)) ?? 0);
        return pixels <= PictureFile.MaxPixelsPerObject ? data : null;
    }

    /// <summary>Returns a hash of pictures and description, which stays the same if the object is renamed or uploaded again.</summary>
    private static string FindVersion(Download.ActualDownloadData download)
    {
        var content = string.Join('\n', download.image_gallery.Select(static picture => picture.image).Append(download.images_data));
        return Convert.ToHexStringLower(SHA256.HashData(Encoding.UTF8.GetBytes(content)));
    }

    /// <summary>Removes the entry of an earlier download that no longer exists here, so that its name can be used again.</summary>
    private static void RemoveMissingEntry(string id)
    {
        if (OwnCreations.FindLocalName(id) is null && UploadedObjectLibrary.GetInGameID(id, isScene: false) is { } missingKey)
            UploadedObjectLibrary.DeleteFromLibrary(missingKey, isScene: false);
    }

    private static byte[]? EncodeAndDestroy(Picture? picture)
    {
        var file = picture?.EncodePng();
        picture?.Destroy();
        return file;
    }

    private static bool HasNoPhotos(Download.ActualDownloadData download) =>
        download.image_gallery[0].name == CreateObjectUploadData.PresetPicture;

    private static DiyObjectType? FindType(Download.ActualDownloadData download)
    {
        if (HasNoPhotos(download)) return DiyObjectType.PresetCharacter;
        return Enum.TryParse(download.image_gallery[0].name.Split('/')[^1].Split('_')[0], out DiyObjectType type) && Enum.IsDefined(type)
            ? type : null;
    }

    /// <summary>Returns a name that no object has, and none of the game's own characters: clothes are saved by names as well.</summary>
    private string FindFreeName(string wanted, DiyObjectType type)
    {
        var presetNames = type != DiyObjectType.PresetCharacter || charactersList is null
            ? [] : charactersList.AllCharacters.Select(static character => DIYObjectLibrary.GetNameWithoutDeviceId(character.GetName()));
        var store = OwnCreations.GetSerializer(type, Object);
        var shownNames = OwnCreations.FindNames().Select(name =>
        {
            store.GetObjectDisplayName(name, out var shownName);
            return shownName;
        });
        return OwnCreations.FindFreeName(wanted, presetNames.Concat(shownNames));
    }

    /// <summary>Removes the version, the maker, and all letters that a child couldn't have typed.</summary>
    internal static string ToShownName(string displayName)
    {
        var name = string.Concat(
            displayName.Split(':', '#')[0].Where(static letter => char.IsAsciiLetterOrDigit(letter) || letter is '-' or ' ')).Trim();
        return name.Length <= MaxNameLength ? name : name[..MaxNameLength].Trim();
    }

    /// <summary>Replaces the name in a file name such as KIND[_SIZE]_NAME[_PART]_TIME.png. Returns null if that is invalid.</summary>
    private static string? MakeFileName(string fileName, DiyObjectType type, string name)
    {
        var parts = fileName.Split('/')[^1].Split('_');
        var nameIndex = DIYSerializer.GetIdPartIndex(type);
        if (parts.Length < nameIndex + 2 || parts[0] != $"{type}") return null;
        parts[nameIndex] = name;
        var file = string.Join('_', parts);
        return file.EndsWith(".png", StringComparison.Ordinal) && DataFolder.IsFileName(file) ? file : null;
    }

    /// <summary>A downloaded object that isn't saved yet.</summary>
    /// <param name="Pictures">PNG files; null for pictures that can't be read.</param>
    internal sealed record DownloadedObject(
        string Id, string Version, Download.ActualDownloadData Data, List<byte[]?> Pictures, long Pixels, bool IsForScene)
    {
        public long Size => Pictures.Sum(static picture => picture?.LongLength ?? 0);
    }

    /// <summary>A downloaded object that was saved, with its name here.</summary>
    internal sealed record SavedObject(string Id, DiyObjectType Type, string Name, List<string> Files);
}

using Analytics;
using Backend;
using Backend.Records;
using Engine.Content;
using Engine.Drawing;
using Engine.Objects;
using Game.App.Services;
using Game.App.Storing;
using Game.Characters;
using Game.Places.Saving;
using Game.Post;
using Game.WorldModel.Made;

namespace Game.Gallery;

/// <summary>Makes what others gave to the gallery the player's own: pictures, size, clothes, and a name that nothing else has.</summary>
[NotForPacks]
public sealed partial class SaveDownloadedObjects : Component
{
    private const string FAIL_FLAG = Wire.Fail;
    private const int MostPictures = 40;
    private const int LongestName = 40;

    [Setup] private APIData apiData = null!;
    [Setup] private DIYObjectDownloader dIYObjectDownloader = null!;
    [Setup] private DiyDefaultNames diyDefaultNames = null!;
    [Setup] private GameSerializer gameSerializer = null!;
    [Setup] private CharacterDataList? charactersList;

    /// <summary>A thing is here: its kind, its files, and its whole name. Whoever makes such things tells the catalogue.</summary>
    public static event Action<DiyObjectType, List<string>, string>? OnObjectSavedEvent;

    /// <summary>Somebody who was dressed is here: her name. The file of such people knows her.</summary>
    public static event Action<string>? OnCustomCharactersSavedEvent;

    /// <summary>A thing that was asked for is here, or the gallery has nothing usable under its id.</summary>
    public static event Action? OnFinishedDownloadingDataEvent;

    /// <summary>The player fetches one thing or person.</summary>
    /// <param name="id">The gallery's id for it.</param>
    public void StartDownload(string id, string name) => StartRoutine(FetchOne(id, name));

    /// <summary>Fetches a thing that isn't here yet. Answers what it became; nothing if the gallery has nothing usable under this id.</summary>
    /// <param name="name">What the player sees on its way: the thing, or the scene that needs it.</param>
    internal IEnumerator<Wait> Fetch(Transfer transfer, string id, string name, bool isSceneObject, Action<SavedThing> onSaved)
    {
        yield return dIYObjectDownloader.InitializeDownload(transfer, id, name, apiData.DownloadObjectAPI, apiData.AuthenticationCode, isSceneObject);
        if (transfer.Reply is not { IsSuccess: true } reply) yield break;
        if (Read(reply.Text) is { } data)
        {
            var pictures = new List<Picture?>();
            try
            {
                yield return StartRoutine(PNGDownloader.Unpack(Object, data.image_gallery.ConvertAll(static entry => entry.image), pictures));
                if (!transfer.IsCancelled && Save(data, pictures, id, isSceneObject) is { } saved) onSaved(saved);
            }
            finally { pictures.ForEach(static picture => picture?.Destroy()); }
        }
        OnFinishedDownloadingDataEvent.Raise();
    }

    /// <summary>Takes back what was fetched for something that didn't come to its end.</summary>
    internal void Forget(SavedThing thing)
    {
        if (DIYObjectLibrary.Instance is { } library) library.Delete(thing.Type, thing.Name);
        foreach (var file in thing.Files) SerDes.Delete(file);
        ForgetPerson(thing);
        UploadedObjectLibrary.DeleteFromLibrary(DIYObjectLibrary.GetNameWithoutDeviceId(thing.Name), isScene: false);
    }

    private IEnumerator<Wait> FetchOne(string id, string name)
    {
        SavedThing? saved = null;
        var transfer = dIYObjectDownloader.IntitializeShowingUI(name);
        yield return StartRoutine(Fetch(transfer, id, name, isSceneObject: false, thing => saved = thing));
        if (transfer.IsCancelled) yield break;
        if (saved is null)
        {
            dIYObjectDownloader.FailDownload(transfer, () => StartDownload(id, name));
            yield break;
        }
        dIYObjectDownloader.EndDownload(name);
        AnalyticsLogger.LogEvent(AnalyticsKeys.DIY_OBJECT_DOWNLOADED_EVENT, new AnalyticsLogger.Parameter(AnalyticsKeys.DIY_TYPE_PARAM, ParameterNameHelper.GetDiyObjectTypeName(saved.Type)));
    }

    private static Download.ActualDownloadData? Read(string reply) =>
        JsonText.Read<Download.DownloadData>(reply) is { status: not FAIL_FLAG, data: { image_gallery: { Count: > 0 and <= MostPictures } } data } ? data : null;

    /// <summary>Whoever sent it may be anybody: only what is known is taken, and nothing that is here is written over.</summary>
    private SavedThing? Save(Download.ActualDownloadData data, List<Picture?> pictures, string id, bool isSceneObject)
    {
        var first = data.image_gallery[0].name;
        var hasNoPhotos = first == CreateObjectUploadData.PresetPicture;
        var type = DiyObjectType.PresetCharacter;
        if (!hasNoPhotos && !(Enum.TryParse(first.Split('/')[^1].Split('_')[0], out type) && Enum.IsDefined(type))) return null;
        var shownName = ToShownName(data.display_name) is { Length: > 0 } given ? given : diyDefaultNames.GetPrefixFor(type);
        var key = FindFreeName(shownName, type);
        // Those who were dressed are known by their name alone.
        var name = type == DiyObjectType.PresetCharacter ? key : $"{key}#{UserInfo.User_ID}";
        var store = GalleryStores.StoreOf(type, Object);
        var files = new List<string>();
        foreach (var (entry, picture) in data.image_gallery.Zip(pictures))
            if (picture is not null && NameHere(entry.name, type, name) is { } file) files.Add(store.AlternateSaveImage(picture, file));
        if (files.Count == 0 && !hasNoPhotos) return null;
        if (type != DiyObjectType.PresetCharacter) store.SetObjectDisplayName(name, key);
        KeepWhole(type, name, data.images_data, isSceneObject);
        UploadedObjectLibrary.AddToLibrary(key, id, nameof(ObjectDataToUpload.ObjectUploadingState.downloaded), isScene: false);
        if (type == DiyObjectType.PresetCharacter) OnCustomCharactersSavedEvent.Raise(name);
        else OnObjectSavedEvent.Raise(type, files, name);
        return new SavedThing(id, type, name, files);
    }

    /// <summary>The game's own people are known by their names as well, and so are their clothes.</summary>
    private string FindFreeName(string wanted, DiyObjectType type)
    {
        var own = type != DiyObjectType.PresetCharacter || charactersList is null ? [] : charactersList.Characters.Concat(charactersList.DownloadableCharacters).Select(static person => person.GetName());
        return GalleryStores.FindFreeName(wanted, own);
    }

    /// <summary>Only letters that a child could have typed, without version and maker.</summary>
    internal static string ToShownName(string displayName)
    {
        var name = string.Concat(displayName.Split(':', '#')[0].Where(static letter => char.IsAsciiLetterOrDigit(letter) || letter is '-' or ' ')).Trim();
        return name.Length <= LongestName ? name : name[..LongestName].Trim();
    }

    /// <summary>KIND[_SIZE]_NAME[_PART]_TIME.png, with the name that it has here.</summary>
    private static string? NameHere(string fileName, DiyObjectType type, string name)
    {
        var parts = fileName.Split('/')[^1].Split('_');
        var place = DIYSerializer.IdFieldOf(type);
        if (parts.Length < place + 2 || parts[0] != $"{type}") return null;
        parts[place] = name;
        var file = string.Join('_', parts);
        return file.EndsWith(".png", StringComparison.Ordinal) && Engine.Storage.DataFolder.IsFileName(file) ? file : null;
    }

    /// <summary>Something that was fetched, as it is known here.</summary>
    internal sealed record SavedThing(string Id, DiyObjectType Type, string Name, List<string> Files);
}

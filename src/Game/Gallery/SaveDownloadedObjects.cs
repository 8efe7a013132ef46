using Backend;
using Backend.Records;
using Engine;
using Engine.Content;
using Engine.Drawing;
using Engine.Objects;
using Game.App.Storing;
using Game.Gallery.Requests;
using Game.WorldModel.Made;
using Game.WorldModel.Saving;

namespace Game.Gallery;

/// <summary>Makes what others gave to the gallery the player's own: pictures, size, clothes, and a name that nothing else has.</summary>
[NotForPacks]
public sealed partial class SaveDownloadedObjects : Component
{
    private const int MostPictures = 40;
    private const int LongestName = 40;

    [Setup] private APIData apiData = null!;
    [Setup] private DIYObjectDownloader dIYObjectDownloader = null!;
    [Setup] private DiyDefaultNames diyDefaultNames = null!;
    [Setup] private GameSerializer gameSerializer = null!;

    /// <summary>A thing is here: its kind, its files, and its whole name. Whoever makes such things tells the catalogue.</summary>
    public static event Action<DiyObjectType, List<string>, string>? OnObjectSavedEvent;

    /// <summary>The player fetches one thing or person.</summary>
    /// <param name="id">The gallery's id for it.</param>
    public void StartDownload(string id, string name) => StartRoutine(FetchOne(id, name));

    /// <summary>Fetches a thing that isn't here yet. Answers what it became; nothing if the gallery has nothing usable under this id.</summary>
    internal IEnumerator<Wait> Fetch(Transfer transfer, string id, Action<SavedThing> onSaved)
    {
        yield return StartRoutine(transfer.Ask($"{apiData.DownloadObjectAPI}/{id}", apiData.AuthenticationCode));
        if (transfer.Reply is { IsSuccess: true } reply && Save(reply.Text, id) is { } saved) onSaved(saved);
    }

    /// <summary>Takes back what was fetched for something that didn't come to its end.</summary>
    internal void Forget(SavedThing thing)
    {
        if (DIYObjectLibrary.Instance is { } library) library.Delete(thing.Type, thing.Name);
        foreach (var file in thing.Files) SerDes.Delete(file);
        UploadedObjectLibrary.DeleteFromLibrary(DIYObjectLibrary.GetNameWithoutDeviceId(thing.Name), isScene: false);
    }

    private IEnumerator<Wait> FetchOne(string id, string name)
    {
        var transfer = new Transfer();
        SavedThing? saved = null;
        dIYObjectDownloader.IntitializeShowingUI(name, transfer);
        yield return StartRoutine(Fetch(transfer, id, thing => saved = thing));
        if (transfer.IsCancelled) yield break;
        if (saved is null) dIYObjectDownloader.FailDownload(() => StartDownload(id, name));
        else dIYObjectDownloader.EndDownload(name);
    }

    /// <summary>Whoever sent it may be anybody: only what is known is taken, and nothing that is here is written over.</summary>
    private SavedThing? Save(string reply, string id)
    {
        if (JsonText.Read<Download.DownloadData>(reply) is not { status: Wire.Success, data: { image_gallery: [var first, ..] pictures } data } || pictures.Count > MostPictures) return null;
        if (!Enum.TryParse<DiyObjectType>(first.name.Split('/')[^1].Split('_')[0], out var type) || !Enum.IsDefined(type)) return null;
        var shownName = ToShownName(data.display_name) is { Length: > 0 } given ? given : diyDefaultNames.GetPrefixFor(type);
        var key = GalleryStores.FindFreeName(shownName, Object);
        // Those who were dressed are known by their name alone.
        var name = type == DiyObjectType.PresetCharacter ? key : $"{key}#{UserInfo.User_ID}";
        var store = GalleryStores.StoreOf(type, Object);
        var files = new List<string>();
        foreach (var picture in pictures)
            if (NameHere(picture.name, type, name) is { } file && Decode(picture.image) is { } image)
            {
                files.Add(store.AlternateSaveImage(image, file));
                image.Destroy();
            }
        if (files.Count == 0) return null;
        if (type != DiyObjectType.PresetCharacter) store.SetObjectDisplayName(name, key);
        KeepWhole(type, name, data.images_data);
        UploadedObjectLibrary.AddToLibrary(key, id, nameof(ObjectDataToUpload.ObjectUploadingState.downloaded), isScene: false);
        OnObjectSavedEvent.Raise(type, files, name);
        return new SavedThing(id, type, name, files);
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

    private static Picture? Decode(string base64)
    {
        try { return Picture.FromFile(Convert.FromBase64String(base64)); }
        catch (FormatException) { return null; }
    }

    /// <summary>Something that was fetched, as it is known here.</summary>
    internal sealed record SavedThing(string Id, DiyObjectType Type, string Name, List<string> Files);
}

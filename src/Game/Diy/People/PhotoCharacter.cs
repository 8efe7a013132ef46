using Engine;
using Engine.Drawing;
using Engine.Objects;
using Engine.Storage;
using Game.App;
using Game.App.Storing;
using Game.Diy.Imaging;
using Game.GalleryClient;
using Game.WorldModel.DiyObjects;
using Game.WorldModel.Formats;

namespace Game.Diy.People;

/// <summary>
/// The data of one character made from photos: the id, a photo for each part of the body, and how the parts are placed.
/// All copies of the character show this data, and only this class writes the character's files.
/// </summary>
public sealed class PhotoCharacter
{
    private const float MaxScale = 50;

    /// <summary>The label of the photo if a character consists of a single one.</summary>
    internal const string WholeBody = nameof(CreateCharacterFromImages.BodyPartLabels.singleImage);

    private static readonly Dictionary<(DiyObjectType Type, string Id), PhotoCharacter> loadedCharacters = [];

    private readonly Dictionary<string, Picture> photos = []; // by part; destroyed when nothing shows them any more
    private readonly Dictionary<string, TransformData> placements = [];
    private readonly HashSet<string> unsaved = []; // parts whose photos aren't saved yet
    private readonly List<string> files = [];
    private List<string> addedAnimations = [];

    private PhotoCharacter(DiyObjectType type, V3B.Preset preset, string id) => (Type, Preset, Id) = (type, preset, id);

    public DiyObjectType Type { get; }

    public V3B.Preset Preset { get; }

    /// <summary>Identifies the character in places and files: first name, "#" and the maker's id. Empty until it is saved.</summary>
    public string Id { get; private set; }

    /// <summary>The files of all pictures. <see cref="DIYObjectLibrary"/> shares the list, so that it is always up to date there.</summary>
    public List<string> Files => files;

    /// <summary>The facial expressions that have their own photo, in the order in which they were added.</summary>
    public IReadOnlyList<string> AddedAnimations => addedAnimations;

    public bool HasPhotos => photos.Keys.Concat(files.Select(GetLabel)).Any(static label => label != DIYSerializer.DISPLAY_IMAGE_SUFFIX);

    /// <summary>Whether there are photos that aren't saved yet.</summary>
    public bool HasNewPhotos => unsaved.Count > 0;

    /// <summary>The photos that aren't saved yet. After saving, they are destroyed unless something shows them.</summary>
    internal IEnumerable<Picture> NewPhotos => unsaved.Select(label => photos[label]);

    /// <summary>Raised when a part has another photo or another placement.</summary>
    public event Action<string>? OnPartChangedEvent;

    /// <summary>Creates a character without photos and name.</summary>
    public static PhotoCharacter CreateNew(DiyObjectType type, V3B.Preset preset) => new(type, preset, "");

    public static PhotoCharacter? Find(DiyObjectType type, string id) => loadedCharacters.GetValueOrDefault((type, id));

    /// <summary>Returns a saved character, from memory or from its files. Unrelated files are ignored.</summary>
    public static PhotoCharacter Read(DiyObjectType type, V3B.Preset preset, string id, IEnumerable<string> files)
    {
        if (Find(type, id) is { } loaded) return loaded;
        var character = loadedCharacters[(type, id)] = new PhotoCharacter(type, preset, id);
        character.files.AddRange(files.Order(StringComparer.Ordinal));
        var saved = DIYImageDataSerializer.CharacterSaveData.Deserialize($"{id}.JSON");
        foreach (var part in saved.imageData ?? [])
            if (part.bp is not null && IsUsable(part)) character.placements[part.bp] = new TransformData(part.p, part.r, part.s);
        character.addedAnimations = saved.AddedAnimationsData ?? [];
        return character;
    }

    /// <summary>Releases a character that was deleted.</summary>
    public static void Release(DiyObjectType type, string id)
    {
        if (loadedCharacters.Remove((type, id), out var released)) TextureMemoryManager.ReleaseAllAsync(released);
    }

    /// <summary>Sets the id, which is needed for saving.</summary>
    public void SetId(string id)
    {
        loadedCharacters.Remove((Type, Id));
        Id = id;
        loadedCharacters[(Type, Id)] = this;
    }

    /// <summary>Returns the photo of a part from its newest readable file. Older ones remain if the game ended while saving.</summary>
    public Picture? GetPhoto(string label)
    {
        if (photos.GetValueOrDefault(label).Alive() is { } loaded) return loaded;
        for (var i = files.Count - 1; i >= 0; i--)
        {
            if (GetLabel(files[i]) != label) continue;
            // The pixels of portraits are read later, since there may be hundreds.
            var photo = label == DIYSerializer.DISPLAY_IMAGE_SUFFIX
                ? SerDes.DeserializeImageLazily(files[i])
                : SerDes.DeserializeImage(files[i]);
            if (photo is not null) return photos[label] = photo;
            Log.Warning($"PhotoCharacter: {System.IO.Path.GetFileName(files[i])} can't be read");
        }
        return null;
    }

    /// <summary>Replaces the photo of a part, and takes ownership of the new one.</summary>
    /// <param name="isExpression">Whether the photo shows a facial expression.</param>
    public void SetPhoto(string label, Picture photo, bool isExpression = false)
    {
        var previous = photos.GetValueOrDefault(label);
        var wasUnsaved = !unsaved.Add(label);
        photos[label] = photo;
        TextureMemoryManager.Add(photo, this);
        if (isExpression && !addedAnimations.Contains(label)) addedAnimations.Add(label);
        OnPartChangedEvent.Raise(label);
        if (wasUnsaved) TextureMemoryManager.Remove(previous, this);
    }

    /// <summary>Sets the portrait for buttons and lists.</summary>
    public void SetDisplayImage(PixelBuffer picture) =>
        SetPhoto(DIYSerializer.DISPLAY_IMAGE_SUFFIX, ImageProcessor.MakeDisplayImage(picture));

    /// <summary>Returns the portrait. If it is lost, the photo of the head or another part takes its place.</summary>
    public Picture? GetDisplayImage() =>
        GetPhoto(DIYSerializer.DISPLAY_IMAGE_SUFFIX) ?? GetPhoto(nameof(CreateCharacterFromImages.BodyPartLabels.Head))
        ?? files.Select(GetLabel).Select(GetPhoto).FirstOrDefault(static photo => photo is not null);

    /// <summary>Returns how a part is placed on its limb, or null if it was never moved.</summary>
    public TransformData? GetPlacement(string label) => placements.TryGetValue(label, out var placement) ? placement : null;

    /// <summary>Sets how a part is placed; null restores the original placement.</summary>
    public void SetPlacement(string label, TransformData? placement)
    {
        if (placement is { } newPlacement) placements[label] = newPlacement;
        else placements.Remove(label);
        OnPartChangedEvent.Raise(label);
    }

    /// <summary>Saves all new photos, or none. The old files are deleted once the new ones are written.</summary>
    public List<string> SavePhotos(DIYSerializer store)
    {
        if (unsaved.Count == 0) return files;
        List<string> written = [];
        DataFile.WriteTogether(() =>
        {
            written = store.SaveImages(unsaved.Select(label => (photos[label], GetPrefix(label))));
            foreach (var oldFile in files.FindAll(file => unsaved.Contains(GetLabel(file)) && !written.Contains(file)))
                store.Delete(oldFile);
        });
        files.RemoveAll(file => unsaved.Contains(GetLabel(file)));
        files.AddRange(written);
        foreach (var label in unsaved) TextureMemoryManager.Remove(photos[label], this);
        unsaved.Clear();
        return files;
    }

    /// <summary>Saves how the parts are placed.</summary>
    /// <param name="parts">All parts, in their order.</param>
    public void SavePlacements(DIYImageDataSerializer store, List<DIYImageDataSerializer.ImageData> parts)
    {
        store.Initialize(Id);
        store.SetImageData(parts, addedAnimations);
        store.Serialize();
    }

    /// <summary>Marks the character as changed since its upload, so that it can be uploaded again.</summary>
    public void MarkUploadAsChanged() =>
        UploadedObjectLibrary.RemoveFromLibrary(DIYObjectLibrary.GetNameWithoutDeviceId(Id), isScene: false);

    private string GetPrefix(string label) => (Type, label) switch
    {
        (DiyObjectType.MultiCharacterMask3, _) => $"{(int)Preset}_{Id}_{label}",
        (_, WholeBody) => Id,
        _ => $"{Id}_{label}",
    };

    /// <summary>Reads the label of a part from a file name, where it precedes the time. Files of whole bodies have no label.</summary>
    private static string GetLabel(string file) => System.IO.Path.GetFileName(file).Split('_') switch
    {
        [_, _, _] => WholeBody,
        [.., var label, _] => label,
        _ => "",
    };

    private static bool IsUsable(DIYImageDataSerializer.ImageData part) =>
        float.IsFinite(part.p.Length()) && float.IsFinite(part.r.Length()) && IsUsableScale(part.s.X) && IsUsableScale(part.s.Y);

    private static bool IsUsableScale(float scale) => MathF.Abs(scale) is > 0 and <= MaxScale;
}

using Engine;
using Engine.Drawing;
using Engine.Objects;
using Engine.Storage;
using Game.App;
using Game.App.Storing;
using Game.Diy.Imaging;
using Game.WorldModel.Formats;
using Game.WorldModel.Made;

namespace Game.Diy.People;

/// <summary>
/// All that is known of one person made from photos: who she is, a photo for each part of her body, and how the parts lie.
/// All her copies show it, whoever changes her changes it, and nothing else writes her files.
/// </summary>
public sealed class PhotoPerson
{
    private const float LargestScale = 50;

    /// <summary>What the only photo of somebody shows who is in one piece.</summary>
    internal const string WholeBody = nameof(CreateCharacterFromImages.BodyPartLabels.singleImage);

    private static readonly Dictionary<(DiyObjectType Type, string Id), PhotoPerson> known = [];

    private readonly Dictionary<string, Picture> photos = []; // by the part that they show; gone as soon as nobody shows them
    private readonly Dictionary<string, TransformData> places = [];
    private readonly HashSet<string> unsaved = []; // photos that only the game has
    private readonly List<string> files = [];
    private List<string> addedAnimations = [];

    private PhotoPerson(DiyObjectType type, V3B.Preset preset, string id) => (Type, Preset, Id) = (type, preset, id);

    public DiyObjectType Type { get; }

    public V3B.Preset Preset { get; }

    /// <summary>Her first name, "#" and her maker's id: what rooms and files know her by. Somebody who isn't kept yet has none.</summary>
    public string Id { get; private set; }

    /// <summary>Her pictures. The registry shares the list, and so always knows all of them.</summary>
    public List<string> Files => files;

    /// <summary>The faces that have a photo of their own, in the order in which they got it.</summary>
    public IReadOnlyList<string> AddedAnimations => addedAnimations;

    public bool HasPhotos => photos.Keys.Concat(files.Select(LabelOf)).Any(static label => label != DIYSerializer.DISPLAY_IMAGE_SUFFIX);

    /// <summary>She has photos that aren't written yet.</summary>
    public bool HasNewPhotos => unsaved.Count > 0;

    /// <summary>Once they are written, only those are kept that somebody shows.</summary>
    internal IEnumerable<Picture> NewPhotos => unsaved.Select(label => photos[label]);

    /// <summary>A part looks different, or lies elsewhere.</summary>
    public event Action<string>? OnPartChangedEvent;

    /// <summary>Somebody who has no photo and no name yet.</summary>
    public static PhotoPerson Begin(DiyObjectType type, V3B.Preset preset) => new(type, preset, "");

    public static PhotoPerson? Find(DiyObjectType type, string id) => known.GetValueOrDefault((type, id));

    /// <summary>Somebody of whom only her files are left. Those that are no pictures of hers are ignored.</summary>
    public static PhotoPerson Read(DiyObjectType type, V3B.Preset preset, string id, IEnumerable<string> files)
    {
        if (Find(type, id) is { } present) return present;
        var person = known[(type, id)] = new PhotoPerson(type, preset, id);
        person.files.AddRange(files.Order(StringComparer.Ordinal));
        var saved = DIYImageDataSerializer.CharacterSaveData.Deserialize($"{id}.JSON");
        foreach (var part in saved.imageData ?? [])
            if (part.bp is not null && IsUsable(part)) person.places[part.bp] = new TransformData(part.p, part.r, part.s);
        person.addedAnimations = saved.AddedAnimationsData ?? [];
        return person;
    }

    /// <summary>She was thrown away for good.</summary>
    public static void Forget(DiyObjectType type, string id)
    {
        if (known.Remove((type, id), out var gone)) TextureMemoryManager.ReleaseAllAsync(gone);
    }

    /// <summary>From now on she can be kept.</summary>
    public void SetId(string id)
    {
        known.Remove((Type, Id));
        known[(Type, Id = id)] = this;
    }

    /// <summary>The photo that shows a part. Of several the newest counts that can be read: the game may have ended before the old one was deleted.</summary>
    public Picture? GetPhoto(string label)
    {
        if (photos.GetValueOrDefault(label).Alive() is { } shown) return shown;
        for (var i = files.Count - 1; i >= 0; i--)
        {
            if (LabelOf(files[i]) != label) continue;
            var photo = label == DIYSerializer.DISPLAY_IMAGE_SUFFIX ? SerDes.FindImage(files[i]) : SerDes.DeserializeImage(files[i]); // hundreds may have one
            if (photo is not null) return photos[label] = photo;
            Log.Warning($"PhotoPerson: {System.IO.Path.GetFileName(files[i])} can't be read");
        }
        return null;
    }

    /// <summary>Takes over a new photo of a part.</summary>
    /// <param name="isExpression">It is a face that she makes now and then.</param>
    public void SetPhoto(string label, Picture photo, bool isExpression = false)
    {
        var (last, wasUnsaved) = (photos.GetValueOrDefault(label), !unsaved.Add(label));
        photos[label] = photo;
        TextureMemoryManager.Add(photo, this);
        if (isExpression && !addedAnimations.Contains(label)) addedAnimations.Add(label);
        OnPartChangedEvent.Raise(label);
        if (wasUnsaved) TextureMemoryManager.Remove(last, this);
    }

    /// <summary>What she looks like on buttons and in lists.</summary>
    public void SetDisplayImage(PixelSheet picture) => SetPhoto(DIYSerializer.DISPLAY_IMAGE_SUFFIX, ImageProcessor.MakeDisplayImage(picture));

    /// <summary>Somebody whose portrait is lost is known by her face.</summary>
    public Picture? GetDisplayImage() =>
        GetPhoto(DIYSerializer.DISPLAY_IMAGE_SUFFIX) ?? GetPhoto(nameof(CreateCharacterFromImages.BodyPartLabels.Head))
        ?? files.Select(LabelOf).Select(GetPhoto).FirstOrDefault(static photo => photo is not null);

    /// <summary>How a part lies on its limb, if anybody has moved it.</summary>
    public TransformData? GetPlace(string label) => places.TryGetValue(label, out var place) ? place : null;

    /// <summary>Lays a part elsewhere; with nothing, to where it lay at first.</summary>
    public void SetPlace(string label, TransformData? place)
    {
        if (place is { } its) places[label] = its;
        else places.Remove(label);
        OnPartChangedEvent.Raise(label);
    }

    /// <summary>Writes the new photos, all or none. Only when the disk has them the old ones go.</summary>
    public List<string> SavePhotos(DIYSerializer store)
    {
        if (unsaved.Count == 0) return files;
        List<string> written = [];
        DataFile.WriteTogether(() =>
        {
            written = store.SaveImages(unsaved.Select(label => (photos[label], PrefixOf(label))));
            foreach (var old in files.FindAll(file => unsaved.Contains(LabelOf(file)) && !written.Contains(file))) store.Delete(old);
        });
        files.RemoveAll(file => unsaved.Contains(LabelOf(file)));
        files.AddRange(written);
        foreach (var label in unsaved) TextureMemoryManager.Remove(photos[label], this);
        unsaved.Clear();
        return files;
    }

    /// <summary>Writes how her parts lie.</summary>
    /// <param name="parts">All that she has, in their order.</param>
    public void SavePlaces(DIYImageDataSerializer store, List<DIYImageDataSerializer.ImageData> parts)
    {
        store.Initialize(Id);
        store.SetImageData(parts, addedAnimations);
        store.Serialize();
    }

    private string PrefixOf(string label) => (Type, label) switch
    {
        (DiyObjectType.MultiCharacterMask3, _) => $"{(int)Preset}_{Id}_{label}",
        (_, WholeBody) => Id,
        _ => $"{Id}_{label}",
    };

    /// <summary>It stands before the time. Somebody's only photo has none.</summary>
    private static string LabelOf(string file) => System.IO.Path.GetFileName(file).Split('_') switch
    {
        [_, _, _] => WholeBody,
        [.., var label, _] => label,
        _ => "",
    };

    private static bool IsUsable(DIYImageDataSerializer.ImageData part) =>
        float.IsFinite(part.p.Length()) && float.IsFinite(part.r.Length()) && IsScale(part.s.X) && IsScale(part.s.Y);

    private static bool IsScale(float scale) => MathF.Abs(scale) is > 0 and <= LargestScale;
}

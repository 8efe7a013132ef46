using System.Numerics;
using Engine.Drawing;
using Engine.Objects;
using Game.App;
using Game.App.Storing;
using Game.Gallery;
using Game.WorldModel.DiyObjects;

namespace Game.Diy.Imaging;

// Registers items that were made earlier, and creates copies of them from their photos.
public partial class ObjectCreator
{
    private static readonly Dictionary<string, Picture> textureCache = [];

    /// <summary>
    /// The template of all items; inactive, so that copies get picture and size before they are activated.
    /// Its child Main shows the picture.
    /// </summary>
    [Setup] private SceneObject targetPrefab = null!;

    [Setup] private bool shouldBeScaled = true; // to the height of the template's picture
    [Setup] private float maxLength = 2; // relative to the longer side of the template's picture
    [Setup] private bool canEditDIYObject = true;

    private readonly List<(string Name, Picture Display)> ownItems = [];
    private DIYSerializer diySerializer = null!;
    private PhotoCache photos = null!;

    public DiyObjectType DiyObjectType => diySerializer.imageType;

    public SceneObject Template => targetPrefab;

    /// <summary>All items of this kind that still exist, with their small pictures, the oldest first.</summary>
    public IReadOnlyList<(string Name, Picture Display)> OwnItems =>
        ownItems.FindAll(item => DIYObjectLibrary.Instance?.HasGameObject(DiyObjectType, item.Name) == true);

    protected override void OnCreated()
    {
        diySerializer = Get<DIYSerializer>()!;
        photos = new PhotoCache(textureCache, Object);
        DiyCreatorList.Add(this);
        SaveDownloadedObjects.OnObjectSavedEvent += CreateDownloadObject;
        if (canEditDIYObject) DIYEditorList.Add(this);
        var pictures = (diySerializer.GetAllFiles() ?? []).Where(static file => SplitFileName(file).Length > 2).ToList();
        SerDes.PreloadImageEnds(pictures);
        var filesByItem = pictures
            .OrderBy(static file => SplitFileName(file)[^1], StringComparer.Ordinal).ThenBy(static file => file, StringComparer.Ordinal)
            .GroupBy(static file => SplitFileName(file)[1]);
        foreach (var files in filesByItem) Register(files.Key, [.. files]);
    }

    protected override void OnDestroyed()
    {
        DiyCreatorList.Remove(this);
        SaveDownloadedObjects.OnObjectSavedEvent -= CreateDownloadObject;
        if (canEditDIYObject) DIYEditorList.Remove(this);
        TextureMemoryManager.ReleaseAllAsync(Object);
    }

    /// <summary>Creates an inactive copy of an item. Returns null if its picture can't be read.</summary>
    public SceneObject? Create(IReadOnlyList<string>? fileNames, string objectName)
    {
        if (fileNames?.FirstOrDefault(static file => !IsDisplayImage(file)) is not { } file
            || (photos.Load(file) ?? RestoreFromDisplayImage(file, fileNames)) is not { } picture)
            return null;
        var copy = targetPrefab.Copy();
        copy.Name = objectName;
        var defaultScale = GetInitialScale(picture);
        if (!diySerializer.GetObjectRotationAndScale(objectName, out var rotation, out var scale)) scale = defaultScale;
        PhotoShape.Show(copy, picture);
        PhotoShape.Rotate(copy, rotation);
        copy.LocalScale = scale;
        var diyObject = copy.Get<DIYObject>()!;
        diyObject.DefaultScale = defaultScale.Y;
        diySerializer.GetObjectDisplayName(objectName, out var displayName);
        diyObject.DisplayName = displayName;
        diyObject.Initialize(objectName, DiyObjectType, fileNames);
        diyObject.RegisterClone();
        return copy;
    }

    /// <summary>Adds an item from the gallery, whose pictures are already among the player's files.</summary>
    public void CreateDownloadObject(DiyObjectType type, IReadOnlyList<string> fileNames, string objectName)
    {
        if (type != DiyObjectType) return;
        Register(objectName, [.. fileNames]);
        if (Create(fileNames, objectName) is not { } created) return;
        OnDownloadedObjectCreatedEvent.Raise(created);
        created.Destroy();
    }

    public bool GetSavedObjectData(string name, out float rotation, out Vector3 scale) =>
        diySerializer.GetObjectRotationAndScale(name, out rotation, out scale);

    public void SaveEditedObjectData(string name, float rotation, Vector3 scale) =>
        diySerializer.SetObjectRotationAndScale(name, rotation, scale);

    public bool GetSavedDisplayName(string name, out string displayName) => diySerializer.GetObjectDisplayName(name, out displayName);

    public void SaveDisplayName(string name, string displayName) => diySerializer.SetObjectDisplayName(name, displayName);

    private static string[] SplitFileName(string file) => System.IO.Path.GetFileNameWithoutExtension(file).Split('_');

    /// <summary>Whether a file is a small picture. The suffix has to be in its place: an item may have the same name.</summary>
    private static bool IsDisplayImage(string file) => SplitFileName(file) is [_, _, DIYSerializer.DISPLAY_IMAGE_SUFFIX, _];

    /// <summary>Returns the scale at which a picture is as high as the template's, or less if it would be too long then.</summary>
    private Vector3 GetInitialScale(Picture picture)
    {
        if (!shouldBeScaled) return Vector3.One;
        var templateSize = PhotoShape.GetPicturePart(targetPrefab)!.Get<Sprite>()!.Picture!.Size;
        var scale = Math.Min(templateSize.Y / picture.Height, maxLength * Math.Max(templateSize.X, templateSize.Y) / picture.Width);
        return targetPrefab.LocalScale * new Vector3(scale, scale, 1);
    }

    /// <summary>Registers an item that was made earlier. If its small picture is missing, it is made again from the large one.</summary>
    private void Register(string name, List<string> files)
    {
        if (files.Find(static file => !IsDisplayImage(file)) is not { } photoFile || !SerDes.IsWholeImage(photoFile)) return;
        var display = files.FindLast(IsDisplayImage) is { } displayFile ? photos.LoadLazily(displayFile) : null;
        if (display is null)
        {
            if (photos.Load(photoFile) is not { } picture) return;
            display = ImageProcessor.MakeDisplayImage(new PixelBuffer(picture));
            files.Add(diySerializer.SaveImage(display, $"{name}_{DIYSerializer.DISPLAY_IMAGE_SUFFIX}"));
            photos.Add(files[^1], display);
        }
        Register(name, files, display);
    }

    private void Register(string name, List<string> files, Picture display)
    {
        DIYObjectLibrary.Instance!.AddPlayerMadeObject(DiyObjectType, name, files);
        ownItems.RemoveAll(item => item.Name == name);
        ownItems.Add((name, display));
        OnObjectCreated(display, name);
    }

    private void OnObjectCreated(Picture displayImage, string objectName)
    {
        diySerializer.GetObjectDisplayName(objectName, out var displayName);
        Announce(DiyObjectType, displayImage, objectName, displayName);
    }

    /// <summary>Releases the large photos of items that have no copies any more.</summary>
    private void ReleaseUnusedPhotos()
    {
        var library = DIYObjectLibrary.Instance!;
        foreach (var file in photos.Files
            .Where(file => !IsDisplayImage(file)
                && library.GetClones(DiyObjectType, SplitFileName(file)[1])?.Any(static clone => !clone.IsDestroyed) != true)
            .ToArray())
            photos.Remove(file);
    }

    /// <summary>Restores a damaged large picture from the small one, with less detail.</summary>
    private Picture? RestoreFromDisplayImage(string file, IEnumerable<string> files)
    {
        if (files.LastOrDefault(IsDisplayImage) is not { } displayFile || photos.Load(displayFile) is not { } display) return null;
        if (Picture.ReadSize(SerDes.ReadImage(file)) is not var (width, height)) return null;
        var picture = ImageProcessor.Enlarge(new PixelBuffer(display), width, height);
        photos.Add(file, picture);
        return picture;
    }
}

using System.Numerics;
using Engine.Animation;
using Engine.Drawing;
using Engine.Objects;
using Game.App;
using Game.App.Storing;
using Game.Gallery;
using Game.WorldModel;
using Game.WorldModel.Made;

namespace Game.Diy.Imaging;

/// <summary>Makes things of one kind out of photos, and makes them again after a start. No screen leads here yet.</summary>
public sealed class ObjectCreator : Component, IDiyObjectCreator, IDIYObjectEditor
{
    private const string SPAWNED_OBJECT_ANIM_TRIGGER = "OnDiyObjectSpawned";
    private const int DisplaySize = 256;

    private static readonly Dictionary<string, Picture?> textureCache = [];

    /// <summary>Inactive, so that a thing wakes with its picture and size. Its #Main shows the picture.</summary>
    [Setup] private SceneObject targetPrefab = null!;

    [Setup] private bool canEditDIYObject = true;

    private DIYSerializer diySerializer = null!;

    public static event Action<SceneObject>? OnNewObjectCreatedEvent;

    /// <summary>A thing or person that can be had from now on: its kind, its picture (256 dots at most), its whole name, and what the player calls it.</summary>
    public static event Action<DiyObjectType, Picture, string, string>? OnObjectCreatedEvent;

    /// <summary>A thing has just been made from a photo, and is shown to its maker.</summary>
    public static event Action<SceneObject>? OnObjectSpawnedEvent;

    public DiyObjectType DiyObjectType => diySerializer.imageType;

    public static void Announce(SceneObject created) => OnNewObjectCreatedEvent.Raise(created);

    public static void Announce(DiyObjectType type, Picture displayImage, string objectName, string displayName) => OnObjectCreatedEvent.Raise(type, displayImage, objectName, displayName);

    public static void AnnounceSpawned(SceneObject created) => OnObjectSpawnedEvent.Raise(created);

    protected override void OnCreated()
    {
        diySerializer = Get<DIYSerializer>()!;
        DiyCreatorList.Add(this);
        if (canEditDIYObject) DIYEditorList.Add(this);
        foreach (var files in (diySerializer.GetAllFiles() ?? []).Order(StringComparer.Ordinal).Where(static file => Fields(file).Length > 2).GroupBy(static file => Fields(file)[1]))
            if (files.Any(static file => !IsDisplay(file))) Register(files.Key, [.. files]);
    }

    protected override void OnDestroyed()
    {
        DiyCreatorList.Remove(this);
        if (canEditDIYObject) DIYEditorList.Remove(this);
        TextureMemoryManager.ReleaseAllAsync(Object);
    }

    /// <summary>The player likes the photo as it is cut: it becomes a thing. Its picture is written first, for everything else can be made again out of that.</summary>
    public SceneObject? OnConfirmed(Picture finalTexture, string enteredName)
    {
        var name = FindFreeName(enteredName);
        var file = diySerializer.SaveImage(finalTexture, name);
        Keep(file, finalTexture);
        Register(name, [file]);
        if (Create(DIYObjectLibrary.Instance!.GetObjectFiles(DiyObjectType, name), name) is not { } created) return null;
        Announce(created);
        created.Position = new Vector3((Camera.Main?.Object.Position.Flat() ?? default) + new Vector2(Chance.Dice.NextSingle(), Chance.Dice.NextSingle()) * 4 - new Vector2(2), 0);
        created.Active = true;
        AnnounceSpawned(created);
        created.Get<Draggable>()?.Spawned(true);
        created.Get<Animator>()?.SetTrigger(SPAWNED_OBJECT_ANIM_TRIGGER);
        return created;
    }

    /// <summary>One more of a thing, asleep; nothing if its picture can't be read.</summary>
    public SceneObject? Create(IReadOnlyList<string>? fileNames, string objectName)
    {
        if (fileNames?.FirstOrDefault(static file => !IsDisplay(file)) is not { } file || Load(file) is not { } picture) return null;
        var made = targetPrefab.Copy();
        made.Name = objectName;
        Show(made, picture);
        var its = made.Get<DIYObject>()!;
        diySerializer.GetObjectDisplayName(objectName, out var displayName);
        its.DisplayName = displayName;
        its.Initialize(objectName, DiyObjectType, fileNames);
        its.RegisterClone();
        return made;
    }

    public bool GetSavedObjectData(string name, out float rotation, out Vector3 scale) => diySerializer.GetObjectRotationAndScale(name, out rotation, out scale);

    public void SaveEditedObjectData(string name, float rotation, Vector3 scale) => diySerializer.SetObjectRotationAndScale(name, rotation, scale);

    public bool GetSavedDisplayName(string name, out string displayName) => diySerializer.GetObjectDisplayName(name, out displayName);

    public void SaveDisplayName(string name, string displayName) => diySerializer.SetObjectDisplayName(name, displayName);

    private static string[] Fields(string file) => System.IO.Path.GetFileNameWithoutExtension(file).Split('_');

    /// <summary>A toy may be called so as well.</summary>
    private static bool IsDisplay(string file) => Fields(file) is [_, _, DIYSerializer.DISPLAY_IMAGE_SUFFIX, _];

    private void Register(string name, List<string> files)
    {
        var display = files.FindLast(IsDisplay) is { } known ? SerDes.DeserializeImage(known) : null;
        if (display is null)
        {
            if (Load(files.Find(static file => !IsDisplay(file))!) is not { } picture) return;
            var small = new PixelSheet(picture);
            ImageProcessor.ResizeToPotTexture(small, DisplaySize, DisplaySize);
            display = small.ToPicture();
            files.Add(diySerializer.SaveImage(display, $"{name}_{DIYSerializer.DISPLAY_IMAGE_SUFFIX}"));
        }
        DIYObjectLibrary.Instance!.AddMadeObject(DiyObjectType, name, files);
        diySerializer.GetObjectDisplayName(name, out var displayName);
        TextureMemoryManager.Add(display, Object);
        Announce(DiyObjectType, display, name, displayName);
    }

    /// <summary>Two things of one name would share their pictures.</summary>
    private string FindFreeName(string enteredName)
    {
        var wanted = string.IsNullOrWhiteSpace(enteredName) ? $"{Chance.Dice.Next(1000)}" : enteredName;
        var taken = (diySerializer.GetAllFiles() ?? []).Select(static file => Fields(file).ElementAtOrDefault(1)).ToHashSet(StringComparer.OrdinalIgnoreCase);
        var name = $"{wanted}#{UserInfo.User_ID}";
        for (var number = 2; taken.Contains(name); number++) name = $"{wanted}-{number}#{UserInfo.User_ID}";
        return name;
    }

    private Picture? Load(string file)
    {
        if (textureCache.GetValueOrDefault(file).Alive() is { } known) return known;
        var picture = SerDes.DeserializeImage(file);
        if (picture is not null) Keep(file, picture);
        return picture;
    }

    private void Keep(string file, Picture picture)
    {
        textureCache[file] = picture;
        TextureMemoryManager.Add(picture, Object);
    }

    /// <summary>The picture is as high as that of the template, and stands on its lower edge.</summary>
    private void Show(SceneObject made, Picture picture)
    {
        var sprite = PhotoShape.PictureOf(made)!.Get<Sprite>()!;
        if (!diySerializer.GetObjectRotationAndScale(made.Name, out var rotation, out var scale)) scale = made.LocalScale * new Vector3(new Vector2((float)sprite.Picture!.Height / picture.Height), 1);
        sprite.Picture = picture;
        made.LocalScale = scale;
        PhotoShape.Turn(made, rotation);
    }
}

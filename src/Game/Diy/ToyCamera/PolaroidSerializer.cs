using System.Globalization;
using System.Numerics;
using Engine.Drawing;
using Engine.Objects;
using Engine.Storage;
using Game.App;
using Game.App.Storing;
using Game.Diy.Imaging;
using Game.WorldModel;
using Game.WorldModel.DiyObjects;

namespace Game.Diy.ToyCamera;

/// <summary>Makes prints of photos, and registers them again after each start. A photo is only read when its print is created.</summary>
public sealed class PolaroidSerializer : Component, IDiyObjectCreator
{
    private static readonly Dictionary<string, Picture> textureCache = [];

    private static PolaroidSerializer? instance;

    [Setup] private SceneObject targetPrefab = null!;

    private DIYSerializer diySerializer = null!;
    private PhotoCache photos = null!;

    public static PolaroidSerializer? Instance => instance.Alive();

    public DiyObjectType DiyObjectType => DiyObjectType.Polaroid;

    protected override void OnCreated()
    {
        instance = this;
        diySerializer = Get<DIYSerializer>()!;
        photos = new PhotoCache(textureCache, Object);
        DiyCreatorList.Add(this);
        DIYObject.onDiyObjectDeletedStaticEvent += OnObjectDeleted;
        foreach (var file in (diySerializer.GetAllFiles() ?? []).Order(StringComparer.Ordinal))
            if (System.IO.Path.GetFileName(file).Split('_') is [_, var name, _]
                && !DIYObjectLibrary.Instance!.HasGameObject(DiyObjectType, name))
                DIYObjectLibrary.Instance.AddPlayerMadeObject(DiyObjectType, name, [file]);
    }

    protected override void OnDestroyed()
    {
        DiyCreatorList.Remove(this);
        DIYObject.onDiyObjectDeletedStaticEvent -= OnObjectDeleted;
        TextureMemoryManager.ReleaseAllAsync(Object, true);
    }

    /// <summary>Whether a picture is that of a print which isn't uploaded.</summary>
    public static bool IsPrivate(string file) =>
        Settings.GetText(StorageKeys.PRIVATE_PRINTS).Split('|').Contains(System.IO.Path.GetFileName(file));

    /// <summary>Excludes all present prints from uploads, since they may show a character that was deleted.</summary>
    public void MakeAllPrivate()
    {
        var files = (diySerializer.GetAllFiles() ?? []).Select(System.IO.Path.GetFileName);
        Settings.SetText(StorageKeys.PRIVATE_PRINTS, string.Join('|', files));
    }

    /// <summary>Excludes another print from uploads, since it shows one that is excluded.</summary>
    public static void MakePrivate(SceneObject print)
    {
        var file = System.IO.Path.GetFileName(print.Get<DIYObject>()!.FileNames[0]);
        Settings.SetText(StorageKeys.PRIVATE_PRINTS, $"{Settings.GetText(StorageKeys.PRIVATE_PRINTS)}|{file}");
    }

    /// <summary>
    /// Creates a print that falls down beside the camera.
    /// The file is written first, since the print would otherwise be lost at the next start.
    /// </summary>
    public SceneObject? CreatePolaroidPrefabInstance(Picture photo, Vector3 cameraPosition)
    {
        var name = FindFreeName();
        var file = diySerializer.SaveImage(photo, name);
        photos.Add(file, photo);
        DIYObjectLibrary.Instance!.AddPlayerMadeObject(DiyObjectType, name, [file]);
        if (Create([file], name) is not { } polaroid) return null;
        var (sin, cos) = MathF.SinCos(GameRandom.Shared.NextSingle() * MathF.Tau);
        polaroid.Position = cameraPosition + new Vector3(-sin, cos, 0);
        polaroid.Active = true;
        if (polaroid.Get<Draggable>() is not { } draggable) return polaroid;
        draggable.Spawned();
        draggable.Stabilize(unmute: false);
        draggable.Fall(); // as if it were dropped by hand, so that it isn't hidden by other items
        return polaroid;
    }

    public SceneObject? Create(IReadOnlyList<string>? fileNames, string name)
    {
        if (fileNames is not [var file, ..] || photos.Load(file) is not { } photo) return null;
        var polaroid = targetPrefab.Copy();
        polaroid.Name = name;
        polaroid.Get<PolaroidCreator>()!.CreateInstance(photo);
        var diyObject = polaroid.Get<DIYObject>()!;
        diyObject.Initialize(name, DiyObjectType, fileNames);
        diyObject.RegisterClone();
        return polaroid;
    }

    /// <summary>
    /// Returns the time and the player's id as a name.
    /// If it is taken, by a photo in the same second or at the end of summer time, a later time is used.
    /// </summary>
    private static string FindFreeName()
    {
        for (var time = DateTime.Now; ; time = time.AddSeconds(1))
        {
            var name = $"{time.ToString("yyyyMMddHHmmss", CultureInfo.InvariantCulture)}#{UserInfo.User_ID}";
            if (!DIYObjectLibrary.Instance!.HasGameObject(DiyObjectType.Polaroid, name)) return name;
        }
    }

    private void OnObjectDeleted(DIYObject deleted)
    {
        foreach (var file in deleted.FileNames)
        {
            photos.Remove(file);
            textureCache.Remove(file);
        }
    }
}

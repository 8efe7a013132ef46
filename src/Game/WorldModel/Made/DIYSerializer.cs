using System.Globalization;
using System.Numerics;
using Engine.Drawing;
using Engine.Objects;
using Engine.Storage;
using Game.App.Storing;

namespace Game.WorldModel.Made;

/// <summary>Keeps what players make of one kind: the pictures, and how each thing was turned, sized and called.</summary>
public sealed class DIYSerializer : Component
{
    public const string SAVED_IMAGE_PATH = "SavedPictures/";
    public const string DISPLAY_IMAGE_SUFFIX = "display";
    public const string DIYOBJECT_DEFAULT_DATA_FORMAT = "diyObjectData_{0}.json";

    // Nobody would ever find a thing again that is a speck, or larger than its room.
    private const float SmallestScale = 0.001f;
    private const float LargestScale = 100;

    private static int changes; // of any side file: each made person has a serializer of her own, and all of a kind share one file

    [Setup] public DiyObjectType imageType;

    private readonly Dictionary<string, DIYDefaultData> nameToDIYDataMap = [];
    private readonly Dictionary<string, string> nameToDisplayNameMap = [];
    private int? changesRead;

    private string SideFile => SideFileOf(imageType);

    /// <summary>Which of the name's parts, after the kind, tells whose picture it is. Some characters put their preset's number first.</summary>
    public static int IdFieldOf(DiyObjectType type) => type is DiyObjectType.MultiCharacterMask1 or DiyObjectType.MultiCharacterMask2 or DiyObjectType.MultiCharacterMask3 ? 2 : 1;

    /// <summary>When a thing was made, by the oldest of its pictures: a text that puts the newest last.</summary>
    public static string AgeOf(IEnumerable<string> files) => files.Select(static file => System.IO.Path.GetFileNameWithoutExtension(file).Split('_')[^1]).Min(StringComparer.Ordinal) ?? "";

    /// <summary>Whether a thing can be as large as a file says.</summary>
    public static bool IsScale(float scale) => MathF.Abs(scale) is >= SmallestScale and <= LargestScale;

    /// <summary>The whole names of all things of a kind that there ever were: what is thrown away leaves its own behind.</summary>
    public static IEnumerable<string> FindNames(DiyObjectType type) => (ReadSideFile(type)?.displayNameData ?? []).Select(static data => data.name).OfType<string>();

    /// <summary>Keeps a picture under the thing's name and the time; answers its path.</summary>
    public string SaveImage(Picture picture, string prefix) => AlternateSaveImage(picture, NameFor(prefix));

    /// <summary>The same for pictures that belong together: after a crash all of them are there, or none.</summary>
    public List<string> SaveImages(IEnumerable<(Picture Picture, string Prefix)> pictures)
    {
        var named = pictures.Select(entry => (Path: PathFor(NameFor(entry.Prefix)), entry.Picture)).ToList();
        var files = named.AsParallel().AsOrdered().Select(static entry => (entry.Path, Content: entry.Picture.EncodePng())).ToList();
        DataFile.WriteTogether(files);
        return files.ConvertAll(static file => file.Path);
    }

    /// <summary>Keeps a picture that already has a name; answers its path.</summary>
    public string AlternateSaveImage(Picture picture, string name) => AlternateSaveImage(picture.EncodePng(), name);

    /// <param name="png">The picture as a file.</param>
    public string AlternateSaveImage(byte[] png, string name)
    {
        var path = PathFor(name);
        DataFile.Write(path, png);
        return path;
    }

    /// <summary>All pictures of this kind, without those that were set aside; nothing before the first picture of any kind.</summary>
    public string[]? GetAllFiles()
    {
        var folder = DataFolder.Resolve(SAVED_IMAGE_PATH);
        var files = DataFile.FilesIn(folder);
        return files.Count > 0 || Directory.Exists(folder) ? [.. files.Where(file => System.IO.Path.GetFileName(file).StartsWith($"{imageType}_", StringComparison.Ordinal) && file.EndsWith(".png", StringComparison.Ordinal))] : null;
    }

    /// <summary>The pictures that one thing is made of.</summary>
    public List<string> GetFilesByID(string id) =>
        [.. (GetAllFiles() ?? []).Where(path => System.IO.Path.GetFileName(path).Split('_').ElementAtOrDefault(IdFieldOf(imageType)) == id)];

    /// <summary>How a thing was turned, in degrees, and sized. False if nothing usable is known.</summary>
    public bool GetObjectRotationAndScale(string name, out float rotation, out Vector3 scale)
    {
        ReadSideFile();
        var isKnown = nameToDIYDataMap.TryGetValue(name, out var data);
        (rotation, scale) = isKnown ? (data.rotation, new Vector3(data.scaleX, data.scaleY, 1)) : (0, Vector3.One);
        return isKnown && IsScale(data.scaleX) && IsScale(data.scaleY);
    }

    public void SetObjectRotationAndScale(string name, float rotation, Vector3 scale)
    {
        ReadSideFile();
        nameToDIYDataMap[name] = new DIYDefaultData { name = name, rotation = rotation, scaleX = scale.X, scaleY = scale.Y };
        WriteSideFile();
    }

    /// <summary>What the player called it. False, and the name without its maker, if nothing was saved.</summary>
    public bool GetObjectDisplayName(string name, out string displayName)
    {
        ReadSideFile();
        var isKnown = nameToDisplayNameMap.TryGetValue(name, out var saved);
        displayName = saved ?? DIYObjectLibrary.GetNameWithoutDeviceId(name);
        return isKnown;
    }

    public void SetObjectDisplayName(string name, string displayName)
    {
        ReadSideFile();
        nameToDisplayNameMap[name] = displayName;
        WriteSideFile();
    }

    public void Delete(string fileName) => SerDes.Delete(fileName);

    private string NameFor(string prefix)
    {
        var owner = string.IsNullOrWhiteSpace(prefix) ? "" : $"{prefix}_";
        return $"{imageType}_{owner}{DateTime.Now.ToString("yyyyMMddHHmmss", CultureInfo.InvariantCulture)}.png";
    }

    private static string PathFor(string name)
    {
        // Downloaded pictures bring their names along.
        if (!DataFolder.IsFileName(name)) throw new UnauthorizedAccessException($"'{name}' is no name for a picture");
        DataFile.MakeFolder(DataFolder.Resolve(SAVED_IMAGE_PATH));
        return DataFolder.Resolve(SAVED_IMAGE_PATH + name);
    }

    private static string SideFileOf(DiyObjectType type) => string.Format(CultureInfo.InvariantCulture, DIYOBJECT_DEFAULT_DATA_FORMAT, type);

    private static SerializedDIYDefaultData? ReadSideFile(DiyObjectType type) => SerDes.FindRecord<SerializedDIYDefaultData>(SideFileOf(type));

    private void ReadSideFile()
    {
        if (changesRead == changes) return;
        changesRead = changes;
        nameToDIYDataMap.Clear();
        nameToDisplayNameMap.Clear();
        var saved = ReadSideFile(imageType);
        foreach (var data in saved?.scaleRotateData?.FindAll(static data => data.IsPossible) ?? []) nameToDIYDataMap.TryAdd(data.name ?? "", data);
        foreach (var data in saved?.displayNameData ?? []) nameToDisplayNameMap.TryAdd(data.name ?? "", data.displayName ?? "");
    }

    private void WriteSideFile()
    {
        SerDes.Serialize(SideFile, new SerializedDIYDefaultData
        {
            displayNameData = [.. nameToDisplayNameMap.Select(entry => new DIYDisplayNameData { name = entry.Key, displayName = entry.Value })],
            scaleRotateData = [.. nameToDIYDataMap.Values],
        }, SerDes.EncodingType.JSON);
        changesRead = ++changes;
    }

    /// <summary>The file beside the pictures of one kind.</summary>
    public sealed class SerializedDIYDefaultData
    {
        public List<DIYDisplayNameData>? displayNameData;
        public List<DIYDefaultData>? scaleRotateData;
    }

    /// <summary>A thing's full name, and what the player typed.</summary>
    public struct DIYDisplayNameData
    {
        public string? name;
        public string? displayName;
    }

    /// <summary>How a thing was turned, in degrees, and sized.</summary>
    public struct DIYDefaultData
    {
        public string? name;
        public float rotation;
        public float scaleX;
        public float scaleY;

        internal readonly bool IsPossible => float.IsFinite(rotation) && MathF.Abs(scaleX) <= LargestScale && MathF.Abs(scaleY) <= LargestScale;
    }
}

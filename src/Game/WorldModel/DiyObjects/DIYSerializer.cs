using System.Globalization;
using System.Numerics;
using Engine.Drawing;
using Engine.Objects;
using Engine.Storage;
using Game.App.Storing;

namespace Game.WorldModel.DiyObjects;

/// <summary>Saves the pictures of player-made objects of one kind, and each object's angle, size and display name.</summary>
public sealed class DIYSerializer : Component
{
    public const string SAVED_IMAGE_PATH = "SavedPictures/";
    public const string DISPLAY_IMAGE_SUFFIX = "display";
    public const string DIYOBJECT_DEFAULT_DATA_FORMAT = "diyObjectData_{0}.json";

    // Limits for an object's scale. Beyond them, the object would be invisibly small, or much larger than its room.
    private const float MinScale = 0.001f;
    private const float MaxScale = 100;

    // Counts changes to all data files: several serializers may share one, and have to read it again after a change.
    private static int changeCount;

    [Setup] public DiyObjectType imageType;

    private readonly Dictionary<string, DIYDefaultData> nameToDIYDataMap = [];
    private readonly Dictionary<string, string> nameToDisplayNameMap = [];
    private int? changeCountWhenRead;

    private string DataFileName => GetDataFileName(imageType);

    /// <summary>Returns which part of a picture's file name is the object's id. Some characters have their preset's number first.</summary>
    public static int GetIdPartIndex(DiyObjectType type) =>
        type is DiyObjectType.MultiCharacterMask1 or DiyObjectType.MultiCharacterMask2 or DiyObjectType.MultiCharacterMask3 ? 2 : 1;

    /// <summary>Returns when an object was made, by the oldest of its pictures, as a text that sorts by time.</summary>
    public static string GetCreationTime(IEnumerable<string> files) =>
        files.Select(static file => System.IO.Path.GetFileNameWithoutExtension(file).Split('_')[^1]).Min(StringComparer.Ordinal) ?? "";

    /// <summary>Whether an object can have this scale.</summary>
    public static bool IsScale(float scale) => MathF.Abs(scale) is >= MinScale and <= MaxScale;

    /// <summary>Returns the full names of all objects of a kind that were ever made, also of deleted ones.</summary>
    public static IEnumerable<string> FindNames(DiyObjectType type) =>
        (ReadDataFile(type)?.displayNameData ?? []).Select(static data => data.name).OfType<string>();

    /// <summary>Saves a picture under the object's name and the current time. Returns its path.</summary>
    public string SaveImage(Picture picture, string prefix) => AlternateSaveImage(picture, CreateFileName(prefix));

    /// <summary>Saves pictures that belong together: after a crash, either all of them exist or none. Returns their paths.</summary>
    public List<string> SaveImages(IEnumerable<(Picture Picture, string Prefix)> pictures)
    {
        var named = pictures.Select(entry => (Path: PreparePath(CreateFileName(entry.Prefix)), entry.Picture)).ToList();
        var files = named.AsParallel().AsOrdered().Select(static entry => (entry.Path, Content: entry.Picture.EncodePng())).ToList();
        DataFile.WriteTogether(files);
        return files.ConvertAll(static file => file.Path);
    }

    /// <summary>Saves a picture under a name that it already has. Returns its path.</summary>
    public string AlternateSaveImage(Picture picture, string name) => AlternateSaveImage(picture.EncodePng(), name);

    /// <param name="png">The picture as PNG data.</param>
    public string AlternateSaveImage(byte[] png, string name)
    {
        var path = PreparePath(name);
        DataFile.Write(path, png);
        return path;
    }

    /// <summary>Returns the paths of all pictures of this kind, null if no picture of any kind was ever saved.</summary>
    public string[]? GetAllFiles()
    {
        var folder = DataFolder.Resolve(SAVED_IMAGE_PATH);
        var files = DataFile.FilesIn(folder);
        return files.Count > 0 || Directory.Exists(folder)
            ? [.. files.Where(file => System.IO.Path.GetFileName(file).StartsWith($"{imageType}_", StringComparison.Ordinal)
                && file.EndsWith(".png", StringComparison.Ordinal))]
            : null;
    }

    /// <summary>Returns the paths of an object's pictures.</summary>
    public List<string> GetFilesByID(string id) =>
        [.. (GetAllFiles() ?? [])
            .Where(path => System.IO.Path.GetFileName(path).Split('_').ElementAtOrDefault(GetIdPartIndex(imageType)) == id)];

    /// <summary>Finds the angle, in degrees, and the scale of an object. Returns false if nothing usable was saved.</summary>
    public bool GetObjectRotationAndScale(string name, out float rotation, out Vector3 scale)
    {
        ReadDataFile();
        var isKnown = nameToDIYDataMap.TryGetValue(name, out var data);
        (rotation, scale) = isKnown ? (data.rotation, new Vector3(data.scaleX, data.scaleY, 1)) : (0, Vector3.One);
        return isKnown && IsScale(data.scaleX) && IsScale(data.scaleY);
    }

    public void SetObjectRotationAndScale(string name, float rotation, Vector3 scale)
    {
        ReadDataFile();
        nameToDIYDataMap[name] = new DIYDefaultData { name = name, rotation = rotation, scaleX = scale.X, scaleY = scale.Y };
        WriteDataFile();
    }

    /// <summary>Finds an object's display name. If none was saved, returns false and the object's name without the maker's id.</summary>
    public bool GetObjectDisplayName(string name, out string displayName)
    {
        ReadDataFile();
        var isKnown = nameToDisplayNameMap.TryGetValue(name, out var saved);
        displayName = saved ?? DIYObjectLibrary.GetNameWithoutDeviceId(name);
        return isKnown;
    }

    public void SetObjectDisplayName(string name, string displayName)
    {
        ReadDataFile();
        nameToDisplayNameMap[name] = displayName;
        WriteDataFile();
    }

    public void Delete(string fileName) => SerDes.Delete(fileName);

    private string CreateFileName(string prefix)
    {
        var owner = string.IsNullOrWhiteSpace(prefix) ? "" : $"{prefix}_";
        return $"{imageType}_{owner}{DateTime.Now.ToString("yyyyMMddHHmmss", CultureInfo.InvariantCulture)}.png";
    }

    private static string PreparePath(string name)
    {
        // The name may come from a downloaded picture.
        if (!DataFolder.IsFileName(name)) throw new UnauthorizedAccessException($"'{name}' isn't a valid name for a picture file");
        DataFile.MakeFolder(DataFolder.Resolve(SAVED_IMAGE_PATH));
        return DataFolder.Resolve(SAVED_IMAGE_PATH + name);
    }

    private static string GetDataFileName(DiyObjectType type) =>
        string.Format(CultureInfo.InvariantCulture, DIYOBJECT_DEFAULT_DATA_FORMAT, type);

    private static SerializedDIYDefaultData? ReadDataFile(DiyObjectType type) =>
        SerDes.FindRecord<SerializedDIYDefaultData>(GetDataFileName(type));

    private void ReadDataFile()
    {
        if (changeCountWhenRead == changeCount) return;
        changeCountWhenRead = changeCount;
        nameToDIYDataMap.Clear();
        nameToDisplayNameMap.Clear();
        var saved = ReadDataFile(imageType);
        foreach (var data in saved?.scaleRotateData?.FindAll(static data => data.IsValid) ?? [])
            nameToDIYDataMap.TryAdd(data.name ?? "", data);
        foreach (var data in saved?.displayNameData ?? []) nameToDisplayNameMap.TryAdd(data.name ?? "", data.displayName ?? "");
    }

    private void WriteDataFile()
    {
        SerDes.Serialize(DataFileName, new SerializedDIYDefaultData
        {
            displayNameData =
                [.. nameToDisplayNameMap.Select(entry => new DIYDisplayNameData { name = entry.Key, displayName = entry.Value })],
            scaleRotateData = [.. nameToDIYDataMap.Values],
        }, SerDes.EncodingType.JSON);
        changeCountWhenRead = ++changeCount;
    }

    /// <summary>The data file for all objects of one kind.</summary>
    public sealed class SerializedDIYDefaultData
    {
        public List<DIYDisplayNameData>? displayNameData;
        public List<DIYDefaultData>? scaleRotateData;
    }

    /// <summary>An object's full name and its display name.</summary>
    public struct DIYDisplayNameData
    {
        public string? name;
        public string? displayName;
    }

    /// <summary>An object's angle, in degrees, and its scale.</summary>
    public struct DIYDefaultData
    {
        public string? name;
        public float rotation;
        public float scaleX;
        public float scaleY;

        internal readonly bool IsValid =>
            float.IsFinite(rotation) && MathF.Abs(scaleX) <= MaxScale && MathF.Abs(scaleY) <= MaxScale;
    }
}

using System.Collections;
using System.Numerics;
using System.Reflection;
using System.Text;
using System.Text.Encodings.Web;
using System.Text.Json;
using System.Text.Json.Serialization;
using System.Text.Json.Serialization.Metadata;
using Engine;
using Engine.Drawing;
using Engine.Storage;

namespace Game.App.Storing;

/// <summary>Reads and writes the game's files in the data folder: records as JSON, or plain bytes.</summary>
public static class SerDes
{
    private const int PngStartLength = 100; // bytes; more than precedes the pixels in the game's PNG files

    /// <summary>The folders that <see cref="DeleteAll"/> doesn't delete.</summary>
    public static readonly IReadOnlySet<string> RESERVED_DIRS = new HashSet<string> { "Editor", Settings.FolderName };

    private static readonly JsonSerializerOptions Json = new()
    {
        IncludeFields = true,
        IgnoreReadOnlyProperties = true,
        Encoder = JavaScriptEncoder.UnsafeRelaxedJsonEscaping, // the default one escapes "+" and accented letters
        NumberHandling = JsonNumberHandling.AllowNamedFloatingPointLiterals,
        TypeInfoResolver = new DefaultJsonTypeInfoResolver
        {
            Modifiers = { UseLowerCaseCoordinates, SkipReadOnlyProperties, IgnoreNullValues },
        },
    };

    private static ReadOnlySpan<byte> PngStart => [0x89, (byte)'P', (byte)'N', (byte)'G'];

    private static ReadOnlySpan<byte> PngEnd => [(byte)'I', (byte)'E', (byte)'N', (byte)'D', 0xAE, 0x42, 0x60, 0x82];

    /// <summary>The format of a file.</summary>
    public enum EncodingType
    {
        JSON = 0,
        Binary = 1,
    }

    /// <summary>Returns the full path of a file in the data folder. Throws if the path leads out of it.</summary>
    public static string EnsureCorrectPath(string fileName) => DataFolder.Resolve(fileName);

    public static void Serialize(string fileName, object record, EncodingType encoding)
    {
        var path = EnsureCorrectPath(fileName);
        switch (encoding)
        {
            case EncodingType.JSON:
                DataFile.Write(path, Encoding.UTF8.GetBytes(ToText(record) + "\n"));
                Log.Info($"Serialized Data to: {path}");
                break;
            case EncodingType.Binary:
                DataFile.Write(path, (byte[])record);
                break;
            default:
                ReportUnknown(encoding);
                break;
        }
    }

    /// <summary>Writes a picture as PNG.</summary>
    public static void SerializeImage(string fileName, Picture picture) => DataFile.Write(EnsureCorrectPath(fileName), picture.EncodePng());

    /// <summary>Returns the picture in a file, or null if there is none or it can't be read.</summary>
    public static Picture? DeserializeImage(string fileName)
    {
        Picture? picture = null;
        if (Exists(fileName, isPersistentData: true)) Try(() => (picture = Picture.FromFile(ReadImage(fileName))) is not null);
        return picture;
    }

    /// <summary>
    /// Returns the picture in a file, but reads its pixels only when it is drawn. Used for lists of thousands of pictures.
    /// A file that isn't in the form in which the game writes pictures is read at once.
    /// </summary>
    public static Picture? DeserializeImageLazily(string fileName)
    {
        byte[] ends = [];
        return Try(() => HasPngStartAndEnd(ends = ReadEnds(fileName)) && CanBeReadLater(fileName))
            && Picture.ReadSize(ends) is var (width, height)
            ? Picture.FromDisk(width, height, () => ReadImage(fileName))
            : DeserializeImage(fileName);
    }

    /// <summary>Whether a file starts and ends like a complete PNG. This is much faster than decoding it.</summary>
    public static bool IsWholeImage(string fileName) => Try(() => HasPngStartAndEnd(ReadEnds(fileName)));

    /// <summary>
    /// Reads the start and end of many pictures in parallel, so that reading them one by one afterwards is fast even on a network drive.
    /// </summary>
    public static void PreloadImageEnds(IEnumerable<string> fileNames) => Parallel.ForEach(fileNames, static file => IsWholeImage(file));

    /// <summary>
    /// Whether the pixels can be read later.
    /// If the file has no backup, it is checked completely now, so that the caller can still use another picture.
    /// </summary>
    private static bool CanBeReadLater(string fileName) =>
        DataFile.HasBackup(EnsureCorrectPath(fileName)) || PngChecksums.AreValid(ReadImage(fileName));

    /// <summary>
    /// Returns the first and last bytes of a file. If they are damaged, the whole file is read, so that its backup can replace it.
    /// </summary>
    private static byte[] ReadEnds(string fileName) =>
        DataFile.ReadEnds(EnsureCorrectPath(fileName), PngStartLength, PngEnd.Length) is var ends && HasPngStartAndEnd(ends)
            ? ends
            : ReadImage(fileName);

    /// <summary>
    /// Returns the bytes of a picture file. Damaged ones are replaced by their backup, and never become a backup themselves.
    /// </summary>
    public static byte[] ReadImage(string fileName) =>
        DataFile.Read(EnsureCorrectPath(fileName), static content => !HasPngStartAndEnd(content) || !PngChecksums.AreValid(content));

    private static bool HasPngStartAndEnd(ReadOnlySpan<byte> png) => png.StartsWith(PngStart) && png.EndsWith(PngEnd);

    /// <summary>
    /// Returns the record or the bytes in a file, or the default if they can't be read.
    /// A damaged record is moved aside, so that it isn't overwritten, and its backup is read instead.
    /// </summary>
    public static T? Deserialize<T>(string fileName, EncodingType encoding)
    {
        var path = "";
        try
        {
            path = EnsureCorrectPath(fileName);
            if (encoding == EncodingType.Binary) return (T)(object)ReadOrCreate(path);
            var text = ReadText(path);
            var record = DeserializeFileContents<T>(text, encoding);
            if (record is not null) CheckNames(text, Json.GetTypeInfo(typeof(T)));
            return record;
        }
        catch (JsonException failure)
        {
            if (DataFile.RecoverFromBackup(path, failure.Message)) return Deserialize<T>(fileName, encoding);
        }
        catch (Exception failure)
        {
            Log.Warning($"SerDes: {fileName} can't be read: {failure.Message}");
        }
        return default;
    }

    /// <summary>
    /// Returns the record in a file, or null if the file doesn't exist. Unlike <see cref="Deserialize{T}"/>, this never creates the file.
    /// </summary>
    public static T? FindRecord<T>(string fileName) where T : class =>
        Exists(fileName, isPersistentData: true) ? Deserialize<T>(fileName, EncodingType.JSON) : null;

    /// <summary>Returns the record in a text, or the default if the text is malformed.</summary>
    public static T? DeserializeRawData<T>(string text, EncodingType encoding)
    {
        try
        {
            return DeserializeFileContents<T>(text, encoding);
        }
        catch
        {
            return default;
        }
    }

    /// <summary>Returns the record in a text, or the default if the text is empty. Throws if it is malformed.</summary>
    public static T? DeserializeFileContents<T>(string text, EncodingType encoding)
    {
        if (encoding == EncodingType.JSON)
            return string.IsNullOrWhiteSpace(text) ? default : RemoveNullItems(JsonSerializer.Deserialize<T>(text, Json));
        ReportUnknown(encoding);
        return default;
    }

    /// <summary>Overwrites those fields of a record that occur in a file.</summary>
    public static void DeserializeAndOverwrite(string fileName, object existing, bool isPersistentData)
    {
        var text = ReadText(isPersistentData ? EnsureCorrectPath(fileName) : fileName);
        if (!string.IsNullOrWhiteSpace(text)) DeserializeFileContentsOverwrite(text, existing, EncodingType.JSON);
    }

    /// <summary>
    /// Overwrites those fields of a record that occur in a text. If the text is malformed, this throws before changing any field.
    /// </summary>
    public static void DeserializeFileContentsOverwrite(string text, object existing, EncodingType encoding)
    {
        if (encoding != EncodingType.JSON)
        {
            ReportUnknown(encoding);
            return;
        }
        using var document = JsonDocument.Parse(text);
        var newValues = new List<(Action<object, object?> Set, object? Value)>();
        foreach (var field in Json.GetTypeInfo(existing.GetType()).Properties)
        {
            if (field.Set is { } set && document.RootElement.TryGetProperty(field.Name, out var value))
                newValues.Add((set, value.Deserialize(field.PropertyType, Json)));
        }
        foreach (var (set, value) in newValues) set(existing, value);
    }

    public static bool Exists(string fileName, bool isPersistentData) =>
        isPersistentData ? Try(() => DataFile.Exists(EnsureCorrectPath(fileName))) : File.Exists(fileName);

    /// <summary>Deletes a file or an empty folder.</summary>
    public static bool Delete(string name) => Try(() =>
    {
        var path = EnsureCorrectPath(name);
        if (DataFile.Exists(path)) DataFile.Delete(path);
        else if (Directory.Exists(path)) Directory.Delete(path);
        else return false;
        return true;
    });

    /// <summary>Deletes several files as one operation: even if the process is killed, either all of them are left or none.</summary>
    public static void DeleteTogether(IReadOnlyCollection<string> names)
    {
        Try(() =>
        {
            DataFile.DeleteTogether([.. names.Select(EnsureCorrectPath).Where(File.Exists)]);
            return true;
        });
        foreach (var name in names) Delete(name); // files that haven't been written yet, and the others if one of them is locked
    }

    /// <summary>Renames a file or folder, unless the new name is taken.</summary>
    public static bool Rename(string oldName, string newName) => Try(() =>
    {
        var from = EnsureCorrectPath(oldName);
        var to = EnsureCorrectPath(newName);
        if (DataFile.Exists(from)) DataFile.Move(from, to);
        else if (Directory.Exists(from)) Directory.Move(from, to);
        else return false;
        return true;
    });

    /// <summary>Deletes all files and all empty folders. Returns whether only the reserved folders are left.</summary>
    public static bool DeleteAll()
    {
        var folders = Directory.GetDirectories(DataFolder.Path).Where(folder => !RESERVED_DIRS.Contains(Path.GetFileName(folder)));
        return Directory.GetFiles(DataFolder.Path).Concat(folders).Aggregate(true, (allGone, path) => Delete(path) && allGone);
    }

    /// <summary>Returns a file's bytes. Creates an empty file if there is none.</summary>
    internal static byte[] ReadOrCreate(string path)
    {
        if (!DataFile.Exists(path)) Try(() => { DataFile.CreateEmpty(path); return true; });
        return DataFile.Read(path);
    }

    /// <summary>Converts a record to JSON. Throws if the record has no public fields, since all its data would be lost.</summary>
    internal static string ToText(object record)
    {
        var text = JsonSerializer.Serialize(record, Json);
        if (text == "{}" && Json.GetTypeInfo(record.GetType()).Kind == JsonTypeInfoKind.Object)
            throw new ArgumentException($"{record.GetType().Name} has no public fields that could be written", nameof(record));
        return text;
    }

    /// <summary>Uses lower-case names for coordinates and colour channels, as stored files and the server do.</summary>
    private static void UseLowerCaseCoordinates(JsonTypeInfo type)
    {
        if (type.Type.Namespace != typeof(Vector3).Namespace && type.Type != typeof(Color)) return;
        foreach (var field in type.Properties) field.Name = field.Name.ToLowerInvariant();
    }

    /// <summary>Leaves out read-only properties, such as a list that only exposes a field, because the field itself is written.</summary>
    private static void SkipReadOnlyProperties(JsonTypeInfo type)
    {
        foreach (var field in type.Properties)
            if (field is { Set: null, AttributeProvider: PropertyInfo }) field.Get = null;
    }

    /// <summary>Ignores null values for members that can't be null, so that the rest of the record can be used.</summary>
    private static void IgnoreNullValues(JsonTypeInfo type)
    {
        foreach (var field in type.Properties)
        {
            if (field is not { Set: { } set, PropertyType.IsValueType: false }) continue;
            var canBeAbsent = field.IsSetNullable;
            field.Set = (record, value) =>
            {
                if (value is not null || canBeAbsent) set(record, RemoveNullItems(value));
            };
        }
    }

    /// <summary>
    /// Throws if a name differs from an expected one in a single letter: the file is damaged then, and the value would be lost unnoticed.
    /// Other unknown or missing names are accepted, since another version of the game may have written the file.
    /// </summary>
    private static void CheckNames(string text, JsonTypeInfo type)
    {
        if (type.Kind != JsonTypeInfoKind.Object) return;
        using var document = JsonDocument.Parse(text);
        var known = type.Properties.Where(static field => field.Set is not null).Select(static field => field.Name).ToHashSet();
        var names = document.RootElement.EnumerateObject().Select(static entry => entry.Name).ToHashSet();
        var misspelt = names.Except(known).FirstOrDefault(name => known.Except(names).Any(missing => IsMisspelt(name, missing)));
        if (misspelt is not null) throw new JsonException($"\"{misspelt}\" is misspelt");
    }

    private static bool IsMisspelt(string name, string known) =>
        name.Length == known.Length && name.Zip(known).Count(static pair => pair.First != pair.Second) == 1;

    private static T RemoveNullItems<T>(T items)
    {
        if (items is IList { IsFixedSize: false } list)
        {
            for (var index = list.Count - 1; index >= 0; index--)
                if (list[index] is null) list.RemoveAt(index);
        }
        else if (items is IDictionary map)
        {
            foreach (var key in map.Keys.Cast<object>().Where(key => map[key] is null).ToList()) map.Remove(key);
        }
        return items;
    }

    private static string ReadText(string path) => Encoding.UTF8.GetString(ReadOrCreate(path)).TrimStart('\uFEFF');

    private static bool Try(Func<bool> action)
    {
        try
        {
            return action();
        }
        catch (Exception failure) when (failure is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"SerDes: {failure.Message}");
            return false;
        }
    }

    private static void ReportUnknown(EncodingType encoding) => Log.Error($"SerDes: Unknown EncodingType specified '{encoding}'");
}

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
    private const int PngHead = 100; // bytes: more than there are before the pixels, in what the game writes

    /// <summary>Folders that <see cref="DeleteAll"/> leaves alone.</summary>
    public static readonly IReadOnlySet<string> RESERVED_DIRS = new HashSet<string> { "Editor", Settings.FolderName };

    private static readonly JsonSerializerOptions Json = new()
    {
        IncludeFields = true,
        IgnoreReadOnlyProperties = true,
        Encoder = JavaScriptEncoder.UnsafeRelaxedJsonEscaping, // the usual one writes "+" and accents as numbers
        NumberHandling = JsonNumberHandling.AllowNamedFloatingPointLiterals,
        TypeInfoResolver = new DefaultJsonTypeInfoResolver { Modifiers = { WriteCoordinatesSmall, WriteFieldsOnce, PassOverGaps } },
    };

    private static ReadOnlySpan<byte> PngStart => [0x89, (byte)'P', (byte)'N', (byte)'G'];

    private static ReadOnlySpan<byte> PngEnd => [(byte)'I', (byte)'E', (byte)'N', (byte)'D', 0xAE, 0x42, 0x60, 0x82];

    /// <summary>The form of a file.</summary>
    public enum EncodingType
    {
        JSON = 0,
        Binary = 1,
    }

    /// <summary>The full path of a name in the data folder; refuses what lies outside.</summary>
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

    /// <summary>Keeps a picture as PNG.</summary>
    public static void SerializeImage(string fileName, Picture picture) => DataFile.Write(EnsureCorrectPath(fileName), picture.EncodePng());

    /// <summary>The picture in a file; nothing when there is none, or it can't be read.</summary>
    public static Picture? DeserializeImage(string fileName)
    {
        Picture? picture = null;
        return Exists(fileName, isPersistentData: true) && Try(() => (picture = Picture.FromFile(ReadImage(fileName))) is not null) ? picture : null;
    }

    /// <summary>The same for one of thousands, which stays on the disk until somebody looks at it. One that isn't as the game writes them is read at once.</summary>
    public static Picture? FindImage(string fileName)
    {
        byte[] ends = [];
        return Try(() => HasBothEnds(ends = ReadEnds(fileName)) && CanBeReadLater(fileName)) && Picture.ReadSize(ends) is var (width, height) ? Picture.FromDisk(width, height, () => ReadImage(fileName)) : DeserializeImage(fileName);
    }

    /// <summary>Whether a file is a PNG at its first and its last byte. That is much quicker than to read the picture.</summary>
    public static bool IsWholeImage(string fileName) => Try(() => HasBothEnds(ReadEnds(fileName)));

    /// <summary>Looks at many pictures beside each other that will be asked for one by one: a network takes its time for each answer.</summary>
    public static void LookAhead(IEnumerable<string> fileNames) => Parallel.ForEach(fileNames, static file => IsWholeImage(file));

    /// <summary>What is spoiled between its ends has a copy, or is noticed now: whoever asks may have something else to show.</summary>
    private static bool CanBeReadLater(string fileName) => DataFile.HasCopy(EnsureCorrectPath(fileName)) || PngSums.AreRight(ReadImage(fileName));

    /// <summary>All of a file only if its ends are damaged: then its copy may stand in.</summary>
    private static byte[] ReadEnds(string fileName) =>
        DataFile.ReadEnds(EnsureCorrectPath(fileName), PngHead, PngEnd.Length) is var ends && HasBothEnds(ends) ? ends : ReadImage(fileName);

    private static byte[] ReadImage(string fileName) => DataFile.Read(EnsureCorrectPath(fileName), static content => !HasBothEnds(content) || !PngSums.AreRight(content));

    private static bool HasBothEnds(ReadOnlySpan<byte> png) => png.StartsWith(PngStart) && png.EndsWith(PngEnd);

    /// <summary>The record or the bytes of a file; nothing when they can't be read. A damaged record is set aside, since the next one would be written over it; its copy is read instead.</summary>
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
            if (DataFile.MoveAside(path, failure.Message)) return Deserialize<T>(fileName, encoding);
        }
        catch (Exception failure)
        {
            Log.Warning($"SerDes: {failure.Message}");
        }
        return default;
    }

    /// <summary>The record of a file that may never have been written. Only looking for it doesn't make one.</summary>
    public static T? FindRecord<T>(string fileName) where T : class => Exists(fileName, isPersistentData: true) ? Deserialize<T>(fileName, EncodingType.JSON) : null;

    /// <summary>The record that a text holds; nothing when it holds none.</summary>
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

    /// <summary>The record that a text holds; a malformed text is the caller's to handle.</summary>
    public static T? DeserializeFileContents<T>(string text, EncodingType encoding)
    {
        if (encoding == EncodingType.JSON) return string.IsNullOrWhiteSpace(text) ? default : CloseGaps(JsonSerializer.Deserialize<T>(text, Json));
        ReportUnknown(encoding);
        return default;
    }

    /// <summary>Overwrites those fields of a record that the file names.</summary>
    public static void DeserializeAndOverwrite(string fileName, object existing, bool isPersistentData)
    {
        var text = ReadText(isPersistentData ? EnsureCorrectPath(fileName) : fileName);
        if (!string.IsNullOrWhiteSpace(text)) DeserializeFileContentsOverwrite(text, existing, EncodingType.JSON);
    }

    /// <summary>Overwrites those fields of a record that the text names; a malformed text changes none.</summary>
    public static void DeserializeFileContentsOverwrite(string text, object existing, EncodingType encoding)
    {
        if (encoding != EncodingType.JSON)
        {
            ReportUnknown(encoding);
            return;
        }
        using var document = JsonDocument.Parse(text);
        var read = new List<(Action<object, object?> Set, object? Value)>();
        foreach (var field in Json.GetTypeInfo(existing.GetType()).Properties)
        {
            if (field.Set is { } set && document.RootElement.TryGetProperty(field.Name, out var value)) read.Add((set, value.Deserialize(field.PropertyType, Json)));
        }
        foreach (var (set, value) in read) set(existing, value);
    }

    public static bool Exists(string fileName, bool isPersistentData) =>
        isPersistentData ? Try(() => DataFile.Exists(EnsureCorrectPath(fileName))) : File.Exists(fileName);

    /// <summary>Deletes a file, or a folder that is empty.</summary>
    public static bool Delete(string name) => Try(() =>
    {
        var path = EnsureCorrectPath(name);
        if (DataFile.Exists(path)) DataFile.Delete(path);
        else if (Directory.Exists(path)) Directory.Delete(path);
        else return false;
        return true;
    });

    /// <summary>Deletes the files of one thing: after a kill at any moment all of them are there, or none.</summary>
    public static void DeleteTogether(IReadOnlyCollection<string> names)
    {
        Try(() =>
        {
            DataFile.DeleteTogether([.. names.Select(EnsureCorrectPath).Where(File.Exists)]);
            return true;
        });
        foreach (var name in names) Delete(name); // what the disk doesn't have yet, and the others if a program holds one
    }

    /// <summary>Gives a file or folder a new name, unless that is taken.</summary>
    public static bool Rename(string oldName, string newName) => Try(() =>
    {
        var (from, to) = (EnsureCorrectPath(oldName), EnsureCorrectPath(newName));
        if (DataFile.Exists(from)) DataFile.Move(from, to);
        else if (Directory.Exists(from)) Directory.Move(from, to);
        else return false;
        return true;
    });

    /// <summary>Deletes every file and every empty folder; answers whether nothing is left but the reserved folders.</summary>
    public static bool DeleteAll()
    {
        var folders = Directory.GetDirectories(DataFolder.Path).Where(folder => !RESERVED_DIRS.Contains(Path.GetFileName(folder)));
        return Directory.GetFiles(DataFolder.Path).Concat(folders).Aggregate(true, (allGone, path) => Delete(path) && allGone);
    }

    /// <summary>A file's bytes. A missing one comes into being, empty.</summary>
    internal static byte[] ReadOrCreate(string path)
    {
        if (!DataFile.Exists(path)) Try(() => { DataFile.Begin(path); return true; });
        return DataFile.Read(path);
    }

    /// <summary>A record whose fields aren't public would be written as nothing, and be lost without a word.</summary>
    internal static string ToText(object record)
    {
        var text = JsonSerializer.Serialize(record, Json);
        if (text == "{}" && Json.GetTypeInfo(record.GetType()).Kind == JsonTypeInfoKind.Object) throw new ArgumentException($"{record.GetType().Name} has no public fields that could be written", nameof(record));
        return text;
    }

    /// <summary>Files and the makers' servers know x, y, z and r, g, b, a.</summary>
    private static void WriteCoordinatesSmall(JsonTypeInfo type)
    {
        if (type.Type.Namespace != typeof(Vector3).Namespace && type.Type != typeof(Color)) return;
        foreach (var field in type.Properties) field.Name = field.Name.ToLowerInvariant();
    }

    /// <summary>A list that only shows a field is none of the file's business.</summary>
    private static void WriteFieldsOnce(JsonTypeInfo type)
    {
        foreach (var field in type.Properties)
            if (field is { Set: null, AttributeProvider: PropertyInfo }) field.Get = null;
    }

    /// <summary>A "null" where there has to be something is passed over: the rest of the record can be used all the same.</summary>
    private static void PassOverGaps(JsonTypeInfo type)
    {
        foreach (var field in type.Properties)
        {
            if (field is not { Set: { } set, PropertyType.IsValueType: false }) continue;
            var canBeAbsent = field.IsSetNullable;
            field.Set = (record, value) =>
            {
                if (value is not null || canBeAbsent) set(record, CloseGaps(value));
            };
        }
    }

    /// <summary>One wrong bit in a name, and what stands under it would be gone without a word. Files of other games may have more names, or fewer.</summary>
    private static void CheckNames(string text, JsonTypeInfo type)
    {
        if (type.Kind != JsonTypeInfoKind.Object) return;
        using var document = JsonDocument.Parse(text);
        var known = type.Properties.Where(static field => field.Set is not null).Select(static field => field.Name).ToHashSet();
        var names = document.RootElement.EnumerateObject().Select(static entry => entry.Name).ToHashSet();
        var wrong = names.Except(known).FirstOrDefault(name => known.Except(names).Any(missing => IsMisspelt(name, missing)));
        if (wrong is not null) throw new JsonException($"\"{wrong}\" is misspelt");
    }

    private static bool IsMisspelt(string name, string known) => name.Length == known.Length && name.Zip(known).Count(static letters => letters.First != letters.Second) == 1;

    private static T CloseGaps<T>(T items)
    {
        if (items is IList { IsFixedSize: false } list)
        {
            for (var place = list.Count - 1; place >= 0; place--)
                if (list[place] is null) list.RemoveAt(place);
        }
        else if (items is IDictionary map)
        {
            foreach (var key in map.Keys.Cast<object>().Where(key => map[key] is null).ToList()) map.Remove(key);
        }
        return items;
    }

    private static string ReadText(string path) => Encoding.UTF8.GetString(ReadOrCreate(path)).TrimStart('\uFEFF');

    private static bool Try(Func<bool> act)
    {
        try
        {
            return act();
        }
        catch (Exception failure) when (failure is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"SerDes: {failure.Message}");
            return false;
        }
    }

    private static void ReportUnknown(EncodingType encoding) => Log.Error($"SerDes: Unknown EncodingType specified '{encoding}'");
}

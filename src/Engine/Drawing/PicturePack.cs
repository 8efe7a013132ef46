using System.Collections.Frozen;
using Engine.Objects;
using SkiaSharp;

namespace Engine.Drawing;

/// <summary>
/// All drawings of a content folder by name, such as room/things/cup. The build compiles them into one file. Without that file,
/// each is read from its SVG file when it is first needed. Can be used from any thread.
/// </summary>
public sealed class PicturePack
{
    public const string FileName = "art.pack";
    private const string Signature = "pictures 3";

    [SameForEveryGame] private static (string File, DateTime ModifiedAt, PicturePack Pack)? lastRead; // the compiled file read last

    private readonly FrozenDictionary<string, Lazy<VectorPicture?>> pictures;

    private PicturePack(IEnumerable<KeyValuePair<string, Lazy<VectorPicture?>>> pictures) => this.pictures = pictures.ToFrozenDictionary();

    public IReadOnlyList<string> Names => pictures.Keys;

    public bool Contains(string name) => pictures.ContainsKey(name);

    /// <summary>Returns a picture, or null if there is none of this name or it can't be read, which is logged.</summary>
    public VectorPicture? Find(string name) => pictures.GetValueOrDefault(name)?.Value;

    /// <summary>Opens the pictures of a content folder, compiled or not. Without any pictures, the pack is empty.</summary>
    /// <param name="isDownloaded">
    /// Whether to use only the SVG files, because Skia doesn't check compiled shapes, and those of a downloaded folder could be malicious.
    /// </param>
    public static PicturePack Open(string contentFolder, bool isDownloaded = false)
    {
        var compiled = Path.Combine(contentFolder, FileName);
        if (!isDownloaded && File.Exists(compiled)) return Read(compiled);
        return new PicturePack(FindSvgFiles(contentFolder).Select(CreateLazyEntry));
    }

    /// <summary>Returns the SVG files of a content folder, by the names of their pictures.</summary>
    public static IEnumerable<KeyValuePair<string, string>> FindSvgFiles(string contentFolder)
    {
        var folder = Path.Combine(contentFolder, "art");
        if (!Directory.Exists(folder)) return [];
        return Directory.EnumerateFiles(folder, "*.svg", SearchOption.AllDirectories)
            .Select(file => KeyValuePair.Create(Path.ChangeExtension(Path.GetRelativePath(folder, file), null).Replace('\\', '/'), file));
    }

    /// <summary>
    /// Writes the compiled file: for each picture its name, size, slices, visible area, solid colour and the length of its shapes,
    /// then the shapes of all pictures.
    /// </summary>
    public static void Write(Stream target, IReadOnlyCollection<KeyValuePair<string, VectorPicture>> pictures)
    {
        using var writer = new BinaryWriter(target);
        writer.Write(Signature);
        writer.Write(pictures.Count);
        foreach (var (name, picture) in pictures)
        {
            writer.Write(name);
            writer.Write(picture.Size.Width);
            writer.Write(picture.Size.Height);
            writer.Write(picture.Slices.HasValue);
            if (picture.Slices is var (left, top, right, bottom))
            {
                writer.Write(left);
                writer.Write(top);
                writer.Write(right);
                writer.Write(bottom);
            }
            writer.Write(picture.VisibleArea.Left);
            writer.Write(picture.VisibleArea.Top);
            writer.Write(picture.VisibleArea.Right);
            writer.Write(picture.VisibleArea.Bottom);
            writer.Write((uint)picture.SolidColor);
            writer.Write(picture.Shapes.Length);
        }
        foreach (var (_, picture) in pictures) writer.Write(picture.Shapes.Span);
    }

    private static PicturePack Read(string file)
    {
        var modifiedAt = File.GetLastWriteTimeUtc(file);
        if (lastRead is var (lastFile, lastModifiedAt, pack) && lastFile == file && lastModifiedAt == modifiedAt) return pack;
        pack = ReadCompiledFile(file);
        lastRead = (file, modifiedAt, pack);
        return pack;
    }

    private static PicturePack ReadCompiledFile(string file)
    {
        var bytes = File.ReadAllBytes(file);
        try
        {
            return new PicturePack(ReadPictures(bytes));
        }
        catch (Exception error) when (error is IOException or FormatException or ArgumentException)
        {
            throw new InvalidDataException($"{file} is damaged; delete it and build the content again.", error);
        }
    }

    private static List<KeyValuePair<string, Lazy<VectorPicture?>>> ReadPictures(byte[] bytes)
    {
        using var reader = new BinaryReader(new MemoryStream(bytes));
        if (reader.ReadString() != Signature) throw new FormatException($"The file doesn't begin with \"{Signature}\".");
        var entries = new List<(string Name, SKSize Size, NineSlice? Slices, SKRect VisibleArea, SKColor SolidColor, int Length)>();
        for (var left = reader.ReadInt32(); left > 0; left--)
        {
            entries.Add((reader.ReadString(), new SKSize(reader.ReadSingle(), reader.ReadSingle()),
                ReadSlices(reader), ReadBox(reader), reader.ReadUInt32(), reader.ReadInt32()));
        }

        var start = (int)reader.BaseStream.Position;
        var pictures = new List<KeyValuePair<string, Lazy<VectorPicture?>>>(entries.Count);
        foreach (var (name, size, slices, visibleArea, solidColor, length) in entries)
        {
            var picture = new VectorPicture(size, slices, visibleArea, solidColor, bytes.AsMemory(start, length));
            pictures.Add(KeyValuePair.Create(name, new Lazy<VectorPicture?>(picture)));
            start += length;
        }
        return pictures;
    }

    private static SKRect ReadBox(BinaryReader reader) =>
        new(reader.ReadSingle(), reader.ReadSingle(), reader.ReadSingle(), reader.ReadSingle());

    private static NineSlice? ReadSlices(BinaryReader reader) =>
        reader.ReadBoolean() ? new NineSlice(reader.ReadSingle(), reader.ReadSingle(), reader.ReadSingle(), reader.ReadSingle()) : null;

    private static KeyValuePair<string, Lazy<VectorPicture?>> CreateLazyEntry(KeyValuePair<string, string> drawing) =>
        KeyValuePair.Create(drawing.Key, new Lazy<VectorPicture?>(() => ReadDrawing(drawing.Value)));

    private static VectorPicture? ReadDrawing(string file)
    {
        try
        {
            return SvgReader.Read(file);
        }
        catch (InvalidDataException failure)
        {
            Log.Error(failure.Message);
            return null;
        }
    }
}

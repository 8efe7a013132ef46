using System.IO.Compression;
using Engine.Audio;
using Engine.Drawing;
using Engine.Storage;

namespace Engine.Content;

/// <summary>
/// The downloaded content packs, each in a subfolder of the player's data. Anybody can make such a zip file,
/// so a pack is rejected as a whole if it contains anything that isn't allowed.
/// </summary>
public static class Packs
{
    private const int MaxFiles = 5000;
    private const int MaxPackBytes = 256 << 20; // after unpacking
    private const string RigPath = "art/people/rig.json"; // the drawings of the pack's characters
    private const string RemovalMarker = ".dropped"; // marks a pack that is deleted at the next start

    private static readonly Lock gate = new();

    private static readonly Dictionary<string, string> ExtensionsByFolder = new()
    {
        ["scenes"] = ".json", ["rooms"] = ".json", ["templates"] = ".json", ["assets"] = ".json",
        ["animations"] = ".json", ["art"] = ".svg", ["sounds"] = ".wav",
    };

    internal static string Folder => Path.Combine(DataFolder.Path, "Packs");

    /// <summary>Whether a pack is installed and not about to be removed.</summary>
    public static bool Has(string name) => Directory.Exists(GetFolder(name)) && !File.Exists(Path.Combine(GetFolder(name), RemovalMarker));

    /// <summary>Whether a pack may contain a file with this path. Each folder allows one file type.</summary>
    /// <param name="path">The path within the pack, with slashes.</param>
    public static bool CanContain(string path)
    {
        var parts = path.Split('/');
        return (path == RigPath
            || (parts.Length > 1 && ExtensionsByFolder.TryGetValue(parts[0], out var extension)
                && path.EndsWith(extension, StringComparison.Ordinal)))
            && Array.TrueForAll(parts, static part => DataFolder.IsFileName(part) && part[0] != '.');
    }

    /// <summary>
    /// Unpacks a zip file on any thread, and returns the folder for <see cref="Assets.AddPack"/>.
    /// After a failure no part of the pack remains.
    /// </summary>
    /// <exception cref="InvalidDataException">The pack is damaged, too large or contains a file that isn't allowed.</exception>
    public static string Unpack(Stream zip, string name, CancellationToken cancellation = default)
    {
        var folder = GetFolder(name);
        var temporaryFolder = Path.Combine(Folder, "." + Path.GetRandomFileName());
        try
        {
            using (var archive = new ZipArchive(zip, ZipArchiveMode.Read, leaveOpen: true)) Unpack(archive, temporaryFolder, cancellation);
            // A cancelled download may still be unpacked while the next one of the same pack is.
            lock (gate)
            {
                if (Directory.Exists(folder)) RetryingFile.Delete(Path.Combine(folder, RemovalMarker));
                else RetryingFile.MoveFolder(temporaryFolder, folder);
            }
            return folder;
        }
        finally
        {
            if (Directory.Exists(temporaryFolder)) TryDelete(temporaryFolder);
        }
    }

    /// <summary>Marks a pack to be removed at the next start, because it may still be in use.</summary>
    public static void Remove(string name)
    {
        if (Has(name)) File.Create(Path.Combine(GetFolder(name), RemovalMarker)).Dispose();
    }

    /// <summary>Keeps a pack that was marked to be removed.</summary>
    public static void Keep(string name)
    {
        try { RetryingFile.Delete(Path.Combine(GetFolder(name), RemovalMarker)); }
        catch (Exception failure) when (failure is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"Packs: {name} will be removed at the next start: {failure.Message}");
        }
    }

    /// <summary>Returns the installed packs, and deletes those that were removed or only partly unpacked.</summary>
    internal static IEnumerable<string> Find(string folder)
    {
        if (!Directory.Exists(folder)) return [];
        var removed = new List<string>();
        var installed = new List<string>();
        foreach (var pack in Directory.EnumerateDirectories(folder).Order(StringComparer.Ordinal))
        {
            var isRemoved = Path.GetFileName(pack)[0] == '.' || File.Exists(Path.Combine(pack, RemovalMarker));
            (isRemoved ? removed : installed).Add(pack);
        }
        removed.ForEach(TryDelete);
        return installed;
    }

    private static void TryDelete(string pack)
    {
        try
        {
            // The game may be killed after the marker is deleted, but before all other files are. Because of its new name, the rest is
            // then deleted at the next start.
            var temporaryFolder = Path.Combine(Path.GetDirectoryName(pack)!, "." + Path.GetRandomFileName());
            RetryingFile.Retry(() => Directory.Move(pack, temporaryFolder));
            RetryingFile.DeleteFolder(temporaryFolder);
        }
        catch (Exception failure) when (failure is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"Packs: {pack} can't be deleted: {failure.Message}");
        }
    }

    private static string GetFolder(string name) =>
        DataFolder.IsFileName(name) && name[0] != '.'
            ? Path.Combine(Folder, name)
            : throw new ArgumentException($"'{name}' can't be the name of a pack", nameof(name));

    private static void Unpack(ZipArchive archive, string folder, CancellationToken cancellation)
    {
        if (archive.Entries.Count > MaxFiles)
            throw new InvalidDataException($"The pack has {archive.Entries.Count} files; at most {MaxFiles} are allowed");
        DataFile.MakeFolder(folder);
        var rules = new PackRules();
        var bytesLeft = (long)MaxPackBytes;
        foreach (var entry in archive.Entries.Where(static entry => !entry.FullName.EndsWith('/')))
        {
            cancellation.ThrowIfCancellationRequested();
            if (!CanContain(entry.FullName)) throw new InvalidDataException($"{entry.FullName} isn't allowed in a pack");
            var path = Path.Combine(folder, entry.FullName);
            DataFile.MakeFolder(Path.GetDirectoryName(path)!);
            if (File.Exists(path)) throw new InvalidDataException($"{entry.FullName} is in the pack twice");
            bytesLeft = Write(entry, path, bytesLeft, cancellation);
            Check(rules, entry.FullName, path);
        }
    }

    /// <summary>
    /// Extracts a file and returns how many bytes are left for the others. Counts the extracted bytes, since a zip file can state
    /// false sizes.
    /// </summary>
    private static long Write(ZipArchiveEntry entry, string path, long bytesLeft, CancellationToken cancellation)
    {
        using var from = entry.Open();
        using var to = File.Create(path);
        var buffer = new byte[1 << 16];
        int count;
        while ((count = from.Read(buffer)) > 0)
        {
            cancellation.ThrowIfCancellationRequested();
            bytesLeft -= count;
            if (bytesLeft < 0) throw new InvalidDataException($"The pack is larger than {MaxPackBytes >> 20} MB");
            to.Write(buffer, 0, count);
        }
        to.Flush(flushToDisk: true); // otherwise a power failure could leave empty files
        return bytesLeft;
    }

    /// <summary>Reads a file of a pack, so that a damaged one is found while the whole pack can still be rejected.</summary>
    private static void Check(PackRules rules, string name, string path)
    {
        using var file = File.OpenRead(path);
        try
        {
            if (path.EndsWith(".svg", StringComparison.Ordinal)) SvgReader.Read(file, isUntrusted: true);
            else if (path.EndsWith(".wav", StringComparison.Ordinal)) Recording.ReadDuration(file);
            else rules.Check(NodeReader.Read(name, File.ReadAllBytes(path), static (_, _) => { }));
        }
        catch (ContentException fault) { throw new InvalidDataException(fault.Message, fault); }
        catch (Exception fault) { throw new InvalidDataException($"{name}: {fault.Message}", fault); }
    }
}

using System.IO.Compression;
using Engine.Audio;
using Engine.Drawing;
using Engine.Storage;

namespace Engine.Content;

/// <summary>
/// The packs of content on this device, each a folder among the player's data. They arrive as zip files that anybody may have made: whatever
/// has no business in a pack is refused with the whole of it.
/// </summary>
public static class Packs
{
    private const int MostFiles = 5000;
    private const int LargestPack = 256 << 20; // unpacked
    private const string Rig = "art/people/rig.json"; // how its people look
    private const string Dropped = ".dropped"; // marks a pack that goes at the next start

    private static readonly Dictionary<string, string> Endings = new()
    {
        ["scenes"] = ".json", ["rooms"] = ".json", ["templates"] = ".json", ["assets"] = ".json", ["animations"] = ".json", ["art"] = ".svg", ["sounds"] = ".wav",
    };

    internal static string Folder => Path.Combine(DataFolder.Path, "Packs");

    /// <summary>Whether a pack of this name is here to stay.</summary>
    public static bool Has(string name) => Directory.Exists(FolderOf(name)) && !File.Exists(Path.Combine(FolderOf(name), Dropped));

    /// <summary>Whether a pack may have such a file: only known kinds, each in its own folder.</summary>
    /// <param name="path">Its path in the pack, with slashes.</param>
    public static bool MayHold(string path)
    {
        var parts = path.Split('/');
        return (path == Rig || (parts.Length > 1 && Endings.TryGetValue(parts[0], out var ending) && path.EndsWith(ending, StringComparison.Ordinal)))
            && Array.TrueForAll(parts, static part => DataFolder.IsFileName(part) && part[0] != '.');
    }

    /// <summary>Unpacks a zip file and answers the folder, ready for <see cref="Assets.AddPack"/>. It is there as a whole or not at all. Any thread may do it.</summary>
    /// <exception cref="InvalidDataException">It is damaged, too large, or holds what no pack may hold; the message says which.</exception>
    public static string Unpack(Stream zip, string name, CancellationToken cancellation = default)
    {
        var (folder, beside) = (FolderOf(name), Path.Combine(Folder, "." + Path.GetRandomFileName()));
        try
        {
            using (var archive = new ZipArchive(zip, ZipArchiveMode.Read, leaveOpen: true)) Unpack(archive, beside, cancellation);
            if (Directory.Exists(folder)) Patiently.Delete(Path.Combine(folder, Dropped));
            else Patiently.MoveFolder(beside, folder);
            return folder;
        }
        finally
        {
            if (Directory.Exists(beside)) ClearAway(beside);
        }
    }

    /// <summary>Takes a pack off the device with the next start; until then somebody may be playing with it.</summary>
    public static void Drop(string name)
    {
        if (Has(name)) File.Create(Path.Combine(FolderOf(name), Dropped)).Dispose();
    }

    /// <summary>The packs of a folder. What was dropped, or left half unpacked by a kill, is cleared away.</summary>
    internal static IEnumerable<string> Find(string folder)
    {
        if (!Directory.Exists(folder)) return [];
        var (gone, here) = (new List<string>(), new List<string>());
        foreach (var pack in Directory.EnumerateDirectories(folder).Order(StringComparer.Ordinal))
            (Path.GetFileName(pack)[0] == '.' || File.Exists(Path.Combine(pack, Dropped)) ? gone : here).Add(pack);
        gone.ForEach(ClearAway);
        return here;
    }

    private static void ClearAway(string pack)
    {
        try { Patiently.DeleteFolder(pack); }
        catch (Exception failure) when (failure is IOException or UnauthorizedAccessException) { Log.Warning($"Packs: {pack} can't be cleared away: {failure.Message}"); }
    }

    private static string FolderOf(string name) =>
        DataFolder.IsFileName(name) && name[0] != '.' ? Path.Combine(Folder, name) : throw new ArgumentException($"'{name}' can't be the name of a pack", nameof(name));

    private static void Unpack(ZipArchive archive, string folder, CancellationToken cancellation)
    {
        if (archive.Entries.Count > MostFiles) throw new InvalidDataException($"The pack has {archive.Entries.Count} files; {MostFiles} are the most");
        DataFile.MakeFolder(folder);
        var (rules, room) = (new PackRules(), (long)LargestPack);
        foreach (var entry in archive.Entries.Where(static entry => !entry.FullName.EndsWith('/')))
        {
            cancellation.ThrowIfCancellationRequested();
            if (!MayHold(entry.FullName)) throw new InvalidDataException($"{entry.FullName} has no business in a pack");
            var path = Path.Combine(folder, entry.FullName);
            DataFile.MakeFolder(Path.GetDirectoryName(path)!);
            if (File.Exists(path)) throw new InvalidDataException($"{entry.FullName} is in the pack twice");
            room = Write(entry, path, room, cancellation);
            Check(rules, entry.FullName, path);
        }
    }

    /// <summary>Answers how much room is left. The sizes that a zip file names can be a lie, so what really comes out of it is counted.</summary>
    private static long Write(ZipArchiveEntry entry, string path, long room, CancellationToken cancellation)
    {
        using var from = entry.Open();
        using var to = File.Create(path);
        var buffer = new byte[1 << 16];
        for (int count; (count = from.Read(buffer)) > 0; to.Write(buffer, 0, count))
        {
            cancellation.ThrowIfCancellationRequested();
            if ((room -= count) < 0) throw new InvalidDataException($"The pack is larger than {LargestPack >> 20} MB");
        }
        to.Flush(flushToDisk: true); // else a power cut can leave the folder with empty files
        return room;
    }

    /// <summary>Whatever can't be read later is found now, while the whole pack can still be refused.</summary>
    private static void Check(PackRules rules, string name, string path)
    {
        using var file = File.OpenRead(path);
        try
        {
            if (path.EndsWith(".svg", StringComparison.Ordinal)) SvgReader.Read(file, isStrangers: true);
            else if (path.EndsWith(".wav", StringComparison.Ordinal)) Recording.ReadDuration(file);
            else rules.Check(NodeReader.Read(name, File.ReadAllBytes(path), static (_, _) => { }));
        }
        catch (ContentException fault) { throw new InvalidDataException(fault.Message, fault); }
        catch (Exception fault) { throw new InvalidDataException($"{name}: {fault.Message}", fault); }
    }
}

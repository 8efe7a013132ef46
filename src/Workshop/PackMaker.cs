using System.IO.Compression;
using System.Security.Cryptography;
using System.Text.Json;
using Engine.Content;
using Workshop.Sound;

namespace Workshop;

/// <summary>
/// Makes the packs that players fetch. Each folder of sources becomes a zip file and a catalogue that names it, both on the content network;
/// what is in the zip file also lies ready as a folder.
/// </summary>
public static class PackMaker
{
    private static readonly DateTimeOffset Always = new(2000, 1, 1, 0, 0, 0, TimeSpan.Zero); // the same files make the same zip, which nobody has to fetch again

    /// <summary>Fills the folders: drawings stay as they are, sounds are played. Notes and previews beside them stay out.</summary>
    public static void Fill(string sources, Output unpacked)
    {
        Sounds.Make(sources, unpacked);
        foreach (var pack in Directory.EnumerateDirectories(sources))
            foreach (var file in Directory.EnumerateFiles(pack, "*", SearchOption.AllDirectories).Where(file => Packs.MayHold(PathIn(pack, file))))
                unpacked.Copy(Path.GetRelativePath(sources, file), file);
    }

    /// <param name="unpacked">Holds the filled folders.</param>
    /// <param name="content">Where the content is made, with the content network in it.</param>
    public static void Zip(string unpacked, string target, Output content) => Parallel.ForEach(Directory.EnumerateDirectories(unpacked), pack =>
    {
        var name = Path.GetFileName(pack);
        var files = Directory.GetFiles(pack, "*", SearchOption.AllDirectories).Order(StringComparer.Ordinal).ToList();
        if (files.Count == 0) return;
        content.Make($"network/{name}.zip", files, zip => Zip(pack, files, zip));
        content.Make($"network/{name}.json", files, catalogue => List(name, Path.Combine(target, "network", $"{name}.zip"), catalogue));
    });

    private static void Zip(string pack, List<string> files, Stream target)
    {
        using var zip = new ZipArchive(target, ZipArchiveMode.Create, leaveOpen: true);
        foreach (var file in files)
        {
            var entry = zip.CreateEntry(PathIn(pack, file));
            entry.LastWriteTime = Always;
            using var stream = entry.Open();
            stream.Write(File.ReadAllBytes(file));
        }
    }

    /// <summary>The name of its folder stands for all that a pack is made of.</summary>
    private static void List(string name, string zip, Stream catalogue)
    {
        var bytes = File.ReadAllBytes(zip);
        JsonSerializer.Serialize(catalogue, new Dictionary<string, object> { [name] = new { file = Path.GetFileName(zip), size = bytes.Length, hash = Convert.ToHexStringLower(SHA256.HashData(bytes)) } });
    }

    private static string PathIn(string pack, string file) => Path.GetRelativePath(pack, file).Replace('\\', '/');
}

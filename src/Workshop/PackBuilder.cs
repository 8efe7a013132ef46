using System.IO.Compression;
using System.Security.Cryptography;
using System.Text.Json;
using Engine.Content;
using Workshop.Sound;

namespace Workshop;

/// <summary>
/// Builds the packs that players can download.
/// Each source folder becomes a zip file with its name and a catalogue that describes it, both in the content network.
/// The contents of the zip file are also written to a folder.
/// </summary>
public static class PackBuilder
{
    // A fixed time, so that a pack with unchanged files has the same hash and players don't download it again.
    private static readonly DateTimeOffset FixedTime = new(2000, 1, 1, 0, 0, 0, TimeSpan.Zero);

    /// <summary>Fills a folder for each pack with rendered sounds and with all source files that a pack may contain.</summary>
    public static void Fill(string sources, BuildOutput unpacked)
    {
        Sounds.Make(sources, unpacked);
        foreach (var pack in Directory.EnumerateDirectories(sources))
        {
            var files = Directory.EnumerateFiles(pack, "*", SearchOption.AllDirectories);
            foreach (var file in files.Where(file => Packs.CanContain(GetPathIn(pack, file))))
                unpacked.Copy(Path.GetRelativePath(sources, file), file);
        }
    }

    /// <param name="unpacked">Contains the filled folders.</param>
    /// <param name="target">The folder of <paramref name="content"/>, which contains the content network.</param>
    public static void Zip(string unpacked, string target, BuildOutput content) =>
        Parallel.ForEach(Directory.EnumerateDirectories(unpacked), pack =>
        {
            var name = Path.GetFileName(pack);
            var files = Directory.GetFiles(pack, "*", SearchOption.AllDirectories).Order(StringComparer.Ordinal).ToList();
            if (files.Count == 0) return;
            var zipPath = Path.Combine(target, "network", $"{name}.zip");
            content.Make($"network/{name}.zip", files, zip => WriteZip(pack, files, zip));
            content.Make($"network/{name}.json", files, catalogue => WriteCatalogue(name, zipPath, catalogue));
        });

    private static void WriteZip(string pack, List<string> files, Stream target)
    {
        using var zip = new ZipArchive(target, ZipArchiveMode.Create, leaveOpen: true);
        foreach (var file in files)
        {
            var entry = zip.CreateEntry(GetPathIn(pack, file));
            entry.LastWriteTime = FixedTime;
            using var stream = entry.Open();
            stream.Write(File.ReadAllBytes(file));
        }
    }

    /// <summary>Writes the catalogue, which gives the size and the hash of the zip file under the name of the pack.</summary>
    private static void WriteCatalogue(string name, string zip, Stream catalogue)
    {
        var bytes = File.ReadAllBytes(zip);
        var hash = Convert.ToHexStringLower(SHA256.HashData(bytes));
        JsonSerializer.Serialize(catalogue, new Dictionary<string, object>
        {
            [name] = new { file = Path.GetFileName(zip), size = bytes.Length, hash },
        });
    }

    private static string GetPathIn(string pack, string file) => Path.GetRelativePath(pack, file).Replace('\\', '/');
}

using System.IO.Compression;
using System.Security.Cryptography;
using System.Text.Json;
using Engine.Content;
using Workshop.Sound;

namespace Workshop;

/// <summary>
/// Builds the packs that players can download.
/// Each source folder becomes a zip file and a catalogue with its name, both on the content network.
/// The content of the zip file is also available as a folder.
/// </summary>
public static class PackBuilder
{
    // A fixed time: unchanged files give the same zip file, which nobody has to download again.
    private static readonly DateTimeOffset FixedTime = new(2000, 1, 1, 0, 0, 0, TimeSpan.Zero);

    /// <summary>Fills the folders with drawings and rendered sounds. Notes and previews among the sources are left out.</summary>
    public static void Fill(string sources, BuildOutput unpacked)
    {
        Sounds.Make(sources, unpacked);
        foreach (var pack in Directory.EnumerateDirectories(sources))
        {
            var files = Directory.EnumerateFiles(pack, "*", SearchOption.AllDirectories);
            foreach (var file in files.Where(file => Packs.MayHold(PathIn(pack, file))))
                unpacked.Copy(Path.GetRelativePath(sources, file), file);
        }
    }

    /// <param name="unpacked">Contains the filled folders.</param>
    /// <param name="content">The folder for the built content, which contains the content network.</param>
    public static void Zip(string unpacked, string target, BuildOutput content) =>
        Parallel.ForEach(Directory.EnumerateDirectories(unpacked), pack =>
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
            entry.LastWriteTime = FixedTime;
            using var stream = entry.Open();
            stream.Write(File.ReadAllBytes(file));
        }
    }

    /// <summary>Writes the catalogue, which lists everything in the pack under the name of its folder.</summary>
    private static void List(string name, string zip, Stream catalogue)
    {
        var bytes = File.ReadAllBytes(zip);
        var hash = Convert.ToHexStringLower(SHA256.HashData(bytes));
        JsonSerializer.Serialize(catalogue, new Dictionary<string, object>
        {
            [name] = new { file = Path.GetFileName(zip), size = bytes.Length, hash },
        });
    }

    private static string PathIn(string pack, string file) => Path.GetRelativePath(pack, file).Replace('\\', '/');
}

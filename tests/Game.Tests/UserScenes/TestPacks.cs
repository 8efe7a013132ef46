using System.IO.Compression;
using System.Text;

namespace Game.Tests.UserScenes;

/// <summary>Makes content packs from a few texts, in the format in which they are downloaded.</summary>
internal static class TestPacks
{
    public static byte[] Make(params (string Path, string Text)[] files)
    {
        using var zip = new MemoryStream();
        using (var archive = new ZipArchive(zip, ZipArchiveMode.Create, leaveOpen: true))
        {
            foreach (var (path, text) in files)
            {
                using var file = archive.CreateEntry(path).Open();
                file.Write(Encoding.UTF8.GetBytes(text));
            }
        }
        return zip.ToArray();
    }
}

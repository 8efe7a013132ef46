using System.IO.Compression;
using Engine.Content;
using Engine.Tests.Storage;

namespace Engine.Tests.Content;

public sealed class PacksTests
{
    /// <summary>A download that was cancelled at the last moment and started again unpacks the same pack twice.</summary>
    [Fact]
    public void A_pack_can_be_unpacked_by_several_threads_at_the_same_time()
    {
        using var data = new TemporaryData();
        using var zip = new MemoryStream();
        using (var archive = new ZipArchive(zip, ZipArchiveMode.Create, leaveOpen: true))
        using (var file = archive.CreateEntry("assets/toys.json").Open())
            file.Write("{}"u8);

        for (var pack = 0; pack < 50; pack++) Parallel.For(0, 4, _ => Packs.Unpack(new MemoryStream(zip.ToArray()), $"{pack}"));

        Assert.True(Packs.Has("49"));
    }

    /// <summary>The game may be killed at any moment while it deletes a pack, and must not take the rest for a complete one.</summary>
    [Fact]
    public async Task A_removed_pack_never_looks_installed_while_its_files_are_being_deleted()
    {
        using var data = new TemporaryData();
        var pack = Directory.CreateDirectory(Path.Combine(Packs.Folder, "moon")).FullName;
        for (var file = 0; file < 3000; file++) File.WriteAllText(Path.Combine(pack, $"{file}"), "");
        Packs.Remove("moon");
        var marker = Directory.GetFiles(pack, ".*").Single();

        var deletion = Task.Run(() => Packs.Find(Packs.Folder));
        while (!deletion.IsCompleted) Assert.False(!File.Exists(marker) && Directory.Exists(pack));

        Assert.Empty(await deletion);
        Assert.Empty(Directory.GetFileSystemEntries(Packs.Folder));
    }
}

using System.IO.Compression;
using Engine.Content;
using Engine.Tests.Storage;

namespace Engine.Tests.Content;

public sealed class PacksTests
{
    /// <summary>Somebody stopped at the last moment, and then wanted it after all.</summary>
    [Fact]
    public void A_pack_can_come_twice_at_once()
    {
        using var data = new TemporaryData();
        using var zip = new MemoryStream();
        using (var archive = new ZipArchive(zip, ZipArchiveMode.Create, leaveOpen: true))
        using (var file = archive.CreateEntry("assets/toys.json").Open())
            file.Write("{}"u8);

        for (var pack = 0; pack < 50; pack++) Parallel.For(0, 4, _ => Packs.Unpack(new MemoryStream(zip.ToArray()), $"{pack}"));

        Assert.True(Packs.Has("49"));
    }
}

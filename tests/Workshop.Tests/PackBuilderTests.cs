/*
 * Checks the way from a folder of pack sources to the files that are offered for download. Fill
 * writes the prepared files to "packs" in the target, and Zip turns these into an archive and a
 * JSON catalogue with its hash under "content/network". Build runs both steps, and the tests then
 * look into the archive or compare hashes.
 */
using System.IO.Compression;
using System.Text.Json;

namespace Workshop.Tests;

public sealed class PackBuilderTests : IDisposable
{
    private readonly Folder packs = new();
    private readonly Folder target = new();

    private string Network => Path.Combine(target.Path, "content", "network");

    public void Dispose()
    {
        packs.Dispose();
        target.Dispose();
    }

    [Fact]
    public void A_pack_contains_only_the_files_needed_for_playing()
    {
        packs.Write("moon/README.md", "");
        packs.Write("moon/previews/1.png", "");
        packs.Write("moon/art/moon/rock.svg", "<svg/>");
        packs.Write("moon/art/people/rig.json", "{}");
        packs.Write("moon/sounds/ring.sound", "flute A4 long .1");
        packs.Write("moon/templates/moon.json", "{}");
        Build();

        using var zip = ZipFile.OpenRead(Path.Combine(Network, "moon.zip"));
        // The readme and the previews have to be missing, and the sound has to arrive as a wave
        // file. The order of the entries counts as well.
        Assert.Equal(
            ["art/moon/rock.svg", "art/people/rig.json", "sounds/ring.wav", "templates/moon.json"],
            zip.Entries.Select(static entry => entry.FullName));
    }

    [Fact]
    public void Building_an_unchanged_pack_again_gives_the_same_hash()
    {
        packs.Write("moon/templates/moon.json", "{}");
        Build();
        var before = ReadHash();
        // With both folders gone, everything has to be made anew. Otherwise the old archive could
        // simply be kept, and a hash that depends on the time of the build would go unnoticed.
        Directory.Delete(Path.Combine(target.Path, "content"), recursive: true);
        Directory.Delete(Path.Combine(target.Path, "packs"), recursive: true);
        Build();
        Assert.Equal(before, ReadHash());

        // The added space doesn't change what the JSON means, but the bytes differ, so the hash
        // has to change.
        packs.Write("moon/templates/moon.json", "{ }");
        Build();
        Assert.NotEqual(before, ReadHash());
    }

    private void Build()
    {
        var unpacked = new BuildOutput(Path.Combine(target.Path, "packs"));
        var content = new BuildOutput(Path.Combine(target.Path, "content"));
        PackBuilder.Fill(packs.Path, unpacked);
        // Zip reads the folder that this output fills, so it has to be finished first.
        unpacked.Finish();
        PackBuilder.Zip(Path.Combine(target.Path, "packs"), Path.Combine(target.Path, "content"), content);
        content.Finish();
        // A failed file is counted and doesn't throw, so without this check a test would go on
        // with an incomplete pack.
        Assert.Equal(0, unpacked.FailedCount + content.FailedCount);
    }

    private string ReadHash()
    {
        using var catalogue = JsonDocument.Parse(File.ReadAllText(Path.Combine(Network, "moon.json")));
        return catalogue.RootElement.GetProperty("moon").GetProperty("hash").GetString()!;
    }
}

/*
 * Checks that PackMaker turns a folder of pack sources into an archive and a catalogue. Make first
 * fills "packs" in the target and then zips it into "content/network", with one Output for each
 * step. Hash reads the catalogue, so two runs can be compared without opening the archives.
 */
using System.IO.Compression;
using System.Text.Json;

namespace Workshop.Tests;

public sealed class PackMakerTests : IDisposable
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
    public void A_pack_holds_what_is_played_and_no_notes()
    {
        packs.Write("moon/README.md", "");
        packs.Write("moon/previews/1.png", "");
        packs.Write("moon/art/moon/rock.svg", "<svg/>");
        packs.Write("moon/art/people/rig.json", "{}");
        packs.Write("moon/sounds/ring.sound", "flute A4 long .1");
        packs.Write("moon/templates/moon.json", "{}");
        Make();

        using var zip = ZipFile.OpenRead(Path.Combine(Network, "moon.zip"));
        // Of the six files written, four may be in the archive: notes and previews stay out, and
        // "ring.sound" becomes "ring.wav".
        Assert.Equal(["art/moon/rock.svg", "art/people/rig.json", "sounds/ring.wav", "templates/moon.json"], zip.Entries.Select(static entry => entry.FullName));
    }

    [Fact]
    public void The_same_pack_made_elsewhere_need_not_be_fetched_again()
    {
        packs.Write("moon/templates/moon.json", "{}");
        Make();
        var before = Hash();
        // Deleting both results stands for another machine that has only the sources. The files
        // made now have new times, and these must not show in the hash.
        Directory.Delete(Path.Combine(target.Path, "content"), recursive: true);
        Directory.Delete(Path.Combine(target.Path, "packs"), recursive: true);
        Make();
        Assert.Equal(before, Hash());

        // Even a single space is a new version of the file, as the bytes count and not their
        // meaning.
        packs.Write("moon/templates/moon.json", "{ }");
        Make();
        Assert.NotEqual(before, Hash());
    }

    private void Make()
    {
        var (unpacked, content) = (new Output(Path.Combine(target.Path, "packs")), new Output(Path.Combine(target.Path, "content")));
        PackMaker.Fill(packs.Path, unpacked);
        // Each output is finished before its files are used: this one before Zip reads them, the
        // other before the tests do.
        unpacked.Finish();
        PackMaker.Zip(Path.Combine(target.Path, "packs"), Path.Combine(target.Path, "content"), content);
        content.Finish();
        // Failures of both steps are added up here, as an Output counts them instead of throwing.
        Assert.Equal(0, unpacked.Failed + content.Failed);
    }

    private string Hash()
    {
        // The catalogue has a property with the name of the pack, and the hash is inside it.
        using var catalogue = JsonDocument.Parse(File.ReadAllText(Path.Combine(Network, "moon.json")));
        return catalogue.RootElement.GetProperty("moon").GetProperty("hash").GetString()!;
    }
}

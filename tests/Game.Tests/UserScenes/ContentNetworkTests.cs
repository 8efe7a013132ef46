/*
 * Runs HttpContentNetwork against a real local GalleryServer that serves the files in a temporary
 * folder. A test usually calls OfferPack to write a pack and its catalogue there, then downloads
 * by label, and checks the Packs folder, the loaded assets and the size still to be downloaded.
 * Loads advance only as the game runs, so Finish plays frames until one is done. Restarting the
 * game shows what was really stored, and it is also when removed packs disappear.
 */
using System.IO.Compression;
using System.Security.Cryptography;
using System.Text.Json;
using Backend;
using Engine.Content;
using Engine.Objects;
using Engine.Storage;
using Game.Tests.App;
using Game.UserScenes;

namespace Game.Tests.UserScenes;

/// <summary>Tests content packs from a gallery server, including malicious ones.</summary>
public sealed class ContentNetworkTests : IAsyncLifetime
{
    /// <summary>
    /// A harmless template that serves as a probe: if an object named Martian exists, the pack was
    /// loaded.
    /// </summary>
    private const string Martian = """{ "Martian": { "Box": { "size": [0.5, 0.5] } } }""";

    private readonly string folder = Directory.CreateTempSubdirectory("server").FullName;
    private readonly HttpContentNetwork network = new();
    private GalleryServer server = null!;
    private SmallGame game = null!;

    /// <summary>
    /// Lists whatever lies in the Packs folder, unfinished entries included, so an empty result
    /// means that no remains were left either. The folder may not exist before the first download.
    /// </summary>
    private static string[] Installed =>
        Directory.Exists(Path.Combine(DataFolder.Path, "Packs"))
            ? Directory.GetFileSystemEntries(Path.Combine(DataFolder.Path, "Packs"))
            : [];

    /// <summary>
    /// The order matters: the server's address is known only once it has started, and the game's
    /// content must contain it. Initialize comes last because it needs that content.
    /// </summary>
    public async ValueTask InitializeAsync()
    {
        Directory.CreateDirectory(Path.Combine(folder, "packs"));
        server = await GalleryServer.Start(folder, code: "secret");
        game = new SmallGame("{}", assets: $$"""{ "AddressablesRuntimeData": { "Server": { "remoteUrl": "{{server.Address}}packs" } } }""");
        Assets.Get<AddressablesRuntimeData>("Server").Initialize();
    }

    public async ValueTask DisposeAsync()
    {
        // The game and the server stop before the folder that the server reads is deleted. One
        // test has already stopped the server by then, so stopping it twice must be possible.
        game.Dispose();
        await server.DisposeAsync();
        Directory.Delete(folder, true);
    }

    [Fact]
    public void A_downloaded_pack_stays_until_the_first_restart_after_its_removal()
    {
        OfferPack(TestPacks.Make(("templates/moon.json", Martian)));
        Assert.True(Finish(network.FindDownloadSize("Moon")).Result > 0);
        Assert.False(Finish(network.Download("Moon", default)).HasFailed);
        Assert.True(Assets.Exists<SceneObject>("Martian"));
        // A size of 0 means that nothing is left to download, which is how these tests recognise
        // an installed pack.
        Assert.Equal(0, Finish(network.FindDownloadSize("Moon")).Result);
        game.Restart();
        Assert.True(Assets.Exists<SceneObject>("Martian"));

        network.ClearCache("Moon");
        Assert.True(Assets.Exists<SceneObject>("Martian")); // the player may have the toy in use
        game.Restart();
        Assert.False(Assets.Exists<SceneObject>("Martian"));
        Assert.Empty(Installed);
    }

    [Fact]
    public void A_newer_pack_takes_the_place_of_the_older_one()
    {
        OfferPack(TestPacks.Make(("templates/moon.json", Martian)));
        Finish(network.Download("Moon", default));
        // The label Moon now leads to a pack with other bytes and thus another hash. After the
        // restart only this one may be left on disk.
        OfferPack(TestPacks.Make(("templates/moon.json", Martian.Replace("Martian", "Rocket", StringComparison.Ordinal))));
        Finish(network.Download("Moon", default));
        game.Restart();
        Assert.True(Assets.Exists<SceneObject>("Rocket"));
        Assert.Single(Installed);
    }

    [Fact]
    public void A_pack_shared_by_two_places_is_deleted_with_the_last_of_them()
    {
        OfferPack(TestPacks.Make(("templates/moon.json", Martian)), labels: ["Moon", "Crater"]);
        Finish(network.Download("Moon", default));
        // Both labels share one catalogue entry, so the download for Moon has already brought
        // everything that Crater needs.
        Assert.Equal(0, Finish(network.FindDownloadSize("Crater")).Result);
        // Nothing needs to be transferred, but this call makes Crater a user of the pack. Without
        // it, clearing Moon would remove the last user.
        Finish(network.Download("Crater", default));
        network.ClearCache("Moon");
        game.Restart();
        Assert.True(Assets.Exists<SceneObject>("Martian"));
        network.ClearCache("Crater");
        game.Restart();
        Assert.Empty(Installed);
    }

    [Fact]
    public async Task Installed_packs_work_if_the_server_is_down_or_sends_a_login_page()
    {
        OfferPack(TestPacks.Make(("templates/moon.json", Martian)));
        Finish(network.Download("Moon", default));
        var catalogue = $"{AddressablesRuntimeData.RemoteURL}/moon.json";
        // The server still answers successfully, but with a page that is no catalogue. After that
        // it is stopped, so that the second check meets a failed connection instead.
        File.WriteAllText(Path.Combine(folder, "packs", "moon.json"), "<html>Please log in</html>");
        AssertInstalled();
        await server.DisposeAsync();
        AssertInstalled();

        void AssertInstalled()
        {
            Restart();
            // A new network has no catalogue in memory, so it can succeed only with what was
            // stored by the earlier one.
            var restartedNetwork = new HttpContentNetwork();
            Assert.False(Finish(restartedNetwork.LoadCatalogue(catalogue)).HasFailed);
            Assert.Equal(0, Finish(restartedNetwork.FindDownloadSize("Moon")).Result);
            Assert.False(Finish(restartedNetwork.Download("Moon", default)).HasFailed);
        }
    }

    [Fact]
    public void A_pack_can_be_downloaded_if_the_list_of_installed_packs_is_damaged()
    {
        OfferPack(TestPacks.Make(("templates/moon.json", Martian)));
        Finish(network.Download("Moon", default));
        // The text breaks off inside a string and can't be parsed. The download must succeed all
        // the same and leave a list from which the pack is recognised again.
        Settings.SetText("InstalledPacks", "{ \"Moon");
        Assert.False(Finish(network.Download("Moon", default)).HasFailed);
        Assert.Equal(0, Finish(network.FindDownloadSize("Moon")).Result);
    }

    [Fact]
    public void A_changed_list_of_places_counts_as_news_until_downloaded()
    {
        // The first list is new, the second is the same and the third adds Lighthouse, so the
        // expected answers are yes, no, yes.
        Announce("""["RemoteScenesData"]""", hasUpdate: true);
        Announce("""["RemoteScenesData"]""", hasUpdate: false);
        Announce("""["RemoteScenesData", "Lighthouse"]""", hasUpdate: true);

        void Announce(string list, bool hasUpdate)
        {
            File.WriteAllText(Path.Combine(folder, "packs", "places.json"), list);
            Finish(network.LoadCatalogue($"{AddressablesRuntimeData.RemoteURL}/places.json"));
            Assert.Equal(hasUpdate, Finish(network.FindDownloadSize("RemoteScenesData")).Result > 0);
            // The download makes this list the known one, with which the next call's list is
            // compared.
            Finish(network.Download("RemoteScenesData", default));
            Restart();
        }
    }

    /// <summary>
    /// The last value must occur in the failure's message. The first six cases are refused for
    /// their path alone, whatever the file holds. The next one is broken JSON, reported with file
    /// and line. Then come components and actions that a pack may not use, and finally a sound and
    /// drawings that can't be read.
    /// </summary>
    [Theory]
    [InlineData("../../evil.json", "{}", "isn't allowed")]
    [InlineData("templates/../../evil.json", "{}", "isn't allowed")]
    [InlineData("/templates/evil.json", "{}", "isn't allowed")]
    [InlineData("templates/evil.dll", "", "isn't allowed")]
    [InlineData("templates/evil.dll:a.json", "{}", "isn't allowed")]
    [InlineData("art.pack", "", "isn't allowed")]
    [InlineData("templates/a.json", "{ \"A\": ", "templates/a.json:1")]
    [InlineData(
        "templates/a.json", """{ "A": { "GrownUps.Hyperlink": { "url": "https://bad.example" } } }""",
        "may not use GrownUps.Hyperlink")]
    [InlineData(
        "scenes/a.json", """{ "#A": { "extends": "page", "Button": { "onClick": ["#Link Hyperlink.Open"] } } }""",
        "may not use #Link Hyperlink.Open")]
    [InlineData(
        "templates/a.json", """{ "A": { "Timer": { "onDone": [{ "on": "#", "do": "GameSerializer.SaveSceneAsRestoreData" }] } } }""",
        "may not use GameSerializer.SaveSceneAsRestoreData")]
    [InlineData(
        "assets/a.json", """{ "FileStorage": { "Files": { "characterDataFileName": "settings.json" } } }""",
        "may not use FileStorage")]
    [InlineData(
        "assets/a.json", """{ "AddressablesRuntimeData": { "Server": { "remoteUrl": "https://bad.example" } } }""",
        "may not use AddressablesRuntimeData")]
    [InlineData("templates/a.json", """{ "A": { "ObjectCreator": {} } }""", "may not use ObjectCreator")]
    [InlineData("templates/a.json", """{ "A": { "DIYObjectUploader": {} } }""", "may not use DIYObjectUploader")]
    [InlineData("sounds/a.wav", "RIFF", "sounds/a.wav: ")]
    [InlineData("art/a.svg", "<svg", "art/a.svg: ")]
    [InlineData(
        "art/a.svg",
        """<!DOCTYPE svg [<!ENTITY a SYSTEM "file:///etc/passwd">]>"""
            + """<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 9 9"><text>&a;</text></svg>""",
        "art/a.svg: ")]
    public void A_pack_with_a_forbidden_or_invalid_file_is_refused_and_not_installed(string path, string text, string reason)
    {
        // The valid template comes first, so the test also shows that one bad file keeps the whole
        // pack out.
        OfferPack(TestPacks.Make(("templates/moon.json", Martian), (path, text)));
        AssertRefused(reason);
    }

    /// <summary>
    /// The first four parts refer to something outside the drawing, and the message must name the
    /// target. In the last one, a uses b and b uses a, so following the references would never end.
    /// </summary>
    [Theory]
    [InlineData("""<image href="https://bad.example/a.png" width="9" height="9"/>""", "not to https://bad.example/a.png")]
    [InlineData("""<use xmlns:x="http://www.w3.org/1999/xlink" x:href="../../child.svg#face"/>""", "not to ../../child.svg")]
    [InlineData("""<rect width="9" height="9" style="fill: url( 'file:///etc/passwd' )"/>""", "not to file:///etc/passwd")]
    [InlineData("""<style>@import "https://bad.example/a.css";</style>""", "not to @import")]
    [InlineData("""<g id="a"><use href="#b"/></g><g id="b"><use href="#a"/></g>""", "too deep")]
    public void A_drawing_with_external_or_circular_references_is_refused(string part, string reason) => AssertDrawingRefused(part, reason);

    [Fact]
    public void A_drawing_with_too_many_or_too_deeply_nested_parts_is_refused()
    {
        // Each group draws the previous one twice: g1 holds 2 copies of the path, g2 holds 4, and
        // g60 holds 2 to the power of 60. The text stays short, so only a limit on the parts drawn
        // can stop this.
        var doubled = Enumerable.Range(1, 60).Select(static i => $"""<g id="g{i}"><use href="#g{i - 1}"/><use href="#g{i - 1}"/></g>""");
        AssertDrawingRefused($"""<path id="g0" d="M0 0H9V9Z"/>{string.Concat(doubled)}""", "more than");
        // No references here, just 20,000 groups inside each other. Code that descends into them
        // without a limit could exhaust the stack, which .NET can't catch as an exception.
        AssertDrawingRefused(
            string.Concat(Enumerable.Repeat("<g>", 20_000)) + string.Concat(Enumerable.Repeat("</g>", 20_000)), "too deep");
    }

    [Fact]
    public void A_damaged_pack_is_refused()
    {
        var pack = TestPacks.Make(("templates/moon.json", Martian));
        // Flipping one bit of the last byte keeps the length, so only the hash gives the damage
        // away. The next two cases have a wrong length: 20 bytes too few, then one too many.
        OfferPack(pack, bytes: [.. pack[..^1], (byte)(pack[^1] ^ 1)]);
        AssertRefused("damaged");
        OfferPack(pack, bytes: pack[..^20]);
        AssertRefused("ended after");
        OfferPack(pack, bytes: [.. pack, 0]);
        AssertRefused("larger");
        // Length and hash agree with the catalogue this time, but three bytes are no ZIP archive.
        OfferPack([1, 2, 3]);
        AssertRefused("");
    }

    [Fact]
    public void A_pack_larger_than_256_MB_when_unpacked_is_refused()
    {
        using var zip = new MemoryStream();
        // The archive writes its directory when it is disposed, so the block must end before
        // ToArray. leaveOpen keeps the memory stream usable after that.
        using (var archive = new ZipArchive(zip, ZipArchiveMode.Create, leaveOpen: true))
        {
            using var file = archive.CreateEntry("sounds/long.wav", CompressionLevel.Fastest).Open();
            var megabyte = new byte[1 << 20];
            // Counting from 0 to 256 writes 257 blocks of 1 MB, one more than allowed. Zeros
            // compress so well that the download itself stays small.
            for (var i = 0; i <= 256; i++) file.Write(megabyte);
        }
        OfferPack(zip.ToArray());
        AssertRefused("larger than 256 MB");
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_cancelled_download_leaves_no_pack_installed(bool isUnpacked)
    {
        OfferPack(TestPacks.Make(("templates/moon.json", Martian)));
        using var cancellation = new CancellationTokenSource();
        var load = network.Download("Moon", cancellation.Token);
        // Names that start with a dot don't count as unpacked. The wait runs no frames, so the
        // pack can be on disk while its load is still unfinished, and the cancellation has to
        // remove it again.
        if (isUnpacked)
            Assert.True(SpinWait.SpinUntil(static () => Array.Exists(Installed, static pack => Path.GetFileName(pack)[0] != '.'), 10_000));
        cancellation.Cancel();
        Assert.True(Finish(load).HasFailed);
        game.Run(1);
        game.Restart();
        Assert.Empty(Installed);
        Assert.True(Finish(network.FindDownloadSize("Moon")).Result > 0);
    }

    /// <summary>A virus scanner can hold up the cancelled download until the next one is unpacked as well.</summary>
    [Fact]
    public void A_download_that_was_cancelled_and_started_again_at_once_stays_installed()
    {
        OfferPack(TestPacks.Make(("templates/moon.json", Martian)));
        using var cancellation = new CancellationTokenSource();
        // Both loads fetch the same pack. When the first is cancelled, its cleanup must not take
        // away the files that the second one needs.
        Load[] loads = [network.Download("Moon", cancellation.Token), network.Download("Moon", CancellationToken.None)];
        Thread.Sleep(300); // until both are unpacked
        cancellation.Cancel();
        Assert.Equal([true, false], loads.Select(load => Finish(load).HasFailed));
        game.Restart();
        Assert.Single(Installed);
    }

    /// <summary>
    /// A failed connection would make the load fail as well, so the message is checked to show that
    /// the address itself was refused.
    /// </summary>
    [Fact]
    public void Addresses_outside_the_content_network_are_refused() =>
        Assert.Contains(
            "on the content network",
            Finish(network.Fetch("http://127.0.0.1:1/packs/moon.json")).Failure!.Message, StringComparison.Ordinal);

    /// <summary>
    /// Sets up the server's address again, as InitializeAsync does, for tests that load a catalogue
    /// after the restart.
    /// </summary>
    private void Restart()
    {
        game.Restart();
        Assets.Get<AddressablesRuntimeData>("Server").Initialize();
    }

    private void AssertDrawingRefused(string part, string reason)
    {
        OfferPack(TestPacks.Make(
            ("templates/moon.json", Martian),
            ("art/a.svg", $"""<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 9 9">{part}</svg>""")));
        AssertRefused(reason);
    }

    /// <summary>
    /// Expects the download to fail for the given reason and to leave nothing on disk or among the
    /// assets. A test can call it several times, since a refused pack leaves nothing behind for the
    /// next check.
    /// </summary>
    private void AssertRefused(string reason)
    {
        var load = Finish(network.Download("Moon", default));
        Assert.Contains(reason, load.Failure!.Message, StringComparison.Ordinal);
        Assert.Empty(Installed);
        Assert.False(Assets.Exists<SceneObject>("Martian"));
    }

    /// <summary>Puts a pack into the server's catalogue.</summary>
    /// <param name="bytes">What the server sends instead of the pack.</param>
    private void OfferPack(byte[] pack, byte[]? bytes = null, params string[] labels)
    {
        // The catalogue entry below always describes the pack, even when other bytes are sent.
        // That is how a test makes the length or hash disagree.
        File.WriteAllBytes(Path.Combine(folder, "packs", "moon.zip"), bytes ?? pack);
        var entry = new PackEntry("moon.zip", pack.Length, Convert.ToHexStringLower(SHA256.HashData(pack)));
        // Without labels the pack is offered as Moon. Several labels become several keys with the
        // same entry, which makes them share one pack.
        File.WriteAllText(
            Path.Combine(folder, "packs", "moon.json"),
            JsonSerializer.Serialize(labels.DefaultIfEmpty("Moon").ToDictionary(static label => label, _ => entry)));
        Assert.False(Finish(network.LoadCatalogue($"{AddressablesRuntimeData.RemoteURL}/moon.json")).HasFailed);
    }

    /// <summary>
    /// Failed and cancelled loads count as done too, so the caller has to check HasFailed. The
    /// limit of 2000 rounds turns a load that hangs into a failed test.
    /// </summary>
    private T Finish<T>(T load) where T : Load
    {
        for (var frames = 0; !load.IsDone && frames < 2000; frames++) game.RunFrames();
        Assert.True(load.IsDone);
        return load;
    }
}

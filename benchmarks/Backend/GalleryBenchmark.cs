/*
 * Starts the built gallery server as a separate process on a temporary folder, fills it over HTTP,
 * and then loads it with simulated players. SetUp has to wait until the server answers before it
 * uploads the items. Play runs all players at once; each adds the duration of its requests to two
 * lists that live as long as the benchmark object. CleanUp prints the medians of these lists and
 * the server's peak memory, and only then stops the process and deletes its folder.
 */
using System.Diagnostics;
using System.Text.Json;
using global::Backend;
using global::Backend.Records;
using BenchmarkDotNet.Attributes;
using BenchmarkDotNet.Engines;
using Engine.Drawing;

namespace Benchmarks.Backend;

/// <summary>
/// Simulates many players in a gallery of 5,000 items. Each player sends one request a second, usually for a page, and one time in twenty
/// to upload a toy of 1 MB.
/// </summary>
[SimpleJob(RunStrategy.Monitoring, warmupCount: 0, iterationCount: 2)]
public class GalleryBenchmark
{
    private const int ItemCount = 5000;
    private const int Port = 8137;
    private const int Seconds = 20;
    private const int CardsOnPage = 15;

    private readonly List<double> pageTimes = []; // milliseconds
    private readonly List<double> uploadTimes = [];
    private string folder = "";
    private Process gallery = null!;
    private HttpClient web = null!;
    private byte[] largeToy = [];

    [Params(30, 200)]
    public int Players { get; set; }

    [GlobalSetup]
    public async Task SetUp()
    {
        folder = Directory.CreateTempSubdirectory("gallery").FullName;
        gallery = Process.Start(
            "dotnet",
            [Repository.Find("build/bin/Backend/release/Backend.dll"), "--data", folder, "--address", $"http://127.0.0.1:{Port}"]);
        web = new HttpClient
        {
            BaseAddress = new Uri($"http://127.0.0.1:{Port}"), DefaultRequestHeaders = { { "Authorization", "a-secret-of-some-length" } }
        };
        while (!await IsOpen()) await Task.Delay(50);
        var toy = MakeToy(100);
        // All items are the same small toy, so filling the gallery costs one encoding and 5,000
        // uploads, one after the other.
        for (var i = 0; i < ItemCount; i++) await Upload(toy);
        largeToy = MakeToy(500);
    }

    [GlobalCleanup]
    public void CleanUp()
    {
        // Process caches what it has read about the other process, so it is refreshed before the
        // peak is read. That has to happen before Kill, and the peak includes the filling in
        // SetUp.
        gallery.Refresh();
        Console.WriteLine(
            $"// {Players} players: a page takes {GetMedian(pageTimes):0} ms, "
            + $"an upload of {largeToy.Length >> 10} KB {GetMedian(uploadTimes):0} ms; "
            + $"the gallery used up to {gallery.PeakWorkingSet64 >> 20} MB");
        web.Dispose();
        gallery.Kill();
        // The server must be gone before its folder is deleted, as it could still hold or write
        // files there.
        gallery.WaitForExit();
        Directory.Delete(folder, true);
    }

    [Benchmark]
    public Task Play() => Task.WhenAll(Enumerable.Range(0, Players).Select(PlayOne));

    private async Task PlayOne(int player)
    {
        // The player's number is the seed, so each iteration repeats the same requests, while
        // players differ from one another.
        var random = new Random(player);
        // Spreads the players over the first second; otherwise all requests would arrive in
        // bursts.
        await Task.Delay(random.Next(1000));
        // A player waits for the reply before going on, so the rate drops below one request a
        // second when replies take longer than that.
        for (var second = 0; second < Seconds; second++)
        {
            var watch = Stopwatch.StartNew();
            var isUpload = random.Next(20) == 0;
            if (isUpload) await Upload(largeToy);
            else await web.GetByteArrayAsync($"objects/Objects/{CardsOnPage}/{random.Next(10) * CardsOnPage}");
            // The lock on pageTimes guards both lists, since players continue on different
            // threads.
            lock (pageTimes) (isUpload ? uploadTimes : pageTimes).Add(watch.Elapsed.TotalMilliseconds);
            if (watch.ElapsedMilliseconds < 1000) await Task.Delay(1000 - (int)watch.ElapsedMilliseconds);
        }
    }

    private async Task<bool> IsOpen()
    {
        // While the server is starting, the connection is refused, which throws; this counts as
        // not open yet, like a reply with an error status.
        try { return (await web.GetAsync("objects//1/0")).IsSuccessStatusCode; }
        catch (HttpRequestException) { return false; }
    }

    private async Task Upload(byte[] toy) => (await web.PostAsync("give-object", new ByteArrayContent(toy))).EnsureSuccessStatusCode();

    /// <summary>Makes a toy whose picture is as noisy as a photo, so that it compresses badly.</summary>
    private static byte[] MakeToy(int size)
    {
        var random = new Random(1);
        var pixels = new Pixel[size * size];
        // Each colour channel takes one of 16 values, 120 to 135, which is 4 bits of noise. At
        // size 500 that is 250,000 pixels * 3 * 4 bits, about 375 KB, or 500 KB in Base64; the toy
        // contains it twice, hence 1 MB.
        for (var i = 0; i < pixels.Length; i++) pixels[i] = new Pixel(Grain(), Grain(), Grain(), 255);
        var image = Convert.ToBase64String(Picture.FromPixels(size, size, pixels).EncodePng());
        return JsonSerializer.SerializeToUtf8Bytes(new ObjectUpload
        {
            type = "Objects", sub_type = "Small", display_name = "Robot", diy_object_id = "Robot#1", display_image = image,
            images = [new UploadedPicture { name = "SavedPictures/Draggable_Robot#1_1.png", image = image }],
        }, GalleryProtocol.Json);

        byte Grain() => (byte)(120 + random.Next(16));
    }

    /// <summary>
    /// For an even count this takes the upper of the two middle values: of 4 times, the third
    /// smallest.
    /// </summary>
    private static double GetMedian(List<double> times) => times.Order().ElementAt(times.Count / 2);
}

/*
 * Tests the gallery server through real HTTP requests. For each test case, xUnit creates a new
 * instance of the class, which starts a server on a temporary folder of its own, so cases share no
 * data; afterwards the server stops and the folder is deleted. Tests that need the content of an
 * answer call Get or Send, which throw on an error status. Tests that check the status itself call
 * SendGet or Post, on which the other two are built.
 */
using System.Diagnostics;
using System.Net;
using System.Net.Http.Json;
using System.Text;
using System.Text.Json;
using Backend.Records;
using SkiaSharp;

namespace Backend.Tests;

public sealed class GalleryServerTests : IAsyncLifetime
{
    // A key is the gallery's code word and the player's secret.
    private const string Code = "otters";
    /// <summary>
    /// Both keys begin with the code word, so both are let in, and the different rest tells the two
    /// players apart.
    /// </summary>
    private const string AnnasKey = "otters-annas-long-secret";
    private const string BensKey = "otters-bens-much-longer-secret";

    private const string EmptyRoom = "kZA="; // an empty array of items

    /// <summary>
    /// Encoded only once, so that tests can compare this text with downloads and search for it in
    /// the database files.
    /// </summary>
    private static readonly string Picture = MakePicture(40, 30);

    private readonly string folder = Directory.CreateTempSubdirectory("gallery").FullName;
    private GalleryServer server = null!;
    private HttpClient client = null!;

    public async ValueTask InitializeAsync()
    {
        server = await GalleryServer.Start(folder, code: Code);
        // The address comes from the running server, so the client can only be created after the
        // start. Tests pass addresses relative to it.
        client = new HttpClient { BaseAddress = new Uri(server.Address) };
    }

    public async ValueTask DisposeAsync()
    {
        client.Dispose();
        await server.DisposeAsync();
        // SQLite connections stay open in a pool after they are closed, and open files can prevent
        // the deletion of the folder. So the server must stop first, then the pools are cleared,
        // and the folder goes last.
        Microsoft.Data.Sqlite.SqliteConnection.ClearAllPools();
        Directory.Delete(folder, true);
    }

    [Fact]
    public async Task An_uploaded_object_is_downloaded_unchanged()
    {
        var upload = CreateRobot();
        var id = (await Send<ObjectReceipt>("give-object", upload, AnnasKey)).diy_object_id;
        // Anna uploads and Ben reads, so the test also shows that objects are visible to other
        // players.
        var card = Assert.Single((await Get<GalleryInfo>("objects/Objects/Small/12/0", BensKey)).data);
        Assert.Equal((id, upload.display_name, "Small"), (card.diy_object_id, card.display_name, card.sub_type));

        var download = (await Get<Download.DownloadData>($"object/{id}", BensKey)).data;
        Assert.Equal((upload.type, upload.display_name, upload.images_data), (download.type, download.display_name, download.images_data));
        // Compares the pictures in their order and as base64 text, so even a lossless re-encoding
        // would fail.
        Assert.Equal(
            upload.images.Select(picture => (picture.name, picture.image)),
            download.image_gallery.Select(picture => (picture.name, picture.image)));
    }

    [Fact]
    public async Task A_scene_card_shows_the_first_picture_and_counts_one_like_per_player()
    {
        var scene = new SceneUpload
        {
            display_name = "diy_Castle", game_data = EmptyRoom, display_image = [MakePicture(960, 720), MakePicture(72, 96)],
            dependency_list = ["Moon Pack"]
        };
        var id = (await Send<SceneReceipt>("give-scene", scene, AnnasKey)).scene_id;
        // Ben's two likes count once, and Anna's like is taken back, which leaves 1. The statuses
        // of these posts are not checked, so a refused one shows up only in the counts below.
        foreach (var _ in new int[2]) await Post("like", new LikeData { scene_id = id, operation_type = "add" }, BensKey);
        await Post("like", new LikeData { scene_id = id, operation_type = "add" }, AnnasKey);
        await Post("like", new LikeData { scene_id = id, operation_type = "remove" }, AnnasKey);
        await Post("fetched", new DownloadCountInfo { scene_id = id }, BensKey);

        var card = Assert.Single((await Get<GalleryForSceneInfo>("scenes/Scene/6", BensKey)).data);
        Assert.Equal(("1", "1"), (card.likes, card.downloads));
        // The first picture, 960 x 720, is reduced to a third. The second is upright, so a card
        // made from it would have another shape.
        Assert.Equal(new SKSizeI(320, 240), GetSize(card.display_image));
        Assert.Equal(2, (await Get<DisplayScreenShotsInfo>($"screenshots/{id}", BensKey)).data.display_images.Count);
        Assert.Equal(HttpStatusCode.Unauthorized, (await SendGet($"screenshots/{id}", "")).StatusCode); // the pictures may show children
        var download = (await Get<Response<SceneUpload>>($"scene/{id}", BensKey)).data;
        Assert.Equal((scene.game_data, "Moon Pack"), (download.game_data, download.dependency_list.Single()));
    }

    /// <summary>Gallery cards are small. A toy that fills most of its sheet, such as a person with a hat, keeps its margins.</summary>
    [Theory]
    [InlineData(20, 30, 20, 30)]
    [InlineData(100, 180, 200, 200)]
    public async Task A_card_is_cropped_only_if_the_toy_is_much_smaller_than_its_picture(
        int width, int height, int cardWidth, int cardHeight)
    {
        using var sheet = new SKBitmap(200, 200);
        sheet.Erase(SKColors.Transparent);
        // Only this rectangle is opaque. The small toy covers 600 of 40,000 pixels, and its card
        // shrinks to 20 x 30. The large one is 180 of 200 pixels high, and its card keeps the full
        // 200 x 200.
        sheet.Erase(SKColors.Brown, SKRectI.Create(10, 15, width, height));
        using var file = sheet.Encode(SKEncodedImageFormat.Png, 100);
        var toy = CreateRobot();
        toy.display_image = Convert.ToBase64String(file.ToArray());
        await Send<ObjectReceipt>("give-object", toy, AnnasKey);
        var card = (await Get<GalleryInfo>("objects/Objects/1", BensKey)).data[0];
        Assert.Equal(new SKSizeI(cardWidth, cardHeight), GetSize(card.display_image));
    }

    [Fact]
    public async Task Only_the_uploader_can_change_an_uploaded_object()
    {
        var id = (await Send<ObjectReceipt>("give-object", CreateRobot(), AnnasKey)).diy_object_id;
        var change = CreateRobot("Changed:1.0");
        change.operation_type = "update";
        // For an update, this field names the object to change.
        change.user_image_id = id;
        // Ben's update gets no error status, because Send would throw. It is answered with another
        // id, and the next line shows that Anna's object is unchanged.
        Assert.NotEqual(id, (await Send<ObjectReceipt>("give-object", change, BensKey)).diy_object_id);
        Assert.Equal("Robot:1.0", (await Get<Download.DownloadData>($"object/{id}", BensKey)).data.display_name);
        Assert.Equal(id, (await Send<ObjectReceipt>("give-object", change, AnnasKey)).diy_object_id);
        Assert.Equal("Changed:1.0", (await Get<Download.DownloadData>($"object/{id}", BensKey)).data.display_name);
    }

    /// <summary>
    /// A game that gets no answer sends its upload again with the same key. Older games send the key in the field for the id.
    /// </summary>
    [Theory]
    [InlineData("a-key-for-it", "")]
    [InlineData("", "a-key-for-it")]
    public async Task Repeating_an_upload_with_the_same_key_creates_no_duplicate(string idempotencyKey, string idField)
    {
        // A default header goes out with each later request of this client, so Ben's upload and
        // the scenes below carry the same key.
        client.DefaultRequestHeaders.Add(GalleryProtocol.IdempotencyKey, idempotencyKey);
        var upload = CreateRobot();
        var house = new SceneUpload { display_name = "diy_Castle", game_data = EmptyRoom };
        upload.user_image_id = house.scene_id = idField;
        upload.operation_type = house.operation_type = "insert";
        // Eight uploads at once also test the moment between looking for the key and storing it,
        // which repeating them one after the other would not.
        var ids = await Task.WhenAll(Enumerable.Range(0, 8).Select(_ => Send<ObjectReceipt>("give-object", upload, AnnasKey)));
        var id = Assert.Single(ids.Select(static receipt => receipt.diy_object_id).Distinct());
        // A key only counts for one player and one kind of upload: Ben's object and Anna's scene
        // get ids of their own, although they use the same key.
        Assert.NotEqual(id, (await Send<ObjectReceipt>("give-object", upload, BensKey)).diy_object_id);
        foreach (var _ in new int[2]) Assert.NotEqual(id, (await Send<SceneReceipt>("give-scene", house, AnnasKey)).scene_id);
        // Nine object uploads leave two objects, one of Anna and one of Ben, and two scene uploads
        // leave one scene.
        Assert.Equal(
            (2, 1),
            ((await Get<GalleryInfo>("objects/Objects/9", BensKey)).data.Count,
                (await Get<GalleryForSceneInfo>("scenes/Scene/9", BensKey)).data.Count));
    }

    /// <summary>
    /// The refused cases are no key, the code word without a secret, and a long secret with a wrong
    /// code word.
    /// </summary>
    [Theory]
    [InlineData("", HttpStatusCode.Unauthorized)]
    [InlineData("otters", HttpStatusCode.Unauthorized)]
    [InlineData("badger-with-a-long-secret", HttpStatusCode.Unauthorized)]
    [InlineData(AnnasKey, HttpStatusCode.OK)]
    public async Task Uploading_requires_the_code_word_and_a_secret(string key, HttpStatusCode expected) =>
        Assert.Equal(expected, (await Post("give-object", CreateRobot(), key)).StatusCode);

    [Fact]
    public async Task Wrong_code_words_delay_each_other_but_neither_known_clients_nor_other_machines()
    {
        // Makes Anna's key known to the server before the first wrong guess from the same address.
        using var known = await SendGet("objects/Objects/9", AnnasKey);
        var start = Stopwatch.GetTimestamp();
        using (var cancellation = new CancellationTokenSource(500)) // a guess counts even if its sender doesn't wait for the answer
            await Assert.ThrowsAnyAsync<OperationCanceledException>(() => SendGet(
                "objects/Objects/9", "badger-with-a-long-secret", cancellation.Token));
        var attempts = Task.WhenAll(
            SendGet("objects/Objects/9", "beaver-with-a-long-secret"), SendGet("objects/Objects/9", "marten-with-a-long-secret"));
        // Anna sends from the same address as the guesses, but her key is known. Ben's key is new
        // here, but his address is another one. Both must be answered while the two guesses still
        // wait.
        using var again = await SendGet("objects/Objects/9", AnnasKey);
        using var other = await SendGet("objects/Objects/9", BensKey, ipAddress: "192.168.0.7"); // the proxy passes the sender's address on
        Assert.False(attempts.IsCompleted);
        await attempts;
        // At about a second for each guess, three take 3 seconds. If the cancelled one didn't
        // count, the time would be about 0.5 + 2 = 2.5 seconds, and the test would fail.
        Assert.InRange(Stopwatch.GetElapsedTime(start).TotalSeconds, 2.9, double.PositiveInfinity);
    }

    /// <summary>
    /// The timeout is needed because the loop at the end repeats its request without a limit.
    /// </summary>
    [Fact(Timeout = 60_000)]
    public async Task Too_many_waiting_requests_are_refused_until_waiting_clients_disconnect()
    {
        using var cancellation = new CancellationTokenSource();
        // ToList sends all requests now and only once. Without it, each pass over the query would
        // send another 400.
        var attempts = Enumerable.Range(0, 400)
            .Select(number => SendGet("objects/Objects/9", $"badger-with-a-long-secret-{number}", cancellation.Token)).ToList();
        // Stops at the first refusal. If there were none, the loop would run until all requests
        // are answered, and the next check would fail because none is left waiting.
        await foreach (var attempt in Task.WhenEach(attempts))
            if ((await attempt).StatusCode == HttpStatusCode.TooManyRequests) break;
        Assert.Contains(attempts, static attempt => !attempt.IsCompleted);
        await cancellation.CancelAsync();
        HttpStatusCode answer;
        do answer = (await SendGet("objects/Objects/9", BensKey)).StatusCode;
        while (answer == HttpStatusCode.TooManyRequests); // the server notices a little later that they have disconnected
        Assert.Equal(HttpStatusCode.OK, answer);
    }

    /// <summary>Uploads with a wrong code have to wait for their refusal, and anyone can send many large ones at once.</summary>
    [Fact]
    public async Task Large_uploads_with_a_wrong_code_word_do_not_fill_the_memory()
    {
        // All 100 requests share this array of 8 MiB, and it exists before the first measurement,
        // so the sender's copy isn't counted.
        var upload = new byte[8 << 20];
        var before = GC.GetTotalMemory(forceFullCollection: true);
        var attempts = Enumerable.Range(0, 100)
            .Select(_ => Post("give-object", new ByteArrayContent(upload), "badger-with-a-long-secret")).ToList();
        await Task.WhenAny(attempts); // after a second, when the others have sent all that the server accepts
        // The server runs in the same process, so its buffers are part of the total. Holding all
        // uploads would take 800 MiB, but only 30 MiB are allowed. There is no lower limit,
        // because the total can also shrink.
        Assert.InRange(GC.GetTotalMemory(forceFullCollection: true) - before, long.MinValue, 30 << 20);
    }

    [Fact]
    public async Task Requests_without_a_key_get_only_the_newest_id()
    {
        var id = (await Send<ObjectReceipt>("give-object", CreateRobot(), AnnasKey)).diy_object_id;
        // The part of the address that is "Objects" elsewhere is empty here. Only this form is
        // answered without a key, and with an empty name and picture.
        var card = Assert.Single((await Get<GalleryInfo>("objects//1/0", "")).data);
        Assert.Equal((id, "", ""), (card.diy_object_id, card.display_name, card.display_image));
        Assert.Equal(HttpStatusCode.Unauthorized, (await SendGet("objects/Objects/100", "")).StatusCode);
        Assert.Equal(HttpStatusCode.Unauthorized, (await SendGet($"object/{id}", "")).StatusCode);
    }

    [Theory]
    [InlineData("", false)]
    [InlineData("badger-with-a-long-secret", false)]
    [InlineData(BensKey, true)]
    public async Task Missing_ids_are_reported_only_to_requests_with_the_code_word(string key, bool isAnswered)
    {
        var id = (await Send<ObjectReceipt>("give-object", CreateRobot(), AnnasKey)).diy_object_id;
        var lost = new string('0', 32);
        // Asks for a stored id and for one that no upload received. Only the second may come back,
        // in a header with the same name as the parameter.
        using var reply = await SendGet($"objects//1/0?{GalleryProtocol.MissingIds}={id},{lost}", key);
        // A header that isn't there counts as an empty text, which is what requests without the
        // right code word must get.
        Assert.Equal(
            isAnswered ? lost : "", reply.Headers.TryGetValues(GalleryProtocol.MissingIds, out var missing) ? missing.Single() : "");
        Assert.True(reply.Headers.Contains(GalleryProtocol.GalleryIdentity));
    }

    [Theory]
    [InlineData("""{"type":"Objects","display_name":"x","diy_object_id":"x","images":null}""")]
    [InlineData("""{"type":"Objects","display_name":null,"diy_object_id":"x","images":[null]}""")]
    [InlineData("""{"user_id":99999999999999}""")]
    [InlineData("[]")]
    [InlineData("null")]
    [InlineData("{")]
    [InlineData("../../escape.png")]
    [InlineData("/etc/passwd")]
    [InlineData("SavedPictures\\..\\escape.png")]
    [InlineData("C:/escape.png")]
    public async Task Damaged_and_malicious_uploads_are_refused_and_the_server_keeps_running(string bodyOrFile)
    {
        var upload = CreateRobot();
        upload.images[0].name = bodyOrFile;
        // The first character decides how a case is used: "{", "[" or "n" make it the whole body,
        // anything else the name of a picture in an otherwise valid upload. A new file name that
        // begins with "n" would therefore be sent as a body.
        var body = bodyOrFile[0] is '{' or '[' or 'n' ? bodyOrFile : JsonSerializer.Serialize(upload);
        // Built by hand, because Post would serialize the text once more and so turn it into valid
        // JSON.
        using var request = new HttpRequestMessage(HttpMethod.Post, "give-object")
        {
            Content = new StringContent(body, Encoding.UTF8, "application/json")
        };
        request.Headers.TryAddWithoutValidation("Authorization", AnnasKey);
        Assert.Equal(HttpStatusCode.BadRequest, (await client.SendAsync(request)).StatusCode);
        Assert.Equal("Success", (await Send<ObjectReceipt>("give-object", CreateRobot(), AnnasKey)).status);
    }

    [Fact]
    public async Task Objects_with_invalid_or_huge_pictures_are_refused()
    {
        foreach (var image in new[] { "", "bm90IGEgcGljdHVyZQ==", "%%%", MakePicture(5000, 5000) })
        {
            var upload = CreateRobot();
            // Only the picture inside the object is replaced. The card's picture stays valid, so
            // it can't be the cause of the refusal.
            upload.images[0].image = image;
            Assert.Equal(HttpStatusCode.BadRequest, (await Post("give-object", upload, AnnasKey)).StatusCode);
        }
    }

    /// <summary>A few bytes can hold many pixels or many items, and the game of the child who fetches them would freeze.</summary>
    [Fact]
    public async Task Objects_with_too_many_pixels_and_scenes_with_invalid_rooms_are_refused()
    {
        var upload = CreateRobot();
        // One picture has 15,990,000 pixels and is accepted alone below. Three have 47,970,000 and
        // are refused, so the limit applies to their sum. Repeat encodes the picture only once.
        upload.images = [.. Enumerable.Repeat(new UploadedPicture { name = "Draggable_Wall_1.png", image = MakePicture(3900, 4100) }, 3)];
        Assert.Equal(HttpStatusCode.BadRequest, (await Post("give-object", upload, AnnasKey)).StatusCode);
        upload.images.RemoveRange(1, 2);
        Assert.Equal(HttpStatusCode.OK, (await Post("give-object", upload, AnnasKey)).StatusCode);
        // The two scenes differ only in their room, so the accepted one proves that the room
        // causes the refusal.
        foreach (var (room, expected) in new[] { ("AAAA", HttpStatusCode.BadRequest), (EmptyRoom, HttpStatusCode.OK) })
        {
            var scene = new SceneUpload { display_name = "diy_Castle", game_data = room };
            Assert.Equal(expected, (await Post("give-scene", scene, AnnasKey)).StatusCode);
        }
    }

    /// <summary>Only uploads are limited to two at a time; many large requests to other addresses would fill the memory.</summary>
    [Theory]
    [InlineData("like")]
    [InlineData("fetched")]
    public async Task Large_requests_other_than_uploads_are_refused(string address)
    {
        // The key is valid, so the refusal is due to the size.
        using var reply = await Post(address, new ByteArrayContent(new byte[100_000]), AnnasKey);
        Assert.Equal(HttpStatusCode.RequestEntityTooLarge, reply.StatusCode);
    }

    [Theory]
    [InlineData("packs/moon.zip", HttpStatusCode.OK)]
    [InlineData("packs/..%2Fgallery.db", HttpStatusCode.NotFound)]
    [InlineData("packs/sun.zip", HttpStatusCode.NotFound)]
    [InlineData("gallery.db", HttpStatusCode.Unauthorized)]
    public async Task Only_packs_can_be_downloaded_as_files(string address, HttpStatusCode expected)
    {
        Directory.CreateDirectory(Path.Combine(folder, "packs"));
        await File.WriteAllBytesAsync(Path.Combine(folder, "packs", "moon.zip"), [1, 2, 3]);
        // The key is empty, so packs are open to everybody. "%2F" stays encoded in the client, so
        // the path with ".." reaches the server as it is, instead of being shortened before.
        Assert.Equal(expected, (await SendGet(address, "")).StatusCode);
    }

    [Fact]
    public async Task Simultaneous_uploads_from_thirty_players_are_all_stored()
    {
        // Each child has a secret of its own and uploads three objects one after the other, while
        // the 30 children run at the same time. The lists fetched in between mix reading with
        // writing.
        await Task.WhenAll(Enumerable.Range(0, 30).Select(async child =>
        {
            for (var i = 0; i < 3; i++)
            {
                Assert.Equal(
                    "Success",
                    (await Send<ObjectReceipt>("give-object", CreateRobot($"{child}-{i}"), $"{Code}-the-secret-of-child-{child}")).status);
                await Get<GalleryInfo>("objects/Objects/12/0", AnnasKey);
            }
        }));
        var names = (await Get<GalleryInfo>("objects/Objects/100", AnnasKey)).data.Select(card => card.display_name);
        // The names run from "0-0" to "29-2", so 30 x 3 = 90 are different, and a lost upload
        // lowers the count.
        Assert.Equal(90, names.Distinct().Count());
    }

    [Fact]
    public async Task The_database_stores_no_secrets_and_erases_removed_objects()
    {
        var id = (await Send<ObjectReceipt>("give-object", CreateRobot(), AnnasKey)).diy_object_id;
        // Finding the picture first proves that the search works, which gives the negative checks
        // below their meaning.
        Assert.Contains(Picture, ReadFiles());
        Assert.DoesNotContain("annas-long-secret", ReadFiles());
        // Removes the object through a second store on the same folder, while the server is
        // running.
        Assert.True(new Store(folder).Remove(id));
        Assert.Equal("Fail", (await Get<Download.DownloadData>($"object/{id}", BensKey)).status);
        // SQLite normally leaves deleted content in free pages of its file, so this checks the
        // bytes and not only the answer of the server.
        Assert.DoesNotContain(Picture, ReadFiles());

        string ReadFiles() => string.Concat(Directory.GetFiles(folder).Select(static file =>
        {
            // The server still has the database open, so the file must be shared for reading and
            // writing. Latin1 turns each byte into one character, so ASCII text can be found
            // within binary data.
            using var reader = new StreamReader(new FileStream(file, FileMode.Open, FileAccess.Read, FileShare.ReadWrite), Encoding.Latin1);
            return reader.ReadToEnd();
        }));
    }

    /// <summary>
    /// The cases are a value joined with "=", an option without a value, a code word with a letter
    /// outside ASCII, and a value without its option.
    /// </summary>
    [Theory]
    [InlineData("--code=otters")] // ignoring it would open the gallery to everybody
    [InlineData("--code")]
    [InlineData("--code", "Käfer")]
    [InlineData("otters")]
    public void Invalid_command_line_options_are_refused(params string[] arguments) =>
        Assert.Throws<FormatException>(() => CommandLine.Read(arguments));

    /// <summary>
    /// Returns a new record at each call, so that tests can change its fields without affecting
    /// each other.
    /// </summary>
    private static ObjectUpload CreateRobot(string name = "Robot:1.0") => new()
    {
        user_id = 1, type = "Objects", sub_type = "Small", display_name = name, diy_object_id = "Robot#1", display_image = Picture,
        operation_type = "insert",
        images = [new UploadedPicture { name = "SavedPictures/Draggable_Robot#1.png", image = Picture }],
        images_data = """{"bp":"","s":{"x":1.5,"y":1.5,"z":1}}""",
    };

    /// <summary>
    /// Nothing is drawn, because only the size matters. Such a uniform picture compresses well, so
    /// even 5000 x 5000 pixels make a small upload.
    /// </summary>
    private static string MakePicture(int width, int height)
    {
        using var bitmap = new SKBitmap(width, height);
        using var file = bitmap.Encode(SKEncodedImageFormat.Png, 100);
        return Convert.ToBase64String(file.ToArray());
    }

    private static SKSizeI GetSize(string base64)
    {
        using var picture = SKBitmap.Decode(Convert.FromBase64String(base64));
        return new SKSizeI(picture.Width, picture.Height);
    }

    private async Task<T> Get<T>(string address, string key)
    {
        using var reply = await SendGet(address, key);
        // Throws on an error status before reading the body. A "Fail" in the answer's own status
        // field still reaches the test, because it arrives with a success status.
        return (await reply.EnsureSuccessStatusCode().Content.ReadFromJsonAsync<T>())!;
    }

    private async Task<T> Send<T>(string address, object record, string key)
    {
        using var reply = await Post(address, record, key);
        return (await reply.EnsureSuccessStatusCode().Content.ReadFromJsonAsync<T>())!;
    }

    private async Task<HttpResponseMessage> SendGet(
        string address, string key, CancellationToken cancel = default, string ipAddress = "127.0.0.1")
    {
        using var request = new HttpRequestMessage(HttpMethod.Get, address);
        // All tests run on one machine, so this header is what makes a request seem to come from
        // another one.
        request.Headers.Add("X-Forwarded-For", ipAddress);
        // Sends the key as it is, without the check of its format that Add makes, so that tests
        // can also send empty or malformed keys.
        request.Headers.TryAddWithoutValidation("Authorization", key);
        return await client.SendAsync(request, cancel);
    }

    /// <summary>
    /// An argument that is already an HttpContent goes to the overload below, because its type is
    /// more specific than object. Other records are serialized by their runtime type.
    /// </summary>
    private Task<HttpResponseMessage> Post(string address, object record, string key) =>
        Post(address, JsonContent.Create(record, record.GetType(), options: GalleryProtocol.Json), key);

    private async Task<HttpResponseMessage> Post(string address, HttpContent content, string key)
    {
        // Disposing the request also disposes its content, so each call needs a new content
        // object. The reply stays open for the caller.
        using var request = new HttpRequestMessage(HttpMethod.Post, address) { Content = content };
        request.Headers.ExpectContinue = true; // the connection may close without an answer if a long upload is refused midway
        request.Headers.TryAddWithoutValidation("Authorization", key);
        return await client.SendAsync(request);
    }
}

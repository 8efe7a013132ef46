/*
 * Checks how WebRequest sends a request and reports its outcome, using the gallery that the base
 * class provides as well as bare TCP listeners that answer badly or not at all. A test opens a
 * Playroom, creates a request and runs the game until Reply.IsDone, then looks at the result code
 * or at what was logged. Listeners ask for port 0, so the system picks a free port, which
 * LocalEndpoint then supplies for the address.
 */
using System.Collections.Concurrent;
using System.Net.Sockets;
using System.Text;
using Engine;
using Game.GalleryClient;
using Game.Tests.Behaviours;
using Game.Tests.Gallery;
using IPAddress = System.Net.IPAddress;

namespace Game.Tests.GalleryClient;

public sealed class WebRequestTests : GalleryTests
{
    [Fact]
    public void A_request_times_out_if_the_gallery_does_not_answer()
    {
        using var silentServer = new TcpListener(IPAddress.Loopback, 0);
        // The listener is started but never accepts. The system still completes the connection, so
        // the request waits for an answer until its 0.3 seconds are over.
        silentServer.Start();
        using var game = new Playroom(OptionsFor("ben"));
        var request = new WebRequest(
            $"http://{silentServer.LocalEndpoint}/scenes/Scene/10/0", GalleryHost.Authorization, timeoutWaitTime: 0.3f);
        game.RunUntil(() => request.Reply.IsDone);
        // Code 0 means that no usable HTTP answer came. A timeout must not be reported as a
        // problem either.
        Assert.Equal(0, request.Reply.Result!.Code);
        Assert.Empty(game.Problems);
    }

    /// <summary>An adult who sets up a gallery for a school has to find out why it can't be reached.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_failed_connection_is_logged_unless_the_request_was_aborted(bool isAborted)
    {
        using var closed = new TcpListener(IPAddress.Loopback, 0);
        closed.Start();
        // Has to be read before Stop, because a stopped listener gives back the endpoint it was
        // created with, whose port is 0.
        var address = $"{closed.LocalEndpoint}";
        // A stopped listener makes the connection fail. In the aborted case it keeps listening, so
        // that the abort is what ends the request.
        if (!isAborted) closed.Stop();
        using var game = new Playroom(OptionsFor("ben"));
        var log = new ConcurrentQueue<string>();
        // Lines may come from several threads, hence the concurrent queue. The address with its
        // port picks out the lines about this request.
        Log.Written += (_, line) => log.Enqueue(line);
        var request = new WebRequest($"http://{address}/scenes/Scene/10/0", GalleryHost.Authorization);
        if (isAborted) request.Abort();
        game.RunUntil(() => request.Reply.IsDone);
        Assert.Equal(isAborted, !log.Any(line => line.Contains(address)));
    }

    [Fact]
    public void The_log_says_why_the_gallery_refuses_an_upload()
    {
        using var game = new Playroom(OptionsFor("ben"));
        // The empty object is refused for lacking a type. Assert.Single also makes sure that the
        // refusal is logged just once.
        var request = new WebRequest($"{GalleryHost.Scheme}give-object", GalleryHost.Authorization, "{}");
        game.RunUntil(() => request.Reply.IsDone);
        Assert.Contains("There is no type", Assert.Single(game.Problems));
    }

    /// <summary>A server could invent messages of the game, and mislead an adult who reads the log.</summary>
    [Fact]
    public async Task A_refusal_of_several_lines_is_not_logged()
    {
        using var gallery = new TcpListener(IPAddress.Loopback, 0);
        gallery.Start();
        using var game = new Playroom(OptionsFor("ben"));
        var request = new WebRequest($"http://{gallery.LocalEndpoint}/like");
        using var client = await gallery.AcceptTcpClientAsync();
        // The body has 17 bytes: "No" and the line break are 3, "Error: No disk" is 14. Its second
        // line looks like an error message of its own, so the log must end with the status line
        // instead.
        client.Client.Send("HTTP/1.1 400 Bad Request\r\nGallery: any\r\nContent-Length: 17\r\n\r\nNo\nError: No disk"u8);
        game.RunUntil(() => request.Reply.IsDone);
        Assert.EndsWith("400 Bad Request", Assert.Single(game.Problems));
    }

    /// <summary>Such an answer never ends, since it comes byte by byte, or can't be unpacked.</summary>
    [Theory]
    [InlineData("Content-Length: 1000000")]
    [InlineData("Content-Encoding: gzip")]
    public async Task A_request_fails_if_the_response_never_ends_or_cannot_be_unpacked(string header)
    {
        using var gallery = new TcpListener(IPAddress.Loopback, 0);
        gallery.Start();
        using var game = new Playroom(OptionsFor("ben"));
        // The timeout has to cover the body too: the headers below arrive at once, and a limit on
        // the wait for them alone would let the request run on.
        var request = new WebRequest($"http://{gallery.LocalEndpoint}/scenes/Scene/10/0", GalleryHost.Authorization, timeoutWaitTime: 0.3f);
        using var client = await gallery.AcceptTcpClientAsync();
        // The answer is sent by another task, because this one has to run the game at the same
        // time.
        var answering = Task.Run(() =>
        {
            client.Client.Send(Encoding.ASCII.GetBytes($"HTTP/1.1 200 OK\r\n{header}\r\n\r\n"));
            try
            {
                while (true)
                {
                    // Sends 5 bytes every 50 ms, about 30 within the timeout, far from the
                    // promised 1000000. As gzip data the bytes are invalid, since they lack its
                    // header.
                    client.Client.Send("never"u8);
                    Thread.Sleep(50);
                }
            }
            catch (SocketException) { } // the game has closed the connection
        });
        game.RunUntil(() => request.Reply.IsDone);
        Assert.Equal(0, request.Reply.Result!.Code);
        Assert.Empty(game.Problems);
        // The task ends when a send fails, so this also proves that the game closed the
        // connection. Other exceptions of the task would surface here.
        await answering;
    }

    [Theory]
    [InlineData("""{ "address": "http://HERE/" }""", true)]
    [InlineData("""{ "Address": "HERE", }""", true)]
    // Uploads for the family's gallery mustn't end up in the game's own.
    [InlineData("""{ "address": "HERE" "code": "otters" }""", false)]
    [InlineData("""{ "adress": "HERE" }""", false)]
    public void A_shared_gallery_is_used_only_if_its_configuration_file_is_readable(string written, bool isFound)
    {
        var options = OptionsFor("ben");
        var file = Path.Combine(options.DataFolder!, GalleryHost.ConfigurationFile);
        // Authority is the host with its port. The first case adds a scheme and a slash, the
        // second has neither, but a capital letter and a trailing comma; both must work. The third
        // lacks a comma and the fourth misspells the key.
        File.WriteAllText(file, written.Replace("HERE", new Uri(Server.Address).Authority, StringComparison.Ordinal));
        using var game = new Playroom(options);
        var request = new WebRequest($"{GalleryHost.Scheme}scenes/Scene/10/0", GalleryHost.Authorization);
        game.RunUntil(() => request.Reply.IsDone);
        Assert.Equal(isFound, request.Reply.Result!.IsSuccess);
        // An unreadable file must lead to a logged problem as well as a failed request, and a
        // readable one to neither.
        Assert.Equal(isFound, game.Problems.Count == 0);
        Assert.True(File.Exists(file));
        // A Gallery folder here would mean that the game had turned to a gallery of its own.
        Assert.False(Directory.Exists(Path.Combine(options.DataFolder!, "Gallery")));
    }

    [Theory]
    [InlineData("{}", "POST /like HTTP/1.1", "Content-Type: application/json", "Connection: keep-alive",
        "Accept: */*", "Accept-Encoding: gzip, deflate, br", "Authorization: otters")]
    [InlineData(null, "GET /like HTTP/1.1", "Content-Type: application/json", "Authorization: otters")]
    public async Task Requests_have_the_expected_method_and_headers(string? body, params string[] expected)
    {
        using var gallery = new TcpListener(IPAddress.Loopback, 0);
        gallery.Start();
        using var game = new Playroom(OptionsFor("ben"));
        // The body decides the method: "{}" gives a POST, null a GET.
        var request = new WebRequest($"http://{gallery.LocalEndpoint}/like", "otters", body);
        using var client = await gallery.AcceptTcpClientAsync();
        using var reader = new StreamReader(client.GetStream());
        // Reads up to the empty line that ends the headers. The request line is collected too, so
        // it can be compared like a header.
        var lines = new List<string>();
        while (await reader.ReadLineAsync() is { Length: > 0 } line) lines.Add(line);
        // The listener never answers, so the request is ended by hand.
        request.Abort();
        // Looks for expected lines that didn't arrive, compared whole. Further headers are
        // allowed.
        Assert.Empty(expected.Except(lines));
    }
}

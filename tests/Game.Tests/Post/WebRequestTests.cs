/*
 * Sends requests through WebRequest and looks at both ends of the connection. The first test and
 * the last replace the gallery by a bare TcpListener, once to stay silent and once to read the raw
 * request; the second uses the server that GalleryTests provides. Replies arrive while the game
 * runs, so a test that needs one calls RunUntil until the reply is done.
 */
using System.Net.Sockets;
using Game.Post;
using Game.Tests.Behaviours;
using Game.Tests.Gallery;
using IPAddress = System.Net.IPAddress;

namespace Game.Tests.Post;

public sealed class WebRequestTests : GalleryTests
{
    [Fact]
    public void A_gallery_that_never_answers_is_one_that_isnt_there()
    {
        // Port 0 lets the system choose a free port. The listener never accepts, so a connection
        // can be made but no answer comes, and only the timeout of 0.3 ends the request.
        using var silence = new TcpListener(IPAddress.Loopback, 0);
        silence.Start();
        using var game = new Playroom(GameOf("ben"));
        var request = new WebRequest($"http://{silence.LocalEndpoint}/scenes/Scene/10/0", GalleryHost.Key, timeoutWaitTime: 0.3f);
        game.RunUntil(() => request.Reply.IsDone);
        Assert.Equal(0, request.Reply.Result!.Code);
        Assert.Empty(game.Complaints);
    }

    [Theory]
    [InlineData("http://", "/")]
    [InlineData("", "")]
    public void The_familys_gallery_is_found_however_its_address_was_written(string start, string end)
    {
        var options = GameOf("ben");
        // Authority is the host and port without scheme or slash, to which each case adds its own
        // start and end. The file must exist before the Playroom is created with these options.
        File.WriteAllText(Path.Combine(options.DataFolder!, GalleryHost.ConfigurationFile), $$"""{ "address": "{{start}}{{new Uri(Server.Address).Authority}}{{end}}" }""");
        using var game = new Playroom(options);
        var request = new WebRequest($"{GalleryHost.Scheme}scenes/Scene/10/0", GalleryHost.Key);
        game.RunUntil(() => request.Reply.IsDone);
        Assert.True(request.Reply.Result!.IsSuccess);
    }

    /// <summary>
    /// A null body makes the request a GET, and any other body a POST.
    /// </summary>
    [Theory]
    [InlineData("{}", "POST /like HTTP/1.1", "Content-Type: application/json", "Connection: keep-alive", "Accept: */*", "Accept-Encoding: gzip, deflate, br", "Authorization: otters")]
    [InlineData(null, "GET /like HTTP/1.1", "Content-Type: application/json", "Authorization: otters")]
    public async Task Any_gallery_understands_what_is_asked(string? body, params string[] expected)
    {
        using var gallery = new TcpListener(IPAddress.Loopback, 0);
        gallery.Start();
        using var game = new Playroom(GameOf("ben"));
        var request = new WebRequest($"http://{gallery.LocalEndpoint}/like", "otters", body);
        using var visitor = await gallery.AcceptTcpClientAsync();
        using var reader = new StreamReader(visitor.GetStream());
        var lines = new List<string>();
        while (await reader.ReadLineAsync() is { Length: > 0 } line) lines.Add(line);
        request.Abort();
        // Except leaves the expected lines that were not sent. Further headers and another order
        // are allowed.
        Assert.Empty(expected.Except(lines));
    }
}

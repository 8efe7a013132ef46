using System.Net;
using System.Net.Sockets;
using Backend;
using Engine.Content;
using Engine.Objects;
using Engine.Platform;
using Game.Gallery;
using Game.Gallery.Requests;
using Game.GalleryClient;
using Game.Tests.Behaviours;

namespace Game.Tests.Gallery;

/// <summary>Starts a gallery for each test, and configures games that know its address.</summary>
public abstract class GalleryTests : IAsyncLifetime
{
    // Reserves the port while the gallery is closed. Otherwise another test process could take it, and the gallery couldn't open again.
    private readonly Socket port = new(AddressFamily.InterNetwork, SocketType.Stream, ProtocolType.Tcp);

    protected string Folder { get; } = Directory.CreateTempSubdirectory("gallery").FullName;

    protected GalleryServer Server { get; private set; } = null!;

    public async ValueTask InitializeAsync()
    {
        if (OperatingSystem.IsLinux()) port.Bind(new IPEndPoint(IPAddress.Loopback, 0)); // on other systems, the gallery couldn't use it
        await Open($"http://{port.LocalEndPoint ?? new IPEndPoint(IPAddress.Loopback, 0)}");
    }

    public async ValueTask DisposeAsync()
    {
        await Server.DisposeAsync();
        port.Dispose();
        Directory.Delete(Folder, recursive: true);
    }

    /// <param name="address">The address that the gallery had before it was closed; by default any free port.</param>
    /// <param name="folder">Another folder holds another gallery.</param>
    protected async Task Open(string address = "http://127.0.0.1:0", string folder = "gallery") =>
        Server = await GalleryServer.Start(Path.Combine(Folder, folder), address);

    /// <summary>Uploads the houses with which a new gallery begins.</summary>
    protected async Task FillGallery(HeadlessGame game)
    {
        Func<string, string, Task>? fillGallery = null;
        Scenes.First<DIYSceneDownloader>()!.StartRoutine(Assets.Get<InitialGallery>("Homemade").Prepare(fill => fillGallery = fill));
        game.RunUntil(() => fillGallery is not null);
        await fillGallery!(Server.Address, new string('s', 48));
    }

    /// <summary>Returns the options for the game of a player with data of their own, which starts on the map.</summary>
    protected GameOptions OptionsFor(string child, params string[] content)
    {
        var data = Directory.CreateDirectory(Path.Combine(Folder, child)).FullName;
        File.WriteAllText(Path.Combine(data, GalleryHost.ConfigurationFile), $$"""{ "address": "{{Server.Address}}" }""");
        return new GameOptions { Scene = "Main", DataFolder = data, ContentFolders = [.. content, Playroom.GameContent] };
    }
}

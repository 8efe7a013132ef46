using System.Numerics;
using Engine.Objects;
using Engine.Platform;
using Game.Tests.Behaviours;
using Game.UserScenes;

namespace Game.Tests.App;

/// <summary>The real game, started in the main menu. A test can override content, and interrupt the network.</summary>
internal sealed class FullGame : IDisposable
{
    private readonly string ownContent = Directory.CreateTempSubdirectory("full_game_").FullName;
    private readonly HeadlessGame game;

    public FullGame(params (string Path, string Text)[] files) : this(new Vector2(1280, 720), files) { }

    public FullGame(Vector2 size, params (string Path, string Text)[] files)
    {
        foreach (var (path, text) in files)
        {
            Directory.CreateDirectory(Path.GetDirectoryName(Path.Combine(ownContent, path))!);
            File.WriteAllText(Path.Combine(ownContent, path), text);
        }
        // The main menu asks the network for nothing, so there is time to replace it.
        game = new HeadlessGame(
            new DollsHouse(), new GameOptions { Scene = "MainMenu", Size = size, ContentFolders = [ownContent, Playroom.GameContent] });
        AddressableDownloader.Network = Network;
    }

    public FlakyNetwork Network { get; } = new();

    public HeadlessGame Game => game;

    public void Dispose()
    {
        game.Dispose();
        Directory.Delete(ownContent, true);
    }

    /// <summary>Quits the game and starts it again with the same data and network.</summary>
    public void Restart()
    {
        game.Restart();
        AddressableDownloader.Network = Network;
    }

    /// <summary>Plays steps in the language of walks.</summary>
    public void Play(string walk) => game.Play(walk);

    public static T Get<T>(string? name = null) where T : Component =>
        Scenes.All<T>().First(component => name is null || component.Name == name);
}

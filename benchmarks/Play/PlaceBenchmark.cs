using System.Numerics;
using BenchmarkDotNet.Attributes;
using Engine.Objects;
using Engine.Platform;
using Game;
using Game.Places;

namespace Benchmarks.Play;

/// <summary>
/// Runs a complete place in a window without any input: characters breathe and look around, fires burn. Needs a display.
/// </summary>
[MemoryDiagnoser]
public class PlaceBenchmark
{
    private HeadlessGame game = null!;
    private GameWindow window = null!;

    [Params(720, 1080)]
    public int Height { get; set; }

    [ParamsSource(nameof(Places))]
    public string Place { get; set; } = "";

    public static IEnumerable<string> Places =>
    [
        "MainMenu", "Main",
        .. Directory.GetFiles(Repository.Find("content/scenes"), "Serialized_*.json")
            .Select(static file => Path.GetFileNameWithoutExtension(file)).Order()
    ];

    [GlobalSetup]
    public void SetUp()
    {
        game = new HeadlessGame(new DollsHouse(), new GameOptions { ContentFolders = [Repository.Find("build/content")] });
        window = new GameWindow(Place, new Vector2(Height * 16 / 9, Height));
        game.Play($"scene {Place}, wait 3");
        for (var frame = 0; frame < 100; frame++) Draw(); // until all pictures are loaded
    }

    [GlobalCleanup]
    public void CleanUp()
    {
        window.Dispose();
        game.Dispose();
    }

    [Benchmark]
    public void RunFrame() => game.RunFrame();

    [Benchmark]
    public void Draw() => window.Draw();

    /// <summary>Saves the place, as the game does every half minute.</summary>
    [Benchmark]
    public void Save() => Scenes.First<GameLogic>()?.SaveGameInOneFrame();
}

using BenchmarkDotNet.Attributes;
using BenchmarkDotNet.Engines;
using Engine.Objects;
using Game.Places;
using Game.Tests.Behaviours;

namespace Benchmarks.WorldModel;

/// <summary>
/// Loads and saves a room full of cups and baskets. Without a window, waiting takes no real time,
/// so loading is measured from entering the place until the player can play, without the waits in between.
/// </summary>
[MemoryDiagnoser]
[SimpleJob(RunStrategy.Monitoring, warmupCount: 2, iterationCount: 8)]
public class SavedRoomBenchmark
{
    private const string Room = "Serialized_Crowd";
    private const int WidthOfHome = 25; // units

    private readonly string folder = Directory.CreateTempSubdirectory("crowd").FullName;
    private Playroom room = null!;

    [Params(100, 300, 1000, 3000)]
    public int Items { get; set; }

    /// <summary>Whether the width of the place grows with the number of items; otherwise it is as wide as the home.</summary>
    [Params(true, false)]
    public bool IsGrowing { get; set; }

    [GlobalSetup]
    public void SetUp()
    {
        var width = IsGrowing ? Items / 4 : WidthOfHome;
        Write("scenes", $$"""
            {
              "extends": "saved-room",
              "#World": { "Sprite": { "size": [{{width}}, 10] } }, "#Floor": { "Box": { "size": [{{width}}, 3] } }
            }
            """);
        var baskets = Enumerable.Range(0, Items / 2).Select(i => $$"""
            {
              "is": "Basket", "at": [{{(i + 1) * 2 % width - width / 2}}, {{-2.5 - i % 5 * 0.5}}],
              "holds": [{ "is": "Cup", "at": [0, 0.2] }]
            }
            """);
        Write("rooms", $"[{string.Join(',', baskets)}]");
        room = new Playroom(Room, folder, Playroom.GetPath("../../tests/Game.Tests/Behaviours/playroom"));
        room.WaitForRoom();
        Save();
    }

    [GlobalCleanup]
    public void CleanUp()
    {
        room.Dispose();
        Directory.Delete(folder, recursive: true);
    }

    [Benchmark]
    public void Load()
    {
        Scenes.Load(Room);
        room.RunFrame();
        room.WaitForRoom();
    }

    [Benchmark]
    public void Save() => Scenes.First<GameLogic>()!.SaveGameInOneFrame();

    private void Write(string kind, string json)
    {
        Directory.CreateDirectory(Path.Combine(folder, kind));
        File.WriteAllText(Path.Combine(folder, kind, $"{Room}.json"), json);
    }
}

using BenchmarkDotNet.Attributes;
using Engine.Objects;
using Engine.Platform;

namespace Benchmarks.Content;

/// <summary>
/// Loads a scene for the first time: 300 toys, each with a picture, a shadow, a collider, a body and an animator.
/// Measures the work on all threads, and the one frame in which the game switches scenes.
/// </summary>
[MemoryDiagnoser]
public class SceneBenchmark
{
    private const int Toys = 300;

    private ToyRoom room = null!;
    private HeadlessGame game = null!;
    private SceneLoad preparedScene = null!;

    [GlobalSetup]
    public void SetUp() => room = new ToyRoom(Toys);

    [GlobalCleanup]
    public void CleanUp() => room.Dispose();

    [IterationSetup(Target = nameof(Load))]
    public void Start() => game = new HeadlessGame(options: new GameOptions { ContentFolders = room.Folders });

    [IterationSetup(Target = nameof(Activate))]
    public void Prepare()
    {
        Start();
        preparedScene = Scenes.Load(ToyRoom.Name, canActivate: false);
        game.Run(1);
    }

    [IterationCleanup]
    public void End() => game.Dispose();

    [Benchmark]
    public void Load()
    {
        Scenes.Load(ToyRoom.Name);
        game.RunUntil(() => Scenes.Active.Name == ToyRoom.Name);
    }

    [Benchmark]
    public void Activate()
    {
        preparedScene.CanActivate = true;
        game.RunFrame();
    }
}

using System.Numerics;
using BenchmarkDotNet.Attributes;
using Engine.Content;
using Engine.Objects;
using Game.Tests.Behaviours;
using Game.WorldModel;

namespace Benchmarks.Play;

/// <summary>A cup is picked up and let go among many places that it fits on: it has to find the nearest free one.</summary>
[MemoryDiagnoser]
public class DropBenchmark
{
    private const int PointsOfShelf = 3;

    private Playroom room = null!;
    private Draggable cup = null!;

    [Params(20, 200, 2000)]
    public int SnapPoints { get; set; }

    [GlobalSetup]
    public void SetUp()
    {
        room = new Playroom();
        cup = room.Put("Cup", 0, -3).Get<Draggable>()!;
        var shelf = Assets.Get<SceneObject>("Shelf");
        for (var i = 0; i <= SnapPoints / PointsOfShelf; i++) shelf.Copy(new Vector3(1 + i % 10, 0.5f + i / 10 % 10, 0));
        room.Run(0.1);
    }

    [GlobalCleanup]
    public void CleanUp() => room.Dispose();

    [Benchmark]
    public void PickUpAndDrop()
    {
        cup.PickUp();
        cup.SetPosition(new Vector2(1, 1));
        cup.Drop();
    }
}

using System.Numerics;
using BenchmarkDotNet.Attributes;
using Engine.Content;
using Engine.Objects;
using Game.Tests.Behaviours;
using Game.WorldModel;

namespace Benchmarks.Play;

/// <summary>Picks a cup up and drops it among many snap points that accept it, so that it has to find the nearest free one.</summary>
public class DropBenchmark : PickUpBenchmark
{
    private const int SnapPointsPerShelf = 3;

    [Params(20, 200, 2000)]
    public int SnapPoints { get; set; }

    [GlobalSetup]
    public void SetUp()
    {
        Room = new Playroom();
        Item = Room.Put("Cup", 0, -3).Get<Draggable>()!;
        var shelf = Assets.Get<SceneObject>("Shelf");
        for (var i = 0; i <= SnapPoints / SnapPointsPerShelf; i++) shelf.Copy(new Vector3(1 + i % 10, 0.5f + i / 10 % 10, 0));
        Room.Run(0.1);
    }
}

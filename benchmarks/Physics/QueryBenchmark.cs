using System.Numerics;
using BenchmarkDotNet.Attributes;
using Engine.Physics;
using Engine.Platform;

namespace Benchmarks.Physics;

/// <summary>The questions that the game asks most, in places that are equally crowded but differently large, beside a plain loop over all boxes.</summary>
[MemoryDiagnoser]
public class QueryBenchmark
{
    private readonly Hit[] hits = new Hit[5];
    private readonly Collider[] found = new Collider[16];
    private HeadlessGame game = null!;
    private Crowd crowd = null!;

    [Params(100, 1_000, 10_000)]
    public int Colliders { get; set; }

    [GlobalSetup]
    public void SetUp()
    {
        game = new HeadlessGame();
        crowd = new Crowd(Colliders);
    }

    [GlobalCleanup]
    public void CleanUp() => game.Dispose();

    [Benchmark(Baseline = true)]
    public int PlainLoop()
    {
        var count = 0;
        foreach (var box in crowd.Boxes)
            if (box.Contains(crowd.Middle)) count++;
        return count;
    }

    [Benchmark]
    public int Look() => Space.Look(new Vector3(crowd.Middle, -10), hits);

    [Benchmark]
    public int RayDown() => Space.Ray(crowd.Middle, -Vector2.UnitY, 5, hits);

    [Benchmark]
    public int Touching() => Space.Touching(crowd.Center, found);

    /// <summary>What is asked right after a move has to sort the moved thing in first.</summary>
    [Benchmark]
    public int MoveAndLook()
    {
        var thing = crowd.Center.Object;
        thing.LocalPosition = thing.LocalPosition with { X = -thing.LocalPosition.X };
        return Space.Look(new Vector3(crowd.Middle, -10), hits);
    }
}

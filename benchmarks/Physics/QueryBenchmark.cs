using System.Numerics;
using BenchmarkDotNet.Attributes;
using Engine.Physics;
using Engine.Platform;

namespace Benchmarks.Physics;

/// <summary>
/// Runs the game's most frequent physics queries in places of equal density
/// but different size, and compares them with a plain loop over all boxes.
/// </summary>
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
    public int FindAt() => Space.FindAt(new Vector3(crowd.Middle, -10), hits);

    [Benchmark]
    public int RayDown() => Space.Ray(crowd.Middle, -Vector2.UnitY, 5, hits);

    [Benchmark]
    public int Touching() => Space.Touching(crowd.MiddleCollider, found);

    /// <summary>Queries right after a move, when the position of the moved item has to be updated first.</summary>
    [Benchmark]
    public int MoveAndFindAt()
    {
        var item = crowd.MiddleCollider.Object;
        item.LocalPosition = item.LocalPosition with { X = -item.LocalPosition.X };
        return Space.FindAt(new Vector3(crowd.Middle, -10), hits);
    }
}

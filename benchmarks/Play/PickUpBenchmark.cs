using System.Numerics;
using BenchmarkDotNet.Attributes;
using Game.Tests.Behaviours;
using Game.WorldModel;

namespace Benchmarks.Play;

/// <summary>A thing is picked up, and let go in the midst of others.</summary>
[MemoryDiagnoser]
public abstract class PickUpBenchmark
{
    private float aside; // each time a little: what hasn't moved goes back to where it was, and looks for nothing

    private protected Playroom Room { get; set; } = null!;

    private protected Draggable Thing { get; set; } = null!;

    [GlobalCleanup]
    public void CleanUp() => Room.Dispose();

    [Benchmark]
    public void PickUpAndDrop()
    {
        Thing.PickUp();
        aside = 0.01f - aside;
        Thing.SetPosition(new Vector2(1 + aside, 1));
        Thing.Drop();
    }
}

using System.Numerics;
using BenchmarkDotNet.Attributes;
using Game.Tests.Behaviours;
using Game.WorldModel;

namespace Benchmarks.Play;

/// <summary>Picks an item up and drops it among others.</summary>
[MemoryDiagnoser]
public abstract class PickUpBenchmark
{
    private float offset; // changes each time, since an item that hasn't moved returns to its old place without searching for a new one

    private protected Playroom Room { get; set; } = null!;

    private protected Draggable Item { get; set; } = null!;

    [GlobalCleanup]
    public void CleanUp() => Room.Dispose();

    [Benchmark]
    public void PickUpAndDrop()
    {
        Item.PickUp();
        offset = 0.01f - offset;
        Item.SetPosition(new Vector2(1 + offset, 1));
        Item.Drop();
    }
}

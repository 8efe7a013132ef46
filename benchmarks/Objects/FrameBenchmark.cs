using System.Numerics;
using BenchmarkDotNet.Attributes;
using Engine.Drawing;
using Engine.Objects;
using Engine.Physics;
using Engine.Platform;

namespace Benchmarks.Objects;

/// <summary>
/// Runs a frame of a full room without drawing: 500 items with a collider, a body and a component that has frame and physics steps.
/// Every tenth item is a trigger that handles contacts.
/// </summary>
[MemoryDiagnoser]
public class FrameBenchmark
{
    private const int ItemCount = 500;

    private HeadlessGame game = null!;

    /// <summary>The number of items that move in every physics step.</summary>
    [Params(0, 50, ItemCount)]
    public int MovingItems { get; set; }

    [GlobalSetup]
    public void SetUp()
    {
        game = new HeadlessGame();
        new SceneObject("Camera").Add<Camera>();
        for (var i = 0; i < ItemCount; i++)
        {
            var item = new SceneObject($"Item{i}") { Position = new Vector3(i % 25, i / 25 * 0.5f, 0) };
            item.Add<Box>(box => box.IsTrigger = i % 10 == 0);
            item.Add<Body>();
            item.Add<Toy>(toy => toy.IsMoving = i < MovingItems);
        }
        game.Run(1);
    }

    [GlobalCleanup]
    public void CleanUp() => game.Dispose();

    [Benchmark]
    public void Frame() => game.RunFrame();

    private sealed class Toy : Component
    {
        public bool IsMoving;
        private int steps;
        private int contacts;

        protected override void OnPhysicsStep()
        {
            if (IsMoving) Object.LocalPosition += new Vector3(++steps / 60 % 2 == 0 ? 0.02f : -0.02f, 0, 0);
        }

        protected override void OnFrame() => Object.Layer = contacts > 0 ? 1 : 0;

        protected override void OnContactEnter(Collider other) => contacts++;

        protected override void OnContactExit(Collider other) => contacts--;
    }
}

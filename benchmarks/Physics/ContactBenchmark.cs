/*
 * Fills a scene with a crowd of boxes, every tenth a trigger, and measures a frame after shifting
 * ten of them. The number of moving items stays the same for each crowd size, so the results show
 * what the size of the place costs.
 */
using System.Numerics;
using BenchmarkDotNet.Attributes;
using Engine.Drawing;
using Engine.Objects;
using Engine.Platform;

namespace Benchmarks.Physics;

/// <summary>Runs a frame, which is two physics steps, in which ten items move across triggers, in places of different size.</summary>
[MemoryDiagnoser]
public class ContactBenchmark
{
    private const int MovingItems = 10;

    private HeadlessGame game = null!;
    private Crowd crowd = null!;
    private int frame;

    [Params(100, 1_000, 10_000)]
    public int Colliders { get; set; }

    [GlobalSetup]
    public void SetUp()
    {
        game = new HeadlessGame();
        new SceneObject("Camera").Add<Camera>();
        crowd = new Crowd(Colliders, triggerInterval: 10);
        game.Run(1);
    }

    [GlobalCleanup]
    public void CleanUp() => game.Dispose();

    [Benchmark]
    public void Frame()
    {
        frame++;
        for (var i = 0; i < MovingItems; i++)
        {
            // Picks items at even distances: 0, 100, 200 up to 900 of 1,000. These are multiples
            // of ten, so they are triggers themselves.
            var item = crowd.Colliders[i * crowd.Colliders.Count / MovingItems].Object;
            // Changes direction every 30 frames, so items swing by 0.9 units and stay in their
            // area.
            item.LocalPosition += new Vector3(frame / 30 % 2 == 0 ? 0.03f : -0.03f, 0, 0);
        }
        game.RunFrame();
    }
}

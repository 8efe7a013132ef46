using System.Numerics;
using Engine.Objects;
using Engine.Physics;

namespace Benchmarks.Physics;

/// <summary>Boxes of many sizes, scattered at the same density for any number of boxes.</summary>
internal sealed class Crowd
{
    private const float AreaPerBox = 0.8f; // square units

    /// <param name="triggers">Makes every n-th box a trigger; 0 for none.</param>
    public Crowd(int count, int triggers = 0)
    {
        var random = new Random(1);
        var width = MathF.Sqrt(count * AreaPerBox);
        for (var i = 0; i < count; i++)
        {
            var place = new Vector2(random.NextSingle() - 0.5f, random.NextSingle() - 0.5f) * width;
            if (i == 0) place = new Vector2(0.1f, 0);
            var size = 0.3f + 2 * MathF.Pow(random.NextSingle(), 4);
            var thing = new SceneObject($"Thing{i}") { Position = new Vector3(place, place.Y) };
            Things.Add(thing.Add<Box>(box => { box.Size = new Vector2(size); box.IsTrigger = triggers > 0 && i % triggers == 0; }));
        }
        Boxes = [.. Things.Select(thing => thing.Bounds)];
    }

    public List<Collider> Things { get; } = [];

    public Bounds[] Boxes { get; }

    public Collider Center => Things[0];

    public Vector2 Middle => Vector2.Zero;
}

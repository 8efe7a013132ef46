using System.Numerics;
using Engine.Objects;
using Engine.Physics;

namespace Benchmarks.Physics;

/// <summary>Boxes of many sizes, scattered at the same density for any number of boxes.</summary>
internal sealed class Crowd
{
    private const float AreaPerBox = 0.8f; // square units

    /// <param name="triggerInterval">Makes every n-th box a trigger; 0 for none.</param>
    public Crowd(int count, int triggerInterval = 0)
    {
        var random = new Random(1);
        var width = MathF.Sqrt(count * AreaPerBox);
        for (var i = 0; i < count; i++)
        {
            var position = new Vector2(random.NextSingle() - 0.5f, random.NextSingle() - 0.5f) * width;
            if (i == 0) position = new Vector2(0.1f, 0);
            var size = 0.3f + 2 * MathF.Pow(random.NextSingle(), 4);
            var item = new SceneObject($"Item{i}") { Position = new Vector3(position, position.Y) };
            Colliders.Add(item.Add<Box>(box =>
            {
                box.Size = new Vector2(size);
                box.IsTrigger = triggerInterval > 0 && i % triggerInterval == 0;
            }));
        }
        Boxes = [.. Colliders.Select(collider => collider.Bounds)];
    }

    public List<Collider> Colliders { get; } = [];

    public Bounds[] Boxes { get; }

    public Collider MiddleCollider => Colliders[0];

    public Vector2 Middle => Vector2.Zero;
}

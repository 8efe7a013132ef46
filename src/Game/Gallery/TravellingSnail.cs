using System.Numerics;
using Engine.Interface;
using Engine.Objects;

namespace Game.Gallery;

/// <summary>Walks as long as it is in sight. Nobody knows how long it takes: it gets slower and slower, and never quite arrives by itself.</summary>
public sealed class TravellingSnail : Component
{
    private const float HalfWay = 2; // seconds until it has gone half of what is left

    [Setup] private SceneObject road = null!;
    [Setup] private SceneObject snail = null!;

    private double start;

    protected override void OnEnabled() => start = Time.Real;

    protected override void OnFrame()
    {
        var (way, frame) = (Frame.Of(road).Size.X, Frame.Of(snail));
        var share = 1 - MathF.Pow(0.5f, (float)(Time.Real - start) / HalfWay);
        frame.Position = new Vector2((share - 0.5f) * way, frame.Position.Y);
    }
}

using System.Numerics;
using Engine.Interface;
using Engine.Objects;

namespace Game.Gallery;

/// <summary>
/// Moves a snail along a line while something is loading. The duration is unknown, so it slows down and never reaches the end.
/// </summary>
public sealed class LoadingSnail : Component
{
    private const float HalvingDuration = 2; // seconds for half of the remaining distance

    [Setup] private SceneObject road = null!;
    [Setup] private SceneObject snail = null!;

    private double start;

    protected override void OnEnabled() => start = Time.Real;

    protected override void OnFrame()
    {
        var length = Frame.Of(road).Size.X;
        var frame = Frame.Of(snail);
        var share = 1 - MathF.Pow(0.5f, (float)(Time.Real - start) / HalvingDuration);
        frame.Position = new Vector2((share - 0.5f) * length, frame.Position.Y);
    }
}

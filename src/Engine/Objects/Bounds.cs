using System.Numerics;

namespace Engine.Objects;

/// <summary>An axis-aligned rectangle, in world or local coordinates, from its lower left to its upper right corner.</summary>
public readonly record struct Bounds(Vector2 Min, Vector2 Max)
{
    /// <summary>Bounds without any point. Combined with a point or other bounds, they give just these.</summary>
    public static Bounds Empty { get; } = new(new Vector2(float.PositiveInfinity), new Vector2(float.NegativeInfinity));

    public Vector2 Size => Max - Min;

    public Vector2 Center => (Min + Max) / 2;

    public bool IsEmpty => Min.X > Max.X || Min.Y > Max.Y;

    /// <summary>Returns the axis-aligned bounds of a transformed rectangle.</summary>
    public static Bounds Around(Bounds local, Matrix3x2 toWorld)
    {
        var center = Vector2.Transform(local.Center, toWorld);
        var half = local.Size / 2;
        var reach = new Vector2(
            MathF.Abs(half.X * toWorld.M11) + MathF.Abs(half.Y * toWorld.M21),
            MathF.Abs(half.X * toWorld.M12) + MathF.Abs(half.Y * toWorld.M22));
        return new Bounds(center - reach, center + reach);
    }

    public bool Contains(Vector2 point) => point.X >= Min.X && point.X <= Max.X && point.Y >= Min.Y && point.Y <= Max.Y;

    public bool Overlaps(Bounds other) => Min.X <= other.Max.X && Max.X >= other.Min.X && Min.Y <= other.Max.Y && Max.Y >= other.Min.Y;

    public Bounds With(Bounds other) => new(Vector2.Min(Min, other.Min), Vector2.Max(Max, other.Max));

    public Bounds With(Vector2 point) => new(Vector2.Min(Min, point), Vector2.Max(Max, point));
}

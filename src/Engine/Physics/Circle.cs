using System.Numerics;
using Engine.Objects;

namespace Engine.Physics;

/// <summary>A round shape. It stays round when its object is stretched: the longer side counts.</summary>
public sealed class Circle : Collider
{
    [Setup] public float Radius { get; set { field = value; OnMoved(); } } = 0.5f;

    private protected override void Shape(Outline outline, Matrix3x2 toWorld)
    {
        var (across, up) = (new Vector2(toWorld.M11, toWorld.M12), new Vector2(toWorld.M21, toWorld.M22));
        outline.Become([Offset], toWorld, Radius * Math.Max(across.Length(), up.Length()));
    }
}

using Engine.Objects;

namespace Engine.Physics;

/// <summary>A round shape; it stays round however its object is stretched.</summary>
public sealed class Circle : Collider
{
    [Setup] public float Radius { get; set; } = 0.5f;
}

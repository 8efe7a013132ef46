using Engine.Objects;

namespace Engine.Physics;

/// <summary>Makes one thing of all colliders on its object and below: whoever hits one of them has hit the thing.</summary>
public sealed class Body : Component
{
    [Setup] public BodyKind Kind { get; set; }
}

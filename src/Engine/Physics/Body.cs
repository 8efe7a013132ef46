using Engine.Objects;

namespace Engine.Physics;

/// <summary>Makes one thing of all colliders on its object and below: whoever hits one of them has hit the thing.</summary>
public sealed class Body : Component
{
    [Setup] public BodyKind Kind { get; set; }

    // Whose part a collider is decides what touches it and who hears of that.
    protected override void OnCreated() => Object.MarkMoved();

    protected override void OnDestroyed() => Object.MarkMoved();
}

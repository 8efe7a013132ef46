using Engine.Objects;

namespace Engine.Physics;

/// <summary>Combines all colliders on the object and its descendants into one body: a hit on any of them is a hit on the body.</summary>
public sealed class Body : Component
{
    [Setup] public BodyKind Kind { get; set; }

    // The contacts of a collider depend on its body, so they have to be examined again.
    protected override void OnCreated() => Object.MarkMoved();

    protected override void OnDestroyed() => Object.MarkMoved();
}

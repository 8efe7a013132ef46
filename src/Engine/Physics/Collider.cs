using Engine.Objects;

namespace Engine.Physics;

/// <summary>A shape that can be hit, touched and landed on.</summary>
public abstract class Collider : Component;

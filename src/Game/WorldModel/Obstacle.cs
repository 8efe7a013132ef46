using Engine.Objects;

namespace Game.WorldModel;

/// <summary>Furniture in the way of what falls: a thing dropped over it comes down on one of its surfaces or at its foot, and isn't lost behind it.</summary>
public sealed class Obstacle : Component;

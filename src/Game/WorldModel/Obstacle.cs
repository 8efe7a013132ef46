using Engine.Objects;

namespace Game.WorldModel;

/// <summary>Marks furniture behind which nothing may land. Items dropped over it land on one of its surfaces or in front of it.</summary>
public sealed class Obstacle : Component;

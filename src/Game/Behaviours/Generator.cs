using Engine.Objects;

namespace Game.Behaviours;

/// <summary>Gives things when it is touched.</summary>
public sealed class Generator : Component;

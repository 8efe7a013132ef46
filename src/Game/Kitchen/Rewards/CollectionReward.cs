using Engine.Objects;

namespace Game.Kitchen.Rewards;

/// <summary>Marks a reward for a complete collection.</summary>
public sealed class CollectionReward : Component;

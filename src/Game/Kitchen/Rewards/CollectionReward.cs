using Engine.Objects;

namespace Game.Kitchen.Rewards;

/// <summary>Marks what is given for a full page of the book.</summary>
public sealed class CollectionReward : Component;

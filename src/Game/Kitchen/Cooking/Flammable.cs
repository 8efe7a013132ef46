using Engine.Objects;

namespace Game.Kitchen.Cooking;

/// <summary>Burns when a cooking place can make nothing of it.</summary>
public sealed class Flammable : Component;

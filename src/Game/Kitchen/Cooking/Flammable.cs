using Engine.Objects;

namespace Game.Kitchen.Cooking;

/// <summary>Marks food that burns if a cooking range has no recipe for it.</summary>
public sealed class Flammable : Component;

using Engine.Objects;

namespace Game.Characters;

/// <summary>Marks an object that belongs to the people's part of a save.</summary>
public sealed class CharacterSaveData : Component;

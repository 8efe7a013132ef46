using Engine.Objects;

namespace Game.Characters;

/// <summary>Marks an object that is saved with the characters.</summary>
public sealed class CharacterSaveData : Component;

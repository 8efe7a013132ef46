using Engine.Objects;

namespace Game.Characters;

/// <summary>Marks an object as a character that is saved. The mark has no effect.</summary>
public sealed class CharacterSaveData : Component;

using Game.Behaviours;

namespace Game.Characters;

/// <summary>A place on a person: a hand, a head.</summary>
public class CharacterSnapPoint : SnapPoint;

using Engine.Objects;

namespace Game.Characters;

/// <summary>A character's role in the family.</summary>
public sealed class TypeOfCharacter : Component
{
    [Setup] private CharacterFilterType.CharacterType characterType;

    public CharacterFilterType.CharacterType Type => characterType;
}

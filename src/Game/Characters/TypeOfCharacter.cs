using Engine.Objects;

namespace Game.Characters;

/// <summary>Who somebody is in the family.</summary>
public sealed class TypeOfCharacter : Component
{
    [Setup] private CharacterFilterType.CharacterType characterType;

    public CharacterFilterType.CharacterType Type => characterType;
}

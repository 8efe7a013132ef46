using Engine.Objects;
using Game.Diy.People;

namespace Game.Characters;

/// <summary>Which part of the body a photo shows.</summary>
public sealed class CharacterLabel : Component
{
    [Setup] private CreateCharacterFromImages.BodyPartLabels label;

    public CreateCharacterFromImages.BodyPartLabels BodyLabel => label;
}

using Engine.Objects;

namespace Game.Diy.People;

/// <summary>Which part of the body a photo shows.</summary>
public sealed class CharacterLabel : Component
{
    [Setup] private CreateCharacterFromImages.BodyPartLabels label;

    public CreateCharacterFromImages.BodyPartLabels BodyLabel => label;
}

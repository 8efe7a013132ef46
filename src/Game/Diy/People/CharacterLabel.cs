using Engine.Objects;

namespace Game.Diy.People;

/// <summary>Tells which part of the body a photo shows.</summary>
public sealed class CharacterLabel : Component
{
    [Setup] private CreateCharacterFromImages.BodyPartLabels label;

    public CreateCharacterFromImages.BodyPartLabels BodyLabel => label;
}

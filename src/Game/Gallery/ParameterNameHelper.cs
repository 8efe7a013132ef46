using Game.WorldModel.Made;

namespace Analytics;

/// <summary>What the makers call the kinds of things that players make.</summary>
public static class ParameterNameHelper
{
    public static string GetDiyObjectTypeName(DiyObjectType type) => type switch
    {
        DiyObjectType.Draggable => "LargeObject",
        DiyObjectType.Holdable => "SmallObject",
        DiyObjectType.Edible => "Food",
        DiyObjectType.SingleCharacter => "FullCharacter",
        DiyObjectType.MultiCharacter => "CutCharacter",
        DiyObjectType.MultiCharacterMask3 => "OutlineCharacter",
        DiyObjectType.StaticBG => "Sticker",
        _ => type.ToString(),
    };
}

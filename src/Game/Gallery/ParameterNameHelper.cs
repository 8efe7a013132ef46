/*
 * Turns an object type into its analytics label with one stateless switch, so a label can differ
 * from the enum member's name, as "Sticker" does for StaticBG.
 */
using Game.WorldModel.DiyObjects;

namespace Analytics;

/// <summary>The names of object types in analytics events.</summary>
public static class ParameterNameHelper
{
    /// <summary>
    /// Types without an arm use their member's own name, so renaming such a member also changes its
    /// label; an undefined value yields its number as text.
    /// </summary>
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

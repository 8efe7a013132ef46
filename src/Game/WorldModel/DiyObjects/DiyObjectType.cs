namespace Game.WorldModel.DiyObjects;

/// <summary>The kinds of objects that players make. Saves contain the numbers and picture files the names, so neither may change.</summary>
public enum DiyObjectType : uint
{
    Draggable = 0,
    Holdable = 1,
    Edible = 2,
    SingleCharacter = 3,
    MultiCharacter = 4,
    Background = 5,
    Floor = 6,
    SingleCharacterMask = 7,
    MultiCharacterMask1 = 8,
    MultiCharacterMask2 = 9,
    MultiCharacterMask3 = 10,
    StaticBG = 11,
    Chair = 12,
    Sofa = 13,
    Table = 14,
    Shelf = 15,
    Polaroid = 16,
    PresetCharacter = 17,
    Furniture = 18,
}

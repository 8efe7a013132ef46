namespace Game.WorldModel.DiyObjects;

/// <summary>Sorts the kinds of player-made objects into characters, objects, furniture and backgrounds.</summary>
public static class DiyObjectTypeHelper
{
    /// <summary>The catalogue's sections for player-made objects.</summary>
    public enum DiyParentType { Character, Objects, Furniture, BackgroundObjects, Food }

    public static bool IsCharacter(DiyObjectType type) =>
        type is DiyObjectType.SingleCharacter or DiyObjectType.MultiCharacter or DiyObjectType.SingleCharacterMask
            or DiyObjectType.MultiCharacterMask1 or DiyObjectType.MultiCharacterMask2 or DiyObjectType.MultiCharacterMask3
            or DiyObjectType.PresetCharacter;

    public static bool isObject(DiyObjectType type) => type is DiyObjectType.Draggable or DiyObjectType.Holdable or DiyObjectType.Edible;

    /// <summary>Whether characters can eat such objects. They can eat all player-made objects that can be carried.</summary>
    public static bool isFood(DiyObjectType type) => isObject(type);

    public static bool isFurniture(DiyObjectType type) =>
        type is DiyObjectType.Table or DiyObjectType.Chair or DiyObjectType.Sofa or DiyObjectType.Shelf or DiyObjectType.Furniture;

    public static bool isBackground(DiyObjectType type) =>
        type is DiyObjectType.StaticBG or DiyObjectType.Floor or DiyObjectType.Background;
}

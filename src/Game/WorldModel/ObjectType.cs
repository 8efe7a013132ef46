namespace Game.WorldModel;

/// <summary>The kinds of items within a room of the catalogue.</summary>
public enum ObjectType
{
    None = -1, Bed, Shelf, StaticBG, Carpet, Cupboard, Toilet, Dustbin, Fridge, Food, Hooks, Table, Sofa, Chair, Object, Wall, Floor,
    WallColor, FloorColor, Light, Shower, WashBasin, Mirror, Frame, Plant, Cabinet, Stove, Utensil, Toiletries,
}

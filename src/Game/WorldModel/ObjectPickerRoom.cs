namespace Game.WorldModel;

/// <summary>The rooms by which the catalogue sorts its items.</summary>
public enum ObjectPickerRoom { None = -1, Bedroom, Kitchen, Bathroom, Livingroom, DIY, Background }

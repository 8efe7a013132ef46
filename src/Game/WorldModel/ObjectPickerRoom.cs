namespace Game.WorldModel;

/// <summary>The rooms by which the catalogue sorts its things.</summary>
public enum ObjectPickerRoom { None = -1, Bedroom, Kitchen, Bathroom, Livingroom, DIY, Background }

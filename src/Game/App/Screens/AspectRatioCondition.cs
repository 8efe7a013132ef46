namespace Game.App.Screens;

/// <summary>How to compare the screen's aspect ratio with a threshold.</summary>
public enum AspectRatioCondition { None, GreaterThan, GreaterThanEqualTo, LessThan, LessThanEqualTo, EqualTo }

namespace Game.App.Screens;

/// <summary>How the screen's shape compares with a threshold.</summary>
public enum AspectRatioCondition { None, GreaterThan, GreaterThanEqualTo, LessThan, LessThanEqualTo, EqualTo }

namespace Game.App;

/// <summary>Where a press is in its life.</summary>
public enum InputState { Idle, InputBegan, Held, InputEnd }

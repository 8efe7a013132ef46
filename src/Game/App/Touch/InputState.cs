namespace Game.App.Touch;

/// <summary>The phases of a press.</summary>
public enum InputState { Idle, InputBegan, Held, InputEnd }

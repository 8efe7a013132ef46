namespace Game.App.Touch;

/// <summary>Where a press is in its life.</summary>
public enum InputState { Idle, InputBegan, Held, InputEnd }

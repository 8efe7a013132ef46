namespace Engine.Input;

/// <summary>The keys that mean something to the game by themselves; all others come as text.</summary>
public enum Key { Escape, Enter, Left, Right, SelectAll }

namespace Engine.Input;

/// <summary>The keys that mean something to the game besides the letters, which come as text.</summary>
public enum Key { Escape, Enter, Tab, Left, Right, Up, Down, Home, End, Shift, Control }

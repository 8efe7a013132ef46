namespace Engine.Input;

/// <summary>The keys that have a function of their own. All others only produce text.</summary>
public enum Key { Escape, Enter, Left, Right, SelectAll }

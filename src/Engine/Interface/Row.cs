namespace Engine.Interface;

/// <summary>Children side by side, from left to right.</summary>
public sealed class Row : Line;

namespace Engine.Interface;

/// <summary>Children one below the other.</summary>
public sealed class Column : Line;

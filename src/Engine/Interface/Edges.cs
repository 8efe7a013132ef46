namespace Engine.Interface;

/// <summary>Distances from the four edges of a frame.</summary>
public readonly record struct Edges(float Left, float Top, float Right, float Bottom);

namespace Engine.Drawing;

/// <summary>How far a stretchable picture keeps its shape at each edge, in picture units; only what lies between is stretched.</summary>
public readonly record struct NineSlice(float Left, float Top, float Right, float Bottom);

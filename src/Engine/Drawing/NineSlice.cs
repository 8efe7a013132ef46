namespace Engine.Drawing;

/// <summary>The widths of a stretchable picture's edges in picture units. Only what lies between them is stretched.</summary>
public readonly record struct NineSlice(float Left, float Top, float Right, float Bottom);

using System.Numerics;

namespace Engine.Drawing;

/// <summary>One of several pictures that make up another.</summary>
/// <param name="At">Its upper left corner, from that of the whole: to the right and down.</param>
/// <param name="Tint">What its colours are multiplied with.</param>
public readonly record struct PicturePart(Picture Picture, Vector2 At, Color Tint);

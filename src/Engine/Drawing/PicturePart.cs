using System.Numerics;

namespace Engine.Drawing;

/// <summary>One of several pictures that are combined into another one.</summary>
/// <param name="Offset">The distance from the upper left corner of the whole to its own: to the right and down.</param>
/// <param name="Tint">The colour by which it is multiplied.</param>
public readonly record struct PicturePart(Picture Picture, Vector2 Offset, Color Tint);

using System.Numerics;
using SkiaSharp;

namespace Engine.Drawing;

/// <summary>The shape of a mask, and its position relative to the picture that it masks.</summary>
internal readonly record struct MaskShape(SKImage Image, Matrix3x2 ToPicture);

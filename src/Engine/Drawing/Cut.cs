using System.Numerics;
using SkiaSharp;

namespace Engine.Drawing;

/// <summary>The shape of one mask as a masked picture sees it.</summary>
internal readonly record struct Cut(SKImage Image, Matrix3x2 ToPicture);

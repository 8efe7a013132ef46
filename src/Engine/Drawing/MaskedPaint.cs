using SkiaSharp;

namespace Engine.Drawing;

/// <summary>The paint with which a masked drawable was last drawn.</summary>
internal sealed class MaskedPaint
{
    public SKPaint Paint { get; } = new();

    /// <summary>The values for which the paint was created; null if it can't be used again.</summary>
    public Key? Current { get; set; }

    /// <summary>Everything on which the paint depends.</summary>
    internal readonly record struct Key(
        MaskInteraction Interaction, SKImage Picture, SKRect Source, SKRect Target, Pixel Color, Duotone? Duotone, MaskShape Mask);
}

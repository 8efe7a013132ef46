using SkiaSharp;

namespace Engine.Drawing;

/// <summary>How a drawable looked behind its mask the last time, and the paint for it.</summary>
internal sealed class MaskedLook
{
    public SKPaint Paint { get; } = new();

    public Key? Current { get; set; }

    /// <summary>All that the paint depends on.</summary>
    internal readonly record struct Key(MaskInteraction Interaction, SKImage Picture, SKRect Source, SKRect Target, Pixel Color, Ink? Ink, Cut Mask);
}

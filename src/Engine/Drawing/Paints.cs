using SkiaSharp;

namespace Engine.Drawing;

/// <summary>One kept paint a colour, so that a frame makes none.</summary>
internal sealed class Paints : IDisposable
{
    private const int Most = 256;

    private readonly Dictionary<Pixel, SKPaint> tints = [];
    private readonly Dictionary<Pixel, SKPaint> silhouettes = [];

    /// <summary>Multiplies a picture by a colour; none for pictures that are drawn as they are.</summary>
    public SKPaint? Tinting(Color tint) => tint == Color.White ? null : Find(tints, tint.ToPixel(), SKBlendMode.Modulate);

    /// <summary>Fills the shape of a picture with a colour.</summary>
    public SKPaint Filling(Color color) => Find(silhouettes, color.ToPixel(), SKBlendMode.SrcIn);

    public void Dispose()
    {
        Clear(tints);
        Clear(silhouettes);
    }

    private static SKPaint Find(Dictionary<Pixel, SKPaint> paints, Pixel color, SKBlendMode blend)
    {
        var solid = color with { A = 255 };
        if (!paints.TryGetValue(solid, out var paint))
        {
            if (paints.Count >= Most) Clear(paints);
            paint = new SKPaint();
            if (solid != new Pixel(255, 255, 255) || blend != SKBlendMode.Modulate) paint.ColorFilter = SKColorFilter.CreateBlendMode(new SKColor(color.R, color.G, color.B), blend);
            paints[solid] = paint;
        }
        paint.Color = SKColors.White.WithAlpha(color.A);
        return paint;
    }

    private static void Clear(Dictionary<Pixel, SKPaint> paints)
    {
        foreach (var paint in paints.Values) paint.Dispose();
        paints.Clear();
    }
}

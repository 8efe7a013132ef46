using SkiaSharp;

namespace Engine.Drawing;

/// <summary>Keeps one paint for each colour and ink, so that none has to be created in every frame.</summary>
internal sealed class PaintCache : IDisposable
{
    private const int MaxCount = 256;

    private readonly Dictionary<Pixel, SKPaint> tints = [];
    private readonly Dictionary<Pixel, SKPaint> silhouettes = [];
    private readonly Dictionary<(Pixel, Duotone), SKPaint> prints = [];

    /// <summary>Returns a paint that multiplies a picture by a colour and then applies the ink. Null if neither changes anything.</summary>
    public SKPaint? GetTintPaint(Color tint, Duotone? duotone) =>
        duotone is { } print ? Find(prints, (Solid(tint), print), tint, static key => MakeFilter(key.Item1, key.Item2))
        : tint == Color.White ? null : Find(tints, Solid(tint), tint, static color => MakeFilter(color, null));

    /// <summary>Returns a paint that fills the shape of a picture with a colour.</summary>
    public SKPaint GetFillPaint(Color color) =>
        Find(silhouettes, Solid(color), color, static color => SKColorFilter.CreateBlendMode(color.ToColor().ToSkia(), SKBlendMode.SrcIn));

    public static SKColorFilter MakeFilter(Pixel tint, Duotone? duotone)
    {
        var dye = SKColorFilter.CreateBlendMode(tint.ToColor().ToSkia(), SKBlendMode.Modulate);
        if (duotone is not { } print) return dye;
        using (dye) return print.Over(dye);
    }

    public void Dispose()
    {
        Clear(tints);
        Clear(silhouettes);
        Clear(prints);
    }

    private static Pixel Solid(Color color) => color.ToPixel() with { A = 255 };

    private static SKPaint Find<T>(Dictionary<T, SKPaint> paints, T look, Color color, Func<T, SKColorFilter> makeFilter) where T : notnull
    {
        if (!paints.TryGetValue(look, out var paint))
        {
            if (paints.Count >= MaxCount) Clear(paints);
            using var filter = makeFilter(look);
            paints[look] = paint = new SKPaint { ColorFilter = filter };
        }
        paint.Color = SKColors.White.WithAlpha(color.ToPixel().A);
        return paint;
    }

    private static void Clear<T>(Dictionary<T, SKPaint> paints) where T : notnull
    {
        foreach (var paint in paints.Values) paint.Dispose();
        paints.Clear();
    }
}

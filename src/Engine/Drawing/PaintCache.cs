using SkiaSharp;

namespace Engine.Drawing;

/// <summary>Keeps one paint for each colour and duotone, so that none has to be created in every frame.</summary>
internal sealed class PaintCache : IDisposable
{
    private const int MaxCount = 256;

    private readonly Dictionary<Pixel, SKPaint> tintPaints = [];
    private readonly Dictionary<Pixel, SKPaint> fillPaints = [];
    private readonly Dictionary<(Pixel Tint, Duotone Tones), SKPaint> duotonePaints = [];

    /// <summary>
    /// Returns a paint that multiplies a picture by a colour and then applies the duotone. Null if neither changes anything.
    /// </summary>
    public SKPaint? GetTintPaint(Color tint, Duotone? duotone)
    {
        if (duotone is { } tones)
            return FindOrCreate(duotonePaints, (Tint: MakeOpaque(tint), Tones: tones), tint, static key => MakeFilter(key.Tint, key.Tones));
        return tint == Color.White ? null : FindOrCreate(tintPaints, MakeOpaque(tint), tint, static color => MakeFilter(color, null));
    }

    /// <summary>Returns a paint that fills the shape of a picture with a colour.</summary>
    public SKPaint GetFillPaint(Color color) =>
        FindOrCreate(fillPaints, MakeOpaque(color), color,
            static color => SKColorFilter.CreateBlendMode(color.ToColor().ToSkia(), SKBlendMode.SrcIn));

    public static SKColorFilter MakeFilter(Pixel tint, Duotone? duotone)
    {
        var tintFilter = SKColorFilter.CreateBlendMode(tint.ToColor().ToSkia(), SKBlendMode.Modulate);
        if (duotone is not { } tones) return tintFilter;
        using (tintFilter) return tones.CreateFilter(tintFilter);
    }

    public void Dispose()
    {
        Clear(tintPaints);
        Clear(fillPaints);
        Clear(duotonePaints);
    }

    private static Pixel MakeOpaque(Color color) => color.ToPixel() with { A = 255 };

    /// <summary>Returns the paint of a key with the opacity of a colour. It is valid until the next call.</summary>
    private static SKPaint FindOrCreate<T>(Dictionary<T, SKPaint> paints, T key, Color color, Func<T, SKColorFilter> makeFilter)
        where T : notnull
    {
        if (!paints.TryGetValue(key, out var paint))
        {
            if (paints.Count >= MaxCount) Clear(paints);
            using var filter = makeFilter(key);
            paints[key] = paint = new SKPaint { ColorFilter = filter };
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

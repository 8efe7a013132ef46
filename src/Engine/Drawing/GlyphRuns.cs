using System.Numerics;
using System.Runtime.InteropServices;
using SkiaSharp;

namespace Engine.Drawing;

/// <summary>Collects positioned glyphs, grouped by typeface, into one text blob that Skia can draw.</summary>
internal sealed class GlyphRuns(float fontSize) : IDisposable
{
    private readonly SKTextBlobBuilder builder = new();
    private readonly List<ushort> numbers = [];
    private readonly List<SKPoint> places = [];
    private Typeface? face;

    public void Add(Glyph glyph, Vector2 pen)
    {
        if (glyph.Face != face) EndRun();
        face = glyph.Face;
        var place = pen + glyph.Offset * fontSize;
        numbers.Add(glyph.Id);
        places.Add(new SKPoint(place.X, place.Y));
    }

    /// <summary>Returns all glyphs together, or null if there are none.</summary>
    public SKTextBlob? Join()
    {
        EndRun();
        return builder.Build();
    }

    public void Dispose() => builder.Dispose();

    private void EndRun()
    {
        if (face is null || numbers.Count == 0) return;
        using var font = new SKFont(face.Face, fontSize)
        {
            Subpixel = true, LinearMetrics = true, Hinting = SKFontHinting.None, Edging = SKFontEdging.Antialias
        };
        builder.AddPositionedRun(CollectionsMarshal.AsSpan(numbers), font, CollectionsMarshal.AsSpan(places));
        numbers.Clear();
        places.Clear();
    }
}

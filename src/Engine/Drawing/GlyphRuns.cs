/*
 * Buffers glyphs while their typeface stays the same and writes each such stretch into the blob as
 * one run, since a run has a single font.
 */
using System.Numerics;
using System.Runtime.InteropServices;
using SkiaSharp;

namespace Engine.Drawing;

/// <summary>Collects positioned glyphs, grouped by typeface, into one text blob that Skia can draw.</summary>
internal sealed class GlyphRuns(float fontSize) : IDisposable
{
    private readonly SKTextBlobBuilder builder = new();
    private readonly List<ushort> glyphIds = [];
    private readonly List<SKPoint> positions = [];
    private Typeface? face;

    public void Add(Glyph glyph, Vector2 pen)
    {
        // Must come before the face is replaced, because the buffered glyphs still belong to the
        // old one.
        if (glyph.Face != face) EndRun();
        face = glyph.Face;
        // The offset is a share of the font size: 0.1 at size 20 moves the glyph by 2.
        var position = pen + glyph.Offset * fontSize;
        glyphIds.Add(glyph.Id);
        positions.Add(new SKPoint(position.X, position.Y));
    }

    /// <summary>Returns all glyphs together, or null if there are none.</summary>
    public SKTextBlob? Build()
    {
        // No change of typeface follows the last glyphs, so their run is ended here.
        EndRun();
        return builder.Build();
    }

    public void Dispose() => builder.Dispose();

    private void EndRun()
    {
        if (face is null || glyphIds.Count == 0) return;
        using var font = new SKFont(face.Face, fontSize)
        {
            Subpixel = true, LinearMetrics = true, Hinting = SKFontHinting.None, Edging = SKFontEdging.Antialias
        };
        // The builder copies both spans, so the lists can be cleared and reused.
        builder.AddPositionedRun(CollectionsMarshal.AsSpan(glyphIds), font, CollectionsMarshal.AsSpan(positions));
        glyphIds.Clear();
        positions.Clear();
    }
}

using System.Numerics;
using System.Text;
using HarfBuzzSharp;
using SkiaSharp;
using SkiaSharp.HarfBuzz;
using Buffer = HarfBuzzSharp.Buffer;

namespace Engine.Drawing;

/// <summary>A typeface: that of the game, or one of the system for characters that the game's typeface lacks.</summary>
internal sealed class Typeface
{
    private static readonly Lazy<Typeface> GameTypeface = new(() => FromResource("Roboto-Bold.ttf"));
    private static readonly Dictionary<int, Typeface> fallbacks = [];

    private readonly Font font;
    private readonly SKFont skiaFont;
    private readonly float unitsPerEm;

    private Typeface(SKTypeface face)
    {
        Face = face;
        skiaFont = new SKFont(face);
        unitsPerEm = face.UnitsPerEm;
        using var file = face.OpenStream(out var faceIndex).ToHarfBuzzBlob();
        font = new Font(new Face(file, faceIndex));
        font.SetScale(face.UnitsPerEm, face.UnitsPerEm);
        font.SetFunctionsOpenType();
    }

    public SKTypeface Face { get; }

    /// <summary>Returns a typeface that has a character, or that of the game if none has it. Can be called from any thread.</summary>
    public static Typeface Find(Rune rune)
    {
        var gameTypeface = GameTypeface.Value;
        if (rune.Value < ' ' || gameTypeface.skiaFont.ContainsGlyph(rune.Value)) return gameTypeface;
        lock (fallbacks) // the thread that loads a place measures texts, too
        {
            if (!fallbacks.TryGetValue(rune.Value, out var other)) fallbacks[rune.Value] = other = FindFallback(rune) ?? gameTypeface;
            return other;
        }
    }

    /// <summary>Converts characters to glyphs as their script needs it: joined, stacked and kerned, from left to right.</summary>
    /// <returns>Whether the text is read from right to left.</returns>
    public bool Shape(string text, int start, int length, List<Glyph> into)
    {
        using var buffer = new Buffer();
        buffer.AddUtf16(text, start, length);
        buffer.GuessSegmentProperties();
        font.Shape(buffer);
        var glyphs = buffer.GlyphInfos;
        var positions = buffer.GlyphPositions;
        for (var i = 0; i < glyphs.Length; i++)
        {
            var offset = new Vector2(positions[i].XOffset, -positions[i].YOffset) / unitsPerEm;
            into.Add(new Glyph((ushort)glyphs[i].Codepoint, this, (int)glyphs[i].Cluster, offset, positions[i].XAdvance / unitsPerEm));
        }
        return buffer.Direction == Direction.RightToLeft;
    }

    private static Typeface? FindFallback(Rune rune)
    {
        if (SKFontManager.Default.MatchCharacter(null, SKFontStyle.Bold, null, rune.Value) is not { } found) return null;
        foreach (var known in fallbacks.Values)
            if (known.Face.FamilyName == found.FamilyName && known.Face.FontStyle.Weight == found.FontStyle.Weight) return known;
        return new Typeface(found);
    }

    private static Typeface FromResource(string name)
    {
        using var file = typeof(Typeface).Assembly.GetManifestResourceStream(name)
            ?? throw new InvalidOperationException($"The font {name} is missing in the engine");
        return new Typeface(SKTypeface.FromStream(file));
    }
}

using System.Globalization;
using System.Text;

namespace Engine.Drawing;

/// <summary>A text as words and glyphs, independent of font size and line width.</summary>
internal sealed class ShapedText
{
    private readonly string text;

    public ShapedText(string text)
    {
        this.text = text;
        for (var start = 0; start < text.Length;)
        {
            var end = FindEndOfWord(start);
            AddWord(start, end);
            start = end;
        }
        // An empty line after the last line break still needs a position for the caret.
        if (text.Length == 0 || text[^1] == '\n')
            Words.Add(new Word(text.Length, text.Length, Glyphs.Count, 0, Width: 0, Advance: 0, IsRightToLeft: false, EndsLine: false));
    }

    public List<Word> Words { get; } = [];

    public List<Glyph> Glyphs { get; } = [];

    /// <summary>Splits a word that is too long for its line into single glyphs.</summary>
    public IEnumerable<Word> Split(Word word)
    {
        for (var i = word.FirstGlyph; i < word.FirstGlyph + word.GlyphCount; i++)
        {
            var isLast = i == word.FirstGlyph + word.GlyphCount - 1;
            var glyph = Glyphs[i];
            var end = isLast ? word.End : Glyphs[i + 1].TextIndex;
            yield return new Word(glyph.TextIndex, end, i, 1, char.IsWhiteSpace(text[glyph.TextIndex]) ? 0 : glyph.Advance,
                glyph.Advance, false, isLast && word.EndsLine);
        }
    }

    private int FindEndOfWord(int start)
    {
        for (var at = start; at < text.Length;)
        {
            if (text[at] == '\n') return at + 1;
            var next = at + (char.IsSurrogatePair(text, at) ? 2 : 1);
            if (next < text.Length && MayBreakBetween(at, next)) return next;
            at = next;
        }
        return text.Length;
    }

    private bool MayBreakBetween(int at, int next)
    {
        if (IsBlank(text[next]) || text[next] == '\n') return false;
        if (IsBlank(text[at])) return true;
        return !char.IsPunctuation(text[next]) && (text[at] == '-' || CanBreakAround(text[at]) || CanBreakAround(text[next]));
    }

    private static bool IsBlank(char letter) => letter is ' ' or '\t' or '\r' or '\u200B';

    /// <summary>Whether a line can end before and after this character, as in Chinese, Japanese and Korean.</summary>
    private static bool CanBreakAround(char letter) =>
        letter is >= '\u2E80' and <= '\u9FFF' or >= '\uAC00' and <= '\uD7AF' or >= '\uF900' and <= '\uFAFF';

    private void AddWord(int start, int end)
    {
        var first = Glyphs.Count;
        var endsLine = text[end - 1] == '\n';
        var visibleEnd = endsLine ? end - 1 : end; // a line break has no glyph
        var isRightToLeft = false;
        for (var at = start; at < visibleEnd;)
        {
            var face = FindTypeface(at);
            var next = at + 1;
            while (next < visibleEnd && (IsJoined(next) || FindTypeface(next) == face)) next++;
            isRightToLeft |= face.Shape(text, at, next - at, Glyphs);
            at = next;
        }
        var blanks = 0f;
        var advance = 0f;
        for (var i = first; i < Glyphs.Count; i++)
        {
            if (IsBlank(text[Glyphs[i].TextIndex])) blanks += Glyphs[i].Advance;
            advance += Glyphs[i].Advance;
        }
        Words.Add(new Word(start, end, first, Glyphs.Count - first, advance - blanks, advance, isRightToLeft, endsLine));
    }

    private Typeface FindTypeface(int at) => Typeface.Find(Rune.TryGetRuneAt(text, at, out var rune) ? rune : Rune.ReplacementChar);

    /// <summary>Whether a character stays with the one before it, such as an accent or the second half of a surrogate pair.</summary>
    private bool IsJoined(int at) =>
        char.IsLowSurrogate(text[at])
        || char.GetUnicodeCategory(text[at]) is UnicodeCategory.NonSpacingMark or UnicodeCategory.EnclosingMark or UnicodeCategory.Format
        || IsBlank(text[at]);
}

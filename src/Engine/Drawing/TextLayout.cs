using System.Numerics;

namespace Engine.Drawing;

/// <summary>A text broken into lines of a limited length. Unless stated otherwise, measures are shares of the font size.</summary>
internal sealed class TextLayout
{
    public const float Ascent = 0.93f, LineHeight = 1.18f;
    private const float Tolerance = 1e-4f;

    private readonly ShapedText text;
    private readonly float maxWidth;
    private int firstWord;
    private float lineWidth;
    private float width;

    /// <param name="availableWidth">The greatest length of a line, in the units of the font size.</param>
    public TextLayout(ShapedText text, float fontSize, float availableWidth)
    {
        this.text = text;
        FontSize = fontSize;
        maxWidth = availableWidth / fontSize;
        foreach (var word in text.Words)
        {
            if (lineWidth + word.Width > maxWidth + Tolerance && Words.Count > firstWord) EndLine();
            if (word.Width > maxWidth + Tolerance) AddInPieces(word);
            else Add(word);
        }
        if (Words.Count > firstWord) EndLine();
    }

    public float FontSize { get; }

    public List<TextLine> Lines { get; } = [];

    /// <summary>The words, each with its distance from the left end of its line.</summary>
    public List<(Word Word, float X)> Words { get; } = [];

    /// <summary>The width and height of all lines, in the units of the font size.</summary>
    public Vector2 Size => new Vector2(width, Lines.Count * LineHeight) * FontSize;

    /// <summary>Whether a word had to be broken because it was longer than a line.</summary>
    public bool HasBrokenWord { get; private set; }

    public List<Glyph> Glyphs => text.Glyphs;

    /// <summary>Returns the line of a character and its distance from the line's left end.</summary>
    public (int Line, float X) GetPosition(int index)
    {
        var line = Lines.FindLastIndex(line => Words[line.FirstWord].Word.Start <= index);
        if (line < 0) return default;
        var at = Lines[line].FirstWord;
        while (at + 1 < Lines[line].FirstWord + Lines[line].WordCount && Words[at + 1].Word.Start <= index) at++;
        var (word, x) = Words[at];
        for (var i = word.FirstGlyph; i < word.FirstGlyph + word.GlyphCount; i++)
            if (Glyphs[i].TextIndex < index != word.IsRightToLeft) x += Glyphs[i].Advance;
        return (line, x);
    }

    /// <summary>Returns the first and the last index at which a caret can stand on a line.</summary>
    public (int First, int Last) GetCaretRange(int line)
    {
        var last = Words[Lines[line].FirstWord + Lines[line].WordCount - 1].Word;
        var isLastLine = line == Lines.Count - 1;
        return (Words[Lines[line].FirstWord].Word.Start, isLastLine && !last.EndsLine ? last.End : Math.Max(last.Start, last.End - 1));
    }

    private void AddInPieces(Word word)
    {
        HasBrokenWord = true;
        foreach (var piece in text.Split(word))
        {
            if (lineWidth + piece.Width > maxWidth + Tolerance && Words.Count > firstWord) EndLine();
            Add(piece);
        }
    }

    private void Add(Word word)
    {
        Words.Add((word, lineWidth));
        lineWidth += word.Advance;
        if (word.EndsLine) EndLine();
    }

    private void EndLine()
    {
        var (last, x) = Words[^1];
        var line = new TextLine(firstWord, Words.Count - firstWord, x + last.Width);
        Lines.Add(line);
        if (Words[firstWord].Word.IsRightToLeft) MirrorLine(line.Width);
        width = MathF.Max(width, line.Width);
        firstWord = Words.Count;
        lineWidth = 0;
    }

    private void MirrorLine(float end)
    {
        for (var i = firstWord; i < Words.Count; i++) Words[i] = (Words[i].Word, end - Words[i].X - Words[i].Word.Advance);
    }
}

namespace Engine.Drawing;

/// <summary>A piece of text that stays on one line, with the blanks after it. Measures are shares of the font size.</summary>
/// <param name="Start">The index of its first character in the text.</param>
/// <param name="End">The index after its last character.</param>
/// <param name="FirstGlyph">The index of its first glyph, from the left.</param>
/// <param name="Width">The width without the blanks.</param>
/// <param name="Advance">The distance to the beginning of the next word.</param>
internal readonly record struct Word(
    int Start, int End, int FirstGlyph, int GlyphCount, float Width, float Advance, bool IsRightToLeft, bool EndsLine);

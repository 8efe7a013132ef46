namespace Engine.Drawing;

/// <summary>A piece of text that stays on one line, with the blanks after it. Measures are shares of the font's size.</summary>
/// <param name="Start">Its first letter in the text.</param>
/// <param name="End">The letter after its last one.</param>
/// <param name="FirstGlyph">Its first sign, from the left.</param>
/// <param name="Width">Without the blanks.</param>
/// <param name="Advance">To where the next word begins.</param>
internal readonly record struct Word(int Start, int End, int FirstGlyph, int Glyphs, float Width, float Advance, bool IsRightToLeft, bool EndsLine);

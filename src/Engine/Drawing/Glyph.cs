using System.Numerics;

namespace Engine.Drawing;

/// <summary>A glyph of a shaped text. All measures are shares of the font size.</summary>
/// <param name="TextIndex">The index of its character in the text.</param>
/// <param name="Offset">How far it is drawn from its position, with y pointing down.</param>
internal readonly record struct Glyph(ushort Id, Typeface Face, int TextIndex, Vector2 Offset, float Advance);

using System.Numerics;

namespace Engine.Drawing;

/// <summary>One drawn sign of a text. All measures are shares of the font's size.</summary>
/// <param name="Letter">The place in the text of the letter that it stands for.</param>
/// <param name="Offset">How far it is drawn from its place; y goes down.</param>
internal readonly record struct Glyph(ushort Number, Typeface Face, int Letter, Vector2 Offset, float Advance);

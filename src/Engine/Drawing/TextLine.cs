namespace Engine.Drawing;

/// <summary>One line of a text.</summary>
/// <param name="First">The index of its first word.</param>
/// <param name="Width">As a share of the font size, without the blanks at its end.</param>
internal readonly record struct TextLine(int First, int Count, float Width);

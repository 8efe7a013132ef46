namespace Engine.Drawing;

/// <summary>One line of a text.</summary>
/// <param name="FirstWord">The index of its first word.</param>
/// <param name="Width">As a share of the font size, without the blanks at its end.</param>
internal readonly record struct TextLine(int FirstWord, int WordCount, float Width);

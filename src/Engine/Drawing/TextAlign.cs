namespace Engine.Drawing;

/// <summary>The position of a text within its box.</summary>
public enum TextAlign { Start, Middle, End }

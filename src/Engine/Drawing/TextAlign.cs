namespace Engine.Drawing;

/// <summary>Where text stands within its box.</summary>
public enum TextAlign { Start, Middle, End }
